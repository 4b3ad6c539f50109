/*
 * Adds up the cash that a user has collected today, by payment method, and builds the reference
 * under which he hands it over. Both functions ask `localToday` for the day, so the totals and the
 * date in the reference follow the same clock. Neither keeps anything between calls.
 */
import { companyDay, localToday } from '@/app/company/tenantClock';
import { roundToCoin } from '@/ui/amounts/money';
import type { RouteStop } from '../route/routeStops';
import { methodLabel } from '../vocabulary';

export interface CashByMethodEntry {
  method: string;
  label: string;
  amount: number;
}

type Collected = Pick<
  RouteStop,
  | 'cod_collected'
  | 'cod_collected_amount'
  | 'cod_amount'
  | 'cod_collected_at'
  | 'cod_collected_by'
  | 'cod_payment_method'
>;

/** What this user collected today, the largest amount first. */
export function cashByMethodOf(stops: Collected[], userId: string): CashByMethodEntry[] {
  const today = localToday();
  const sums = new Map<string, number>();
  for (const stop of stops) {
    // A recorded amount wins over the amount due even when it is 0: such a stop is then skipped,
    // not counted at the amount due.
    const amount = Number(stop.cod_collected_amount ?? stop.cod_amount);
    if (!stop.cod_collected || !amount || stop.cod_collected_by !== userId || !stop.cod_collected_at)
      continue;
    if (companyDay(stop.cod_collected_at) !== today) continue;
    const method = stop.cod_payment_method || 'cash';
    sums.set(method, roundToCoin((sums.get(method) ?? 0) + amount));
  }
  return [...sums]
    .map(([method, amount]) => ({ method, label: methodLabel(method), amount }))
    .sort((one, other) => other.amount - one.amount);
}

/** "HND-20260115-BK" */
export function handoverReference(driverName: string, driverId: string): string {
  const initials = driverName.split(/\s+/).flatMap((word) => [...word].slice(0, 1));
  // "ann bo" gives AB; a blank name leaves no initials, so the first four characters of the id
  // stand in.
  const tag = initials.slice(0, 3).join('') || driverId.slice(0, 4);
  return `HND-${localToday().replaceAll('-', '')}-${tag.toUpperCase()}`;
}
