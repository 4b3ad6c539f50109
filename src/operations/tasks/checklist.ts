/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { nowIso } from '@/app/backend/nowIso';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import type { TaskChecklistItemRecord } from './records';
import { addOne, updateOne } from './taskRows';

const TABLE = 'task_checklist_items';

export const fetchChecklistItems = (taskId: string) =>
  trying('fetch checklist items', () =>
    readAll<TaskChecklistItemRecord>(() =>
      supabase.from(TABLE).select().eq('task_id', taskId).order('sort_order'),
    ),
  );

/** Adds an item at the end. Two that are added at once share a place, and keep the order of their ids. */
export function addChecklistItem(taskId: string, itemText: string, isRequired = false) {
  // What the caller chose, kept apart from the place, which is worked out when the row is written.
  const typed = { task_id: taskId, item_text: itemText, is_required: isRequired };
  // Runs at each try, so a repeated attempt takes the place that is last by then and not the one
  // seen at first.
  const atTheEnd = async () => {
    // A task without items is no error: `maybeSingle` answers null for no row, while
    // `throwOnError` still reports a failed read.
    const { data: last } = await supabase
      .from(TABLE)
      .select('sort_order')
      .eq('task_id', taskId)
      .order('sort_order', { ascending: false })
      .limit(1)
      .maybeSingle()
      .throwOnError();
    // Places count from 0. After items at 0 and 1 the next gets 2, and the first item of a task
    // gets 0.
    return { sort_order: last ? last.sort_order + 1 : 0 };
  };
  return trying('add checklist item', () =>
    addOne<TaskChecklistItemRecord>(TABLE, typed, { derived: atTheEnd }),
  );
}

export async function toggleChecklistItem(itemId: string, completed: boolean): Promise<void> {
  // Unticking writes null and not undefined, so the earlier time is really cleared from the
  // column.
  const derived = () => ({ completed_at: completed ? nowIso() : null });
  await trying('update checklist item', () =>
    updateOne(TABLE, { id: itemId }, { is_completed: completed }, { derived }),
  );
}
