/*
 * Reads the user's tasks and carries a change of status from the menu to the service. A tap leads
 * from offerMoves through the alert to move, which saves first and changes the list only after the
 * save has succeeded.
 */
import { useEffect, useRef } from 'react';
import { MISSION } from '@/app/assistant/useMission';
import { isPassing } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useRead } from '@/ui/read/useRead';
import { tellFailure } from '@/ui/saving/tellFailure';
import type { Task, TaskStatus } from '../tasks/records';
import { fetchTasksForEmployee, updateTaskStatus } from '../tasks/tasks';
import { MOVES } from './taskLook';

/** The tasks given to and by the user, and their moves. `announcedId` is the task of the notice that was tapped last. */
export function useMyTasks(announcedId: string | undefined) {
  const { companyId = '', user } = useAuth();
  const tasks = useRead({
    question: ['tasks', companyId],
    read: () => fetchTasksForEmployee(companyId, user?.id ?? '', { includeCreated: true }),
    enabled: !!companyId && !!user,
    logAs: 'Error loading tasks:',
  });

  // Starts with the current id, so the first run of the effect asks for no second read.
  const announced = useRef(announcedId);
  useEffect(() => {
    // The effect also runs when tasks.retry is a new function; the comparison keeps that from
    // causing a read.
    if (announced.current !== announcedId) tasks.retry();
    announced.current = announcedId;
  }, [announcedId, tasks.retry]);

  // Ids of tasks whose save is still running. A ref changes at once and without a redraw.
  const moving = useRef(new Set<string>());

  async function move({ id, status: shown }: Task, status: TaskStatus) {
    moving.current.add(id);
    try {
      await updateTaskStatus(id, status, shown);
      tasks.change((list) => list.map((task) => (task.id === id ? { ...task, status } : task)));
    } catch (error) {
      console.error('Error updating task:', error);
      tellFailure(error, 'Error', 'Failed to update task status');
      // After a failure that is not a passing one, the list is read again.
      if (!isPassing(error)) tasks.retry();
    }
    // Reached after success and failure alike, because the catch swallows the error. Without it
    // the task's menu would stay shut.
    moving.current.delete(id);
    void readAgain(MISSION);
  }

  function offerMoves(task: Task) {
    if (moving.current.has(task.id)) return;
    // A status with no entry in MOVES gets a menu with just Cancel.
    showAlert(task.title, task.description || 'What would you like to do with this task?', [
      ...(MOVES[task.status] ?? []).map(({ text, to }) => ({ text, onPress: () => void move(task, to) })),
      { text: '❌ Cancel', style: 'cancel' },
    ]);
  }

  return { tasks, offerMoves };
}
