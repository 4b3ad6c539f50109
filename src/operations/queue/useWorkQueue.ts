/*
 * Derives what the queue shows in a chain: the mission's items are filtered, then grouped, then
 * narrowed to the selected group, then searched. The filter and the selected group are state held
 * here, while the search text comes from the caller. The rows are groups until an initial filter,
 * a selected group or a search asks for items, which are then drawn in bands.
 */
import { useMemo, useState } from 'react';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { useMission } from '@/app/assistant/useMission';
import { groupWorkItems } from '../items/workGroups';
import { filterWork, searchWork } from '../items/workItems';
import { bandRows, groupRows } from './queueRows';

/**
 * One shared array, so that the memos below get the same input at each render while there is no
 * data.
 */
const NO_WORK: WorkItem[] = [];

/** The mission, narrowed by filter, group and search. With an initial filter it is never shown as groups. */
export function useWorkQueue(initialFilter: string | undefined, searchText: string) {
  const mission = useMission();
  const [filter, setFilter] = useState(initialFilter || 'all');
  const [groupKey, selectGroup] = useState<string | null>(null);

  const all = mission.data?.work_items ?? NO_WORK;
  const filtered = useMemo(() => filterWork(all, filter), [all, filter]);
  const groups = useMemo(() => groupWorkItems(filtered), [filtered]);
  const group = groups.find(({ key }) => key === groupKey);
  // A new filter or fresh data can remove the selected group. Clearing the key keeps the group
  // from being selected again if it comes back, and makes this condition false for the next
  // render.
  if (groupKey && !group) selectGroup(null);

  const search = searchText.trim();
  const scope = group?.items ?? filtered;
  const shown = useMemo(() => (search ? searchWork(scope, search) : scope), [scope, search]);
  const grouped = !initialFilter && !group && !search;
  // Not memoised: what is overdue changes with the time.
  const rows = grouped ? groupRows(groups) : bandRows(shown);

  return { mission, all, filter, setFilter, group, selectGroup, search, scope, shown, grouped, rows };
}

export type WorkQueue = ReturnType<typeof useWorkQueue>;
