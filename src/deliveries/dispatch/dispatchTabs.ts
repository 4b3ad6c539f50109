import { occursIn } from '@/ui/words';
import { canAssign } from '../statusRules';
import type { AssignableDelivery } from './dispatch';

export type DispatchTab = 'all' | 'unassigned' | 'assigned' | 'completed';

const tabOf = ({ status, driver_id }: AssignableDelivery): DispatchTab =>
  canAssign(status) ? (driver_id ? 'assigned' : 'unassigned') : 'completed';

export function notesShown(notes: AssignableDelivery[], tab: DispatchTab, search = ''): AssignableDelivery[] {
  const text = search.trim().toLowerCase();
  const found = notes.filter(
    (note) =>
      (tab === 'all' || tabOf(note) === tab) &&
      occursIn(text, note.dn_number, note.customer_name, note.shipping_address),
  );
  // What has to be driven next comes first, and what has no day last.
  return tab === 'unassigned' || tab === 'assigned' ? found.sort(byDay) : found;
}

const byDay = (one: AssignableDelivery, other: AssignableDelivery) =>
  (one.delivery_date ?? '9').localeCompare(other.delivery_date ?? '9');

/** The chosen notes in the order of choice, as far as they can still be assigned. */
export function stillAssignable(notes: AssignableDelivery[], ids: string[]): AssignableDelivery[] {
  const assignable = new Map(notes.filter(({ status }) => canAssign(status)).map((note) => [note.id, note]));
  return ids.flatMap((id) => assignable.get(id) ?? []);
}
