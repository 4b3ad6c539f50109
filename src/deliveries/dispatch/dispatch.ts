import { readActiveUsers } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { call, check } from '@/app/backend/commit/writes';
import { inGroups } from '@/app/backend/inGroups';
import { dataOf, withTimeout } from '@/app/backend/requests';
import type { DeliveryNoteRecord } from '../records';
import { DeliveryChanged, readAllInTime, TIME_LIMIT } from '../requests';
import { ASSIGNABLE_STATUSES } from '../statusRules';
import { deliveryNumber, isDriverRole } from '../vocabulary';

export interface AssignableDelivery
  extends Pick<
    DeliveryNoteRecord,
    'id' | 'dn_number' | 'status' | 'delivery_date' | 'shipping_address' | 'driver_id'
  > {
  driver_name: string | null;
  customer_name: string | null;
  amount: number | null;
  amount_basis: 'cod' | 'invoice' | null;
}

export interface AssignableDriver {
  id: string;
  name: string;
  phone: string | null;
  role: string | null;
  currentStops: number;
}

type Named = { name: string | null } | null;
type Row = DeliveryNoteRecord & { customer: Named; driver: Named; invoice: { total: number | null } | null };

const NEWEST = 300;

/** The newest notes and, however old, all that can be assigned; the latest delivery date first. */
export async function fetchAssignableDeliveries(companyId: string): Promise<AssignableDelivery[]> {
  const notes = () =>
    supabase
      .from('delivery_notes')
      .select(`id, dn_number, status, delivery_date, shipping_address, driver_id, cod_required, cod_amount, customer:customers(name),
        driver:users!delivery_notes_driver_id_fkey(name), invoice:invoices(total)`)
      .eq('company_id', companyId)
      .order('delivery_date', { ascending: false, nullsFirst: false })
      .order('created_at', { ascending: false });
  const answers = await Promise.all([
    dataOf<Row[]>(notes().order('id').limit(NEWEST), 'fetchAssignableDeliveries'),
    readAllInTime<Row>('fetchAssignableDeliveries', () => notes().in('status', ASSIGNABLE_STATUSES)),
  ]);
  return [...new Map(answers.flat().map((row) => [row.id, deliveryOf(row)])).values()];
}

function deliveryOf({ customer, driver, invoice, ...note }: Row): AssignableDelivery {
  const amount = note.cod_required ? (note.cod_amount ?? 0) : (invoice?.total ?? null);
  return {
    ...note,
    status: note.status || 'ready',
    driver_name: driver?.name ?? null,
    customer_name: customer?.name ?? null,
    amount: amount === null ? null : Number(amount),
    amount_basis: note.cod_required ? 'cod' : amount === null ? null : 'invoice',
  };
}

export async function fetchAssignableDrivers(companyId: string): Promise<AssignableDriver[]> {
  const users = await withTimeout(
    readActiveUsers<{ id: string; name: string | null; phone: string | null; role: Named }>(
      companyId,
      'id, name, phone, role:roles(name)',
    ),
    TIME_LIMIT,
    'fetchAssignableDrivers',
  );
  const drivers = users.filter(({ role }) => isDriverRole(role?.name));
  if (!drivers.length) return [];
  const stops = await readAllInTime<{ id: string; driver_id: string }>('fetchAssignableDrivers stops', () =>
    supabase
      .from('delivery_notes')
      .select('id, driver_id')
      .eq('company_id', companyId)
      .in('status', ['assigned', 'in_transit']),
  );
  return drivers.map(({ id, name, phone, role }) => ({
    id,
    name: name || 'Unnamed',
    phone,
    role: role?.name ?? null,
    currentStops: stops.filter(({ driver_id }) => driver_id === id).length,
  }));
}

/**
 * Assigns the driver to all of the notes, or to none. `seenDrivers` are the drivers that the notes had when they were chosen:
 * when a colleague has assigned one since, it fails.
 */
export async function assignDriverToDeliveries(
  noteIds: string[],
  driverId: string,
  seenDrivers?: (string | null)[],
): Promise<void> {
  if (!noteIds.length) throw new Error('No delivery notes selected');
  const typed = { driverId, noteIds };
  await commit({ on: ['delivery_notes', 'drivers'], typed }, async ({ earlier }) => {
    const assignment = call('assign_driver_to_deliveries', {
      p_driver_id: driverId,
      p_delivery_ids: noteIds,
    });
    if (!seenDrivers) return [assignment];
    const own = earlier?.typed as typeof typed | undefined;
    const notes = (await Promise.all(inGroups(noteIds).map(readDrivers))).flat();
    const taken = notes.find(({ id, driver_id }) => {
      const isOwn = own?.noteIds.includes(id) && driver_id === own.driverId;
      return !isOwn && driver_id !== seenDrivers[noteIds.indexOf(id)];
    });
    if (taken)
      throw new DeliveryChanged(
        taken,
        `${deliveryNumber(taken)} was given to another driver meanwhile. Nothing was assigned. Go back to choose again.`,
      );
    return [...notes.map(({ id, driver_id }) => check('delivery_notes', { id }, { driver_id })), assignment];
  });
}

const readDrivers = (ids: string[]) =>
  dataOf<Pick<DeliveryNoteRecord, 'id' | 'dn_number' | 'driver_id'>[]>(
    supabase.from('delivery_notes').select('id, dn_number, driver_id').in('id', ids),
  );
