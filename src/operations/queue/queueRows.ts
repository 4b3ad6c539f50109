import type { Mission, WorkItem } from '@/app/assistant/assistantRecords';
import { counted } from '@/ui/words';
import type { WorkItemGroup } from '../items/workGroups';
import { isOverdue, keyOf } from '../items/workItems';

/** Rows are drawn one by one; `first` and `last` round the corners of the card that they form. */
export interface CardPlace {
  first: boolean;
  last: boolean;
}

type BandRow = { kind: 'band'; key: string; band: string; overdue: number };

export type QueueRow =
  | BandRow
  | ({ kind: 'group'; key: string; group: WorkItemGroup } & CardPlace)
  | ({ kind: 'item'; key: string; item: WorkItem } & CardPlace);

export const groupRows = (groups: WorkItemGroup[]): QueueRow[] =>
  groups.map((group, index) => ({
    kind: 'group',
    key: group.key,
    group,
    first: index === 0,
    last: index === groups.length - 1,
  }));

/** A section for each run of one band. The order is the service's, so a band can come twice. */
export function bandRows(items: WorkItem[]): QueueRow[] {
  const rows: QueueRow[] = [];
  let heading: BandRow | undefined;
  items.forEach((item, index) => {
    const { band } = item;
    const first = !heading || heading.band !== band;
    if (!heading || first) {
      heading = { kind: 'band', key: `before ${keyOf(item)}`, band, overdue: 0 };
      rows.push(heading);
    }
    if (isOverdue(item)) heading.overdue += 1;
    const next = items[index + 1];
    rows.push({ kind: 'item', key: keyOf(item), item, first, last: !next || next.band !== band });
  });
  return rows;
}

/** The header's second line. */
export function missionLine({ work_items: { length }, ranked_by, counts }: Mission): string {
  return [
    counted(length, 'item'),
    ranked_by
      ? `Ranked by your priority policy v${ranked_by.version}`
      : 'No priority policy — shown in no particular order',
    ...(counts.not_executable > 0 ? [`${counts.not_executable} not executable`] : []),
  ].join(' · ');
}
