import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { absent, check, insert, mayFail, update, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { dataOf } from '@/app/backend/requests';
import { deliveryLook } from '../deliveryLook';
import type { DeliveryNoteRecord, DriverRouteRecord } from '../records';
import { DeliveryChanged } from '../requests';
import { WAITING_STATUSES } from '../statusRules';

type Note = Pick<DeliveryNoteRecord, 'status' | 'driver_id' | 'failed_by'>;

async function readNote(id: string, company_id: string): Promise<Note> {
  const note = await dataOf<Note | null>(
    supabase
      .from('delivery_notes')
      .select('status, driver_id, failed_by')
      .match({ id, company_id })
      .maybeSingle(),
  );
  if (!note) throw new Error('Delivery note not found');
  return note;
}

const hasChanged = (note: Note) =>
  new DeliveryChanged(note, `This delivery has changed: it is now "${deliveryLook(note.status).label}"`);

interface Start {
  deliveryId: string;
  driverId: string;
  companyId: string;
  startLocationLat?: number;
  startLocationLng?: number;
}

/** Puts the driver's own note in transit, and opens his route of the day with the first. */
export async function startDelivery({ deliveryId, driverId, companyId, ...position }: Start): Promise<true> {
  const begun = {
    started_at: nowIso(),
    start_location_lat: position.startLocationLat || null,
    start_location_lng: position.startLocationLng || null,
  };
  await commit({ on: ['delivery_notes', deliveryId], typed: { start: driverId } }, async () => {
    const [note, route] = await Promise.all([
      readNote(deliveryId, companyId),
      routeWrites(companyId, driverId, begun),
    ]);
    if (note.driver_id !== driverId) throw new DeliveryChanged(note, 'This delivery is not assigned to you');
    if (note.status === 'in_transit') return [];
    if (!WAITING_STATUSES.includes(note.status)) throw hasChanged(note);
    const started = { ...begun, status: 'in_transit', started_by: driverId };
    const match = { id: deliveryId, company_id: companyId };
    // The route comes before the note's change, at which the backend may open it by itself.
    return [
      check('delivery_notes', match, note),
      ...route,
      update('delivery_notes', match, { set: started }),
    ];
  });
  return true;
}

/** Begins the driver's route of the day in `driver_routes`, if none is under way. The delivery starts even when that fails. */
async function routeWrites(
  company_id: string,
  driver_id: string,
  begun: { started_at: string },
): Promise<Write[]> {
  const day = { company_id, driver_id, route_date: begun.started_at.slice(0, 10) };
  const { data: route, error } = await supabase
    .from('driver_routes')
    .select<string, DriverRouteRecord>('id, status')
    .match(day)
    .maybeSingle();
  if (error || (route && route.status !== 'planned')) return [];
  const opened = { status: 'in_progress', started_at: begun.started_at };
  if (route) return [mayFail([update('driver_routes', { id: route.id, company_id }, { set: opened })])];
  const row = { ...day, ...begun, ...opened, created_by: driver_id };
  return [mayFail([absent('driver_routes', day), insert('driver_routes', row)])];
}

/** Reports that a delivery failed, or corrects the user's own report. One that was completed meanwhile stays so. */
export async function markDeliveryFailed(
  deliveryId: string,
  companyId: string,
  failedBy: string,
  reason: string,
  photoUrl?: string,
): Promise<true> {
  const typed = { fail: reason, photoUrl };
  await commit({ on: ['delivery_notes', deliveryId], typed }, async () => {
    const note = await readNote(deliveryId, companyId);
    const isOwnReport = note.status === 'failed' && note.failed_by === failedBy;
    if (note.status !== 'in_transit' && !isOwnReport) throw hasChanged(note);
    const failure = {
      status: 'failed',
      failure_reason: reason,
      failed_at: nowIso(),
      failed_by: failedBy,
      failure_photo_url: photoUrl ?? null,
    };
    return [update('delivery_notes', { id: deliveryId, company_id: companyId }, { set: failure, was: note })];
  });
  return true;
}
