import type { DeliveryNoteRecord } from './records';

type DeliveryAction = 'assign_driver' | 'start_transit' | 'mark_delivered' | 'print';

/** The notes that a dispatcher may still give to a driver. */
export const ASSIGNABLE_STATUSES = ['draft', 'pending', 'ready', 'assigned'];
/** The notes that wait on a driver's route. */
export const WAITING_STATUSES = ['pending', 'ready', 'assigned'];

/** The statuses of a normal delivery, in order. */
const USUAL_STATUSES = ['ready', 'assigned', 'in_transit', 'delivered'];

const STAGES = new Map([
  ['ready', 'Packing'],
  ['assigned', 'Loaded'],
  ['in_transit', 'In Transit'],
  ['delivered', 'Delivered'],
  ['partial', 'Partially Delivered'],
  ['failed', 'Failed'],
]);

/** The rules below treat draft and pending notes like ready ones. */
const asReady = (status: string) => (status === 'draft' || status === 'pending' ? 'ready' : status);

/** Delivered, in full or in part. */
export const isCompleted = (status?: string | null) => status === 'delivered' || status === 'partial';

function allowedActions(status: string): DeliveryAction[] {
  if (ASSIGNABLE_STATUSES.includes(status)) return ['assign_driver', 'start_transit', 'print'];
  if (status === 'in_transit') return ['mark_delivered', 'print'];
  return isCompleted(status) || status === 'failed' ? ['print'] : [];
}

export const canAssign = (status: string) => allowedActions(status).includes('assign_driver');
/** No screen uses it yet. */
export const canDispatch = (status: string) => allowedActions(status).includes('start_transit');
/** No screen uses it yet. */
export const canDeliver = (status: string) => allowedActions(status).includes('mark_delivered');
export const isTerminal = (status: string) =>
  isCompleted(status) || status === 'cancelled' || status === 'failed';

function statusAfter(status: string, step: number): string | null {
  const place = USUAL_STATUSES.indexOf(asReady(status));
  return place < 0 ? null : (USUAL_STATUSES[place + step] ?? null);
}

/** No screen uses it yet. */
export const nextState = (status: string) => statusAfter(status, 1);
/** No screen uses it yet. */
export const previousState = (status: string) => statusAfter(status, -1);
export const displayStage = (status: string) => STAGES.get(asReady(status)) ?? 'Cancelled';

type Judged = Pick<
  DeliveryNoteRecord,
  'status' | 'cod_required' | 'cod_settled' | 'delivery_date' | 'driver_id'
>;

/** No screen uses it yet. Whether a note needs attention on the given day, and why. */
export function dnSemanticState(
  note: Judged,
  today: string,
): { state: 'completed' | 'attention' | 'waiting' | 'healthy'; reason: string } {
  const reason = displayStage(note.status);
  if (note.status === 'cancelled') return { state: 'completed', reason };
  if (note.status === 'failed') return { state: 'attention', reason };
  if (isCompleted(note.status)) {
    const isUnsettled = note.cod_required && !note.cod_settled;
    return isUnsettled ? { state: 'waiting', reason: 'COD unsettled' } : { state: 'completed', reason };
  }
  if (note.delivery_date && note.delivery_date < today) return { state: 'attention', reason: 'Overdue' };
  if (note.status !== 'in_transit' && !note.driver_id) return { state: 'waiting', reason: 'No driver' };
  return { state: 'healthy', reason };
}
