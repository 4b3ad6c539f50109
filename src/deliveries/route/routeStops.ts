import { supabase } from '@/app/backend/client';
import { queryClient } from '@/app/backend/queryCache';
import { dataOf } from '@/app/backend/requests';
import { localToday, startOfDay } from '@/app/company/tenantClock';
import type { Coordinate } from '@/platform/location/position';
import { firstPoint } from '../maps/distance';
import { type DeliveryDetailItem, itemsOf, type NoteLine, WITH_LINES } from '../notes/noteLines';
import { cashOf, type QueuedProof } from '../proof/podStore';
import type { DeliveryNoteRecord } from '../records';
import { readAllInTime } from '../requests';
import { isCompleted, WAITING_STATUSES } from '../statusRules';
import { deliveryNumber } from '../vocabulary';
import { inRouteOrder, openStopsFilter } from './openStops';

export interface RouteStop extends DeliveryNoteRecord {
  delivery_number: string;
  customer_id: string;
  customer_name: string;
  customer_phone?: string | null;
  customer_address?: string | null;
  route_sequence: number;
  status: 'pending' | 'in_transit' | 'delivered' | 'failed';
  items: DeliveryDetailItem[];
}

interface Row extends DeliveryNoteRecord {
  customer: {
    name: string;
    phone: string | null;
    address: string | null;
    formatted_address: string | null;
    latitude: number | null;
    longitude: number | null;
  } | null;
  items: NoteLine[];
}

/**
 * Today's stops in driving order: those still open, overdue ones included, and those finished today. One that was called off is among
 * them where its cash was collected today, since the driver has to hand that over too. Without a driver, everybody's.
 */
export async function fetchRouteStops(companyId: string, driverId?: string): Promise<RouteStop[]> {
  const today = localToday();
  const dawn = startOfDay(today);
  const finished = `and(status.in.(delivered,partial,failed),or(delivery_date.eq.${today},delivered_at.gte."${dawn}",failed_at.gte."${dawn}"))`;
  const calledOff = `and(status.in.(cancelled,returned),cod_collected_at.gte."${dawn}")`;
  const rows = await readAllInTime<Row>('loadRoute', () =>
    inRouteOrder(
      supabase
        .from('delivery_notes')
        .select<string, Row>(
          `*, customer:customers(name, phone, address, formatted_address, latitude, longitude), ${WITH_LINES}`,
        )
        .match({ company_id: companyId, ...(driverId && { driver_id: driverId }) })
        .or(`${openStopsFilter(today)},${finished},${calledOff}`)
        .order('id', { referencedTable: 'items' }),
    ),
  );
  return Promise.all(rows.map(stopOf));
}

/** " flat 3 palm tower " for "Flat 3, PALM TOWER", so that an address is found in another by whole words. */
const inWords = (address: string) => ` ${address} `.toLowerCase().replace(/[\s,،]+/g, ' ');

async function stopOf({ customer, status, ...note }: Row, index: number): Promise<RouteStop> {
  // The customer's stored position is used only when the delivery goes to the customer's own address, as far as that is known.
  const place = note.shipping_address;
  const own = [customer?.address, customer?.formatted_address].flatMap((address) =>
    address ? inWords(address) : [],
  );
  const goesToOwnAddress = !place || !own.length || own.some((words) => inWords(place).includes(words));
  const point = firstPoint(
    [note.customer_lat, note.customer_lng],
    goesToOwnAddress ? [customer?.latitude, customer?.longitude] : [null, null],
  );
  return {
    ...note,
    delivery_number: deliveryNumber(note),
    customer_id: note.customer_id ?? '',
    customer_name: customer?.name || 'Unknown',
    customer_phone: customer?.phone,
    customer_address: note.shipping_address || customer?.address,
    customer_lat: point?.latitude ?? null,
    customer_lng: point?.longitude ?? null,
    route_sequence: note.route_sequence || index + 1,
    status: stopStatus(status),
    cod_amount: Number(note.cod_amount ?? 0),
    items: await itemsOf(note.items),
  };
}

function stopStatus(status: DeliveryNoteRecord['status']): RouteStop['status'] {
  if (status === 'in_transit') return status;
  if (isCompleted(status)) return 'delivered';
  return WAITING_STATUSES.includes(status) ? 'pending' : 'failed';
}

/** The first words of the question that My Route asks. */
export const ROUTE = ['deliveries', 'route'];

/** Marks the stop of a proof that was sent in the route as it was last read. The next reading tells what the office made of it. */
export const takeProofIntoRoute = (proof: QueuedProof) =>
  queryClient.setQueriesData<RouteStop[]>(
    { queryKey: [...ROUTE, proof.companyId] },
    (stops) => stops && withProofs(stops, [proof]),
  );

/** Changes a stop in the route as it was last read. Without a network My Route goes on with that. */
export function changeStop(id: string, change: (items: DeliveryDetailItem[]) => Partial<RouteStop>) {
  queryClient.setQueriesData<RouteStop[]>({ queryKey: ROUTE }, (stops) =>
    stops?.map((stop) => (stop.id === id ? { ...stop, ...change(stop.items) } : stop)),
  );
  // An answer on its way may be older than the change, and would undo it.
  void queryClient.refetchQueries({ queryKey: ROUTE, fetchStatus: 'fetching' });
}

/** Marks the stops of these proofs as delivered, with their cash, although the backend doesn't know yet. */
export function withProofs(stops: RouteStop[], proofs: QueuedProof[]): RouteStop[] {
  const byStop = new Map(proofs.map((proof) => [proof.deliveryId, proof]));
  return stops.map((stop) => {
    const proof = byStop.get(stop.id);
    if (!proof) return stop;
    const cash = !stop.cod_collected &&
      cashOf(proof) > 0 && {
        cod_collected: true,
        cod_collected_amount: proof.codAmount,
        cod_collected_at: proof.queuedAt,
        cod_collected_by: proof.driverId,
        cod_payment_method: proof.codPaymentMethod,
      };
    return { ...stop, status: 'delivered', ...cash };
  });
}

/** A dispatcher sees everybody's stops. If he drives himself, he works his own. */
export function stopsToWork(driverId: string | undefined, stops: RouteStop[]): RouteStop[] {
  const own = stops.filter(({ driver_id }) => driver_id === driverId);
  return own.length ? own : stops;
}

export const isOpen = ({ status }: RouteStop) => status === 'pending' || status === 'in_transit';
export const pointOf = (stop: RouteStop) => firstPoint([stop.customer_lat, stop.customer_lng]);

export const CURRENT_COLOR = '#3B82F6';

export function stopColor(stop: RouteStop, current?: RouteStop): string {
  if (stop.status === 'delivered') return '#10B981';
  if (stop.status === 'failed') return '#EF4444';
  return stop.id === current?.id ? CURRENT_COLOR : '#9CA3AF';
}

export async function fetchShopLocation(companyId: string): Promise<Coordinate | null> {
  const shop = await dataOf<Partial<Coordinate>>(
    supabase.from('companies').select('latitude, longitude').eq('id', companyId).single(),
    'fetchShopLocation',
  );
  return firstPoint([shop.latitude, shop.longitude]);
}
