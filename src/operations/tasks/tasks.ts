import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { update } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { ownRow } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import type { Task, TaskCounts, TaskRecord, TaskStatus } from './records';
import { addOne, readOne, updateOne, withoutEmpty } from './taskRows';

const WITH_PEOPLE =
  '*, assignee:users!tasks_assigned_to_fkey(id, name, email), creator:users!tasks_created_by_fkey(id, name)';

type TaskColumns = Partial<Omit<TaskRecord, 'company_id'>>;

/** The backend answers null for a person that a task doesn't have. */
const toTask = ({ assignee, creator, ...row }: Task): Task => ({
  ...row,
  ...(assignee && { assignee }),
  ...(creator && { creator }),
});

const tasksOf = (companyId: string) =>
  supabase.from('tasks').select(WITH_PEOPLE).eq('company_id', companyId).eq('is_deleted', false);

interface TaskFilters {
  /** False leaves out the tasks that the employee gave to others. */
  includeCreated?: boolean;
  status?: string;
  priority?: string;
}

/** The tasks given to or by an employee, newest first. */
export async function fetchTasksForEmployee(
  companyId: string,
  userId: string,
  { includeCreated = true, status, priority }: TaskFilters = {},
): Promise<Task[]> {
  const rows = await trying('fetch tasks', () =>
    readAll<Task>(() => {
      const query = tasksOf(companyId)
        .match(withoutEmpty({ status, priority }))
        .order('created_at', { ascending: false });
      return includeCreated
        ? query.or(`assigned_to.eq.${userId},assigned_by.eq.${userId}`)
        : query.eq('assigned_to', userId);
    }),
  );
  return rows.map(toTask);
}

/** No screen uses it yet. What the employee should have done by now, the longest overdue first. */
export async function getOverdueTasks(companyId: string, userId: string): Promise<Task[]> {
  const now = nowIso();
  const rows = await trying('fetch overdue tasks', () =>
    readAll<Task>(() =>
      tasksOf(companyId)
        .eq('assigned_to', userId)
        .neq('status', 'done')
        .neq('status', 'cancelled')
        .lt('due_date', now)
        .order('due_date'),
    ),
  );
  return rows.map(toTask);
}

/** Counts the tasks by status. Tasks with a status that the app doesn't know are left out. */
export function countTasks(tasks: readonly Task[]): TaskCounts {
  const count = (wanted: TaskStatus) => tasks.filter(({ status }) => status === wanted).length;
  return {
    todo: count('todo'),
    in_progress: count('in_progress'),
    done: count('done'),
    cancelled: count('cancelled'),
  };
}

/** No screen uses it yet. */
export const getTaskCounts = async (companyId: string, userId: string) =>
  countTasks(await fetchTasksForEmployee(companyId, userId));

/** No screen uses it yet. */
export async function fetchTaskById(taskId: string): Promise<Task> {
  const row = await trying('fetch task', () => readOne<Task | null>('tasks', ownRow(taskId), WITH_PEOPLE));
  if (!row) throw new Error('Task not found');
  return toTask(row);
}

/** No screen uses it yet. */
export async function createTask(companyId: string, columns: TaskColumns & { title: string }): Promise<Task> {
  const row = {
    ...columns,
    company_id: companyId,
    status: columns.status || 'todo',
    priority: columns.priority || 'medium',
  };
  return toTask(await trying('create task', () => addOne<Task>('tasks', row, { columns: WITH_PEOPLE })));
}

/** Moves a task on from the status that the user saw. Fails where somebody, or a rule, has moved it since. */
export const updateTaskStatus = (taskId: string, status: TaskStatus, shownStatus: string) =>
  trying('update task status', async () => {
    await commit({ on: ['tasks', taskId], typed: { status } }, async ({ earlier }) => {
      // An earlier press without an answer has moved it, which the user may not see yet.
      const moved = earlier?.typed as { status?: string } | undefined;
      const from = [shownStatus, moved?.status ?? shownStatus];
      return [update('tasks', { ...ownRow(taskId), status: from }, { set: { status } })];
    });
  });

/** No screen uses it yet. */
export const updateTask = async (taskId: string, changes: TaskColumns) =>
  toTask(
    await trying('update task', () =>
      updateOne<Task>('tasks', ownRow(taskId), changes, { columns: WITH_PEOPLE }),
    ),
  );

/** No screen uses it yet. */
export async function assignTask(taskId: string, userId: string): Promise<void> {
  await trying('assign task', () => updateOne('tasks', ownRow(taskId), { assigned_to: userId }));
}

/** No screen uses it yet. Marks the task as deleted, which hides it everywhere. The row stays in the table. */
export async function deleteTask(taskId: string): Promise<void> {
  await trying('delete task', () => updateOne('tasks', ownRow(taskId), { is_deleted: true }));
}
