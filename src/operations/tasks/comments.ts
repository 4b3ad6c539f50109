/** No screen uses this file yet. */

import { getCurrentUserId, supabase } from '@/app/backend/client';
import { nowIso } from '@/app/backend/nowIso';
import { ownCompany, ownRow } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import type { TaskActivityRecord, TaskCommentRecord } from './records';
import { addOne, deleteOne, updateOne } from './taskRows';

/**
 * The hint picks the foreign key on `user_id`, and the alias fills the record's `user` field.
 */
const WITH_AUTHOR = '*, user:users!task_comments_user_id_fkey(id, name)';

/** A task's log, newest first. */
export const fetchTaskActivities = (taskId: string) =>
  trying('fetch task activities', () =>
    readAll<TaskActivityRecord>(() =>
      supabase
        .from('task_activities')
        .select('*, creator:users!task_activities_created_by_fkey(id, name)')
        .eq('task_id', taskId)
        .order('created_at', { ascending: false }),
    ),
  );

/** A remark in the task's log. Its discussion is `createTaskComment`. */
export async function addTaskComment(taskId: string, comment: string): Promise<void> {
  // The author is the signed-in user, not a parameter. `fetchTaskActivities` later turns
  // `created_by` into the embedded `creator`.
  const row = { task_id: taskId, activity_type: 'commented', comment, created_by: getCurrentUserId() };
  await trying('add comment', () => addOne('task_activities', row));
}

/** A task's discussion, oldest first. */
export const getTaskComments = (taskId: string) =>
  trying('fetch comments', () =>
    readAll<TaskCommentRecord>(() =>
      supabase
        .from('task_comments')
        .select(WITH_AUTHOR)
        .match({ task_id: taskId, ...ownCompany() })
        .order('created_at'),
    ),
  );

interface CommentOptions {
  /**
   * Left out for a comment that answers no other.
   */
  parentCommentId?: string;
  mentions?: unknown[];
}

export function createTaskComment(
  companyId: string,
  taskId: string,
  content: string,
  { parentCommentId, mentions = [] }: CommentOptions = {},
) {
  // An empty parent id is stored as null, just like a missing one, because `||` is used. Mentions
  // default to an empty list, so the column gets a list even when nobody is named.
  const row = {
    company_id: companyId,
    task_id: taskId,
    content,
    parent_comment_id: parentCommentId || null,
    mentions,
    user_id: getCurrentUserId(),
  };
  // Reads the stored comment back with its author, so the answer has the same shape as an entry of
  // `getTaskComments`.
  return trying('create comment', () =>
    addOne<TaskCommentRecord>('task_comments', row, { columns: WITH_AUTHOR }),
  );
}

/**
 * Without `mentions` the value is undefined, which JSON leaves out, so the stored mentions stay as
 * they are. Pass an empty list to clear them.
 */
export function updateTaskComment(commentId: string, content: string, mentions?: unknown[]) {
  // The edit mark and its time are worked out at each try, apart from the text that the user
  // typed.
  const derived = () => ({ is_edited: true, updated_at: nowIso() });
  return trying('update comment', () =>
    updateOne<TaskCommentRecord>(
      'task_comments',
      ownRow(commentId),
      { content, mentions },
      { columns: WITH_AUTHOR, derived },
    ),
  );
}

/**
 * Removes the row itself, unlike `deleteTask`, which only sets a flag.
 */
export const deleteTaskComment = (commentId: string) =>
  trying('delete comment', () => deleteOne('task_comments', ownRow(commentId)));
