/*
 * Holds the tables that decide how a task looks and which moves it offers. The filter type is
 * derived from the status table, so the pills, their labels and the type stay in step, and lookups
 * by free text fall back to grey.
 */
import type { Look } from '@/ui/cards/LookBadge';
import { keyAsPhrase } from '@/ui/words';
import type { TaskStatus } from '../tasks/records';

/**
 * "satisfies" checks every entry against Look, while "as const" keeps the exact keys from which
 * TaskFilter is built.
 */
const TASK_STATUS_STYLES = {
  todo: { label: 'To Do', color: '#006039', background: '#E8F5EE', icon: 'circle' },
  in_progress: { label: 'In Progress', color: '#A68B5B', background: '#FDF8F0', icon: 'clock' },
  done: { label: 'Done', color: '#10B981', background: '#D1FAE5', icon: 'check-circle' },
} as const satisfies Record<string, Look>;

export type TaskFilter = 'all' | keyof typeof TASK_STATUS_STYLES;

/**
 * All borrows the To Do colours and overrides the label and icon. It stands first because the
 * pills follow this order.
 */
export const FILTER_LOOKS: Record<TaskFilter, Look> = {
  all: { ...TASK_STATUS_STYLES.todo, label: 'All', icon: 'layers' },
  ...TASK_STATUS_STYLES,
};

const GREY = '#6B7280';

/** A status that another writer has brought in is called by its own name. */
export const statusLook = (status: string): Look =>
  (TASK_STATUS_STYLES as Record<string, Look>)[status] ?? {
    label: keyAsPhrase(status) || 'No Status',
    color: GREY,
    background: '#F3F4F6',
    icon: 'help-circle',
  };

const PRIORITY_COLORS: Record<string, string> = { high: '#EF4444', medium: '#F59E0B', low: '#10B981' };

/**
 * A null priority and one missing from the table both come out grey.
 */
export const priorityColor = (priority: string | null) => PRIORITY_COLORS[priority ?? ''] ?? GREY;

/** Where a task can go from each status. */
export const MOVES: Record<string, { text: string; to: TaskStatus }[]> = {
  todo: [{ text: '▶️ Start Working', to: 'in_progress' }],
  in_progress: [
    { text: '✅ Mark Done', to: 'done' },
    { text: '⏸️ Back to To Do', to: 'todo' },
  ],
  done: [{ text: '↩️ Reopen', to: 'in_progress' }],
};
