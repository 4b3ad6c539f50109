/*
 * Moves a delivery note from waiting to in transit, and from in transit to failed. Each change is
 * one conditional update that names the status it expects, so a note that has moved on is not
 * overwritten. `changeNote` then judges the result: where no row changed or the answer was lost,
 * it reads the note and lets the caller's objection decide between done and refused. A start also
 * opens the driver's route for the day, after the note is settled.
 */
import { supabase } from '@/app/backend/client';
import { derivedId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { withTimeout } from '@/app/backend/requests';
import { Refusal } from '@/app/waiting/refusal';
import { deliveryLook } from '../deliveryLook';
import type { DriverRouteRecord } from '../records';
import { ask, TIME_LIMIT } from '../requests';
import { WAITING_STATUSES } from '../statusRules';
import { type NoteState, readNoteState } from './noteState';

interface Start {
  deliveryId: string;
  driverId: string;
  companyId: string;
  startLocationLat?: number;
  startLocationLng?: number;
}

/** Puts the driver's own note in transit. Throws a `Refusal` when it is another's, or no longer waits. */
export async function startDelivery({ deliveryId, driverId, companyId, ...position }: Start): Promise<true> {
  // Taken once, so the note and a newly made route row carry the same start time and position.
  const begun = {
    started_at: nowIso(),
    start_location_lat: position.startLocationLat || null,
    start_location_lng: position.startLocationLng || null,
  };
  const write = supabase
    .from('delivery_notes')
    .update({ ...begun, status: 'in_transit', started_by: driverId })
    .match({ id: deliveryId, company_id: companyId, driver_id: driverId })
    .in('status', WAITING_STATUSES)
    .select('id');
  // The driver is compared first: a note that another driver has in transit must be refused, not
  // taken for this start's success. The driver's own note already in transit counts as done, so a
  // repeated press succeeds.
  await changeNote('startDelivery', ask('startDelivery', write), [deliveryId, companyId], (note) => {
    if (note.driver_id !== driverId) return 'This delivery is not assigned to you';
    return note.status === 'in_transit' ? null : standing(note);
  }).catch((error) => {
    console.error('Error starting delivery:', error);
    throw error;
  });
  // The note is already in transit here, so a route row that fails or takes over two seconds must
  // not turn the start into a failure.
  await withTimeout(openRoute(companyId, driverId, begun), ROUTE_ROW_WAIT).catch(() => {});
  return true;
}

/** Throws a `Refusal` when the note is not in transit: one that was delivered meanwhile stays so. */
export async function markDeliveryFailed(
  deliveryId: string,
  companyId: string,
  failedBy: string,
  reason: string,
  photoUrl?: string,
): Promise<true> {
  const write = supabase
    .from('delivery_notes')
    .update({
      status: 'failed',
      failure_reason: reason,
      failed_at: nowIso(),
      failed_by: failedBy,
      failure_photo_url: photoUrl ?? null,
    })
    .match({ id: deliveryId, company_id: companyId, status: 'in_transit' })
    .select('id');
  // A note that already stands as failed raises no objection, so a repeat passes and the first
  // reason stays.
  await changeNote(
    'markDeliveryFailed',
    ask('markDeliveryFailed', write, 'Failed to mark delivery as failed'),
    [deliveryId, companyId],
    (note) => (note.status === 'failed' ? null : standing(note)),
  ).catch((error) => {
    console.error('Error marking delivery as failed:', error);
    throw error;
  });
  return true;
}

const standing = ({ status }: NoteState) =>
  `This delivery has changed: it is now "${deliveryLook(status).label}"`;

/** Where the write changed no row, or its answer got lost, the note decides: with no objection to it, the change is done. */
function changeNote(
  label: string,
  write: Promise<unknown[]>,
  note: [id: string, companyId: string],
  objection: (note: NoteState) => string | null,
): Promise<void> {
  const look = async () => {
    const state = await readNoteState(...note);
    const reason = state ? objection(state) : 'Delivery note not found';
    if (reason) throw new Refusal(reason);
  };
  // Both handlers sit in one `then`, so a refusal from the first is not caught by the second.
  // After a failed write, a note in the wanted state means success; if the look objects or fails
  // itself, the write's own error is thrown.
  const change = write.then(
    (changed) => (changed.length ? undefined : look()),
    (error) => look().catch(() => Promise.reject(error)),
  );
  return withTimeout(change, TIME_LIMIT, label);
}

/** The driver waits no longer for the day's route row, which is only a side note of the start. */
const ROUTE_ROW_WAIT = 2_000;

async function openRoute(company_id: string, driver_id: string, begun: { started_at: string }) {
  // The first ten characters of an ISO time are its date: '2025-03-09T05:30:00Z' gives
  // '2025-03-09'.
  const day = { company_id, driver_id, route_date: begun.started_at.slice(0, 10) };
  const routes = () => supabase.from('driver_routes');
  const route = await ask<DriverRouteRecord | null>(
    'driverRoute',
    routes().select().match(day).maybeSingle(),
  );
  if (!route) {
    const id = derivedId(driver_id, `route of ${day.route_date}`);
    await routes().insert({ id, ...day, ...begun, status: 'in_progress', created_by: driver_id });
  } else if (route.status === 'planned') {
    // Matching on 'planned' again leaves a route alone that has changed since it was read.
    await routes()
      .update({ status: 'in_progress', started_at: begun.started_at })
      .match({ id: route.id, company_id, status: 'planned' });
  }
}
