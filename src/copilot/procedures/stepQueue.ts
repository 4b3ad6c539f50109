import type { SopExecution } from '@/app/assistant/assistantRecords';
import type { StepStatus } from './stepRules';

/** A step that has not reached the service yet. */
export interface SopQueueItem {
  id: string;
  /** Who did it. An item that names nobody counts as the present user's. */
  userId?: string;
  executionId: string;
  stepKey: string;
  stepStatus: StepStatus;
  value?: string;
  /** The photo on the phone, until it is uploaded and has its `evidenceUrl`. */
  evidenceLocalUri?: string;
  evidenceUrl?: string;
  queuedAt: string;
  attempts: number;
}

export interface SopOfflineState {
  queue: SopQueueItem[];
  /** Refused, never sent again, and shown until they are dismissed. */
  rejected: { item: SopQueueItem; error: string }[];
}

type SyncState = 'attention' | 'syncing' | 'pending' | 'synced';

export const emptyOffline = (): SopOfflineState => ({ queue: [], rejected: [] });

const isOwn = (item: SopQueueItem, userId?: string | null) => !item.userId || item.userId === userId;

/** The part of the queue that belongs to this user, since several can share a phone. */
export const ownPart = ({ queue, rejected }: SopOfflineState, userId?: string | null): SopOfflineState => ({
  queue: queue.filter((item) => isOwn(item, userId)),
  rejected: rejected.filter(({ item }) => isOwn(item, userId)),
});

/** Adds a step at the end. An earlier update of the same step is dropped. */
export function enqueue(state: SopOfflineState, item: SopQueueItem): SopOfflineState {
  const isReplaced = (old: SopQueueItem) =>
    old.executionId === item.executionId && old.stepKey === item.stepKey && isOwn(old, item.userId);
  return { ...state, queue: [...state.queue.filter((old) => !isReplaced(old)), item] };
}

export const dequeue = (state: SopOfflineState, id: string): SopOfflineState => ({
  ...state,
  queue: state.queue.filter((item) => item.id !== id),
});

export function reject(state: SopOfflineState, id: string, error: string): SopOfflineState {
  const item = state.queue.find((queued) => queued.id === id);
  return item ? { ...dequeue(state, id), rejected: [...state.rejected, { item, error }] } : state;
}

export const clearRejected = (state: SopOfflineState, userId?: string | null): SopOfflineState => ({
  ...state,
  rejected: state.rejected.filter(({ item }) => !isOwn(item, userId)),
});

export const setEvidenceUrl = (state: SopOfflineState, id: string, evidenceUrl: string): SopOfflineState => ({
  ...state,
  queue: state.queue.map((item) =>
    item.id === id ? { ...item, evidenceUrl, evidenceLocalUri: undefined } : item,
  ),
});

export function syncStateOf({ queue, rejected }: SopOfflineState, replaying: boolean): SyncState {
  if (rejected.length) return 'attention';
  if (replaying) return 'syncing';
  return queue.length ? 'pending' : 'synced';
}

const itemsOf = ({ queue }: SopOfflineState, executionId?: string) =>
  queue.filter((item) => !executionId || item.executionId === executionId);

/** The procedure with its queued steps already counted as done. */
export function projectExecution(execution: SopExecution, state: SopOfflineState): SopExecution {
  const waiting = itemsOf(state, execution.id).map(
    ({ stepKey, stepStatus, value, evidenceUrl }) =>
      [stepKey, { status: stepStatus, value: value ?? null, evidence_url: evidenceUrl ?? null }] as const,
  );
  if (!waiting.length) return execution;
  return { ...execution, step_states: { ...execution.step_states, ...Object.fromEntries(waiting) } };
}

/** The queued steps of an execution, or of all, the earliest first. */
export const replayOrder = (state: SopOfflineState, executionId?: string) =>
  itemsOf(state, executionId).sort(
    (a, b) => Number(a.queuedAt > b.queuedAt) - Number(a.queuedAt < b.queuedAt),
  );

export const pendingCount = (state: SopOfflineState, executionId?: string) =>
  itemsOf(state, executionId).length;
