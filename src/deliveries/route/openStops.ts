/*
 * Defines which deliveries are still to be driven and in what order, and sums them up for one
 * driver's day. The filter and the order are shared with the full route, so the first stop named
 * in the summary follows the same rules as the list. A waiting delivery without a date matches
 * neither branch of the filter, while one under way matches whatever its date.
 */
import { supabase } from '@/app/backend/client';
import { localToday } from '@/app/company/tenantClock';
import { roundedSumBy } from '@/ui/amounts/sums';
import type { DeliveryNoteRecord } from '../records';
import { readAllInTime } from '../requests';
import { WAITING_STATUSES } from '../statusRules';

/** The branches of an or-filter for what is still to be driven: due by today, or under way. */
export const openStopsFilter = (today: string) =>
  `and(status.in.(${WAITING_STATUSES}),delivery_date.lte.${today}),status.eq.in_transit`;

/**
 * Just enough of a query's type for the ordering below, which hands back the same type it was
 * given and so keeps the type of the rows.
 */
interface Ordered<Query> {
  order(column: string, options?: { nullsFirst?: boolean }): Query;
}

/**
 * Overdue days come first and undated stops last. Within a day the dispatcher's number decides,
 * with unnumbered stops after the numbered ones, and the time of creation settles ties.
 */
export const inRouteOrder = <Query extends Ordered<Query>>(query: Query): Query =>
  query
    .order('delivery_date', { nullsFirst: false })
    .order('route_sequence', { nullsFirst: false })
    .order('created_at');

interface DriverTodayMission {
  totalStops: number;
  firstStopCustomerName: string | null;
  codToCollect: number;
}

type Stop = Pick<DeliveryNoteRecord, 'id' | 'cod_required' | 'cod_amount' | 'cod_collected'> & {
  customer: { name: string | null } | null;
};

/**
 * Counts only cash that is required and not yet collected: with 50 open, 20 already collected and
 * 30 on a stop that requires none, the driver has 50 to collect. Without stops the first customer
 * is null, as it is when that customer has no name.
 */
export async function fetchDriverTodayMission(
  driverId: string,
  companyId: string,
): Promise<DriverTodayMission> {
  const stops = await readAllInTime<Stop>('fetchDriverTodayMission', () =>
    inRouteOrder(
      supabase
        .from('delivery_notes')
        .select('id, cod_required, cod_amount, cod_collected, customer:customers(name)')
        .match({ company_id: companyId, driver_id: driverId })
        .or(openStopsFilter(localToday())),
    ),
  );
  return {
    totalStops: stops.length,
    firstStopCustomerName: stops[0]?.customer?.name || null,
    codToCollect: roundedSumBy(stops, (stop) =>
      stop.cod_required && !stop.cod_collected ? stop.cod_amount : 0,
    ),
  };
}
