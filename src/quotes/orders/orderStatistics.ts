/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { deviceToday, localDate, shiftIsoDate } from '@/app/company/tenantClock';
import { countCustomersAdded } from '@/customers/service/customerFigures';
import { fetchPricedProducts } from '@/inventory/catalogue/pricedProducts';
import { sumBy } from '@/ui/amounts/sums';
import { dayOf } from '@/ui/time/dates';

interface OrderFigure {
  id: string;
  order_date: string;
  grand_total: number | null;
  status: string;
  customer_id: string | null;
  customer: { name: string | null } | null;
}

/** Days "YYYY-MM-DD"; the last one is included. */
interface Period {
  from: string;
  to: string;
}

/**
 * A bound that is left out leaves that side open, and both bounds include their own day. `readAll`
 * gets a function that builds the query with its filters, not a finished query.
 */
const readOrders = (companyId: string, { from, to }: Partial<Period> = {}) =>
  readAll<OrderFigure>(() => {
    let query = supabase
      .from('sales_orders')
      .select('id, order_date, grand_total, status, customer_id, customer:customers!customer_id(name)')
      .eq('company_id', companyId);
    if (from) query = query.gte('order_date', from);
    if (to) query = query.lte('order_date', to);
    return query;
  });

/** Orders that count as sales. */
const readSales = async (companyId: string, period: Partial<Period>) =>
  (await readOrders(companyId, period)).filter(({ status }) => status !== 'cancelled' && status !== 'draft');

const revenueOf = (orders: readonly OrderFigure[]) => sumBy(orders, ({ grand_total }) => grand_total);

/**
 * `month` counts from 1 but `Date` counts months from 0, so `month` already points at the
 * following month, and day 0 there is the last day of this one. For "2026-02-10" that is `new
 * Date(2026, 2, 0)`, which gives "2026-02-01" to "2026-02-28".
 */
function monthOf(day: string): Period {
  const [year = 0, month = 1] = day.split('-').map(Number);
  return { from: `${day.slice(0, 8)}01`, to: localDate(new Date(year, month, 0)) };
}

/**
 * Reads the orders of all time and counts them in memory. An order on hold or partly delivered is
 * in the total but in neither group, so pending and completed need not add up to it.
 */
export async function fetchOrderStats(companyId: string) {
  const orders = await readOrders(companyId);
  const count = (...statuses: string[]) => orders.filter(({ status }) => statuses.includes(status)).length;
  return {
    totalOrders: orders.length,
    totalRevenue: revenueOf(orders),
    pendingOrders: count('draft', 'confirmed', 'processing', 'ready'),
    completedOrders: count('delivered', 'completed'),
  };
}

/**
 * Orders carry plain days, while customers are counted by instants, so each day is turned into an
 * ISO instant first. Without `before` no upper limit is passed on.
 */
function countNewCustomers(companyId: string, from: string, before?: string): Promise<number> {
  const instant = (day: string) => (dayOf(day) ?? new Date(day)).toISOString();
  return countCustomersAdded(companyId, instant(from), before && instant(before));
}

/** In percent of the earlier figure, to one decimal. */
const changeOf = (now: number, before: number) =>
  before > 0 ? Math.round(((now - before) / before) * 1000) / 10 : 0;

/** The sales of a period, by default this month, beside those from the month before up to its start. */
export async function getSalesOverviewStats(companyId: string, from?: string, to?: string) {
  const today = deviceToday();
  // An argument that is left out spreads nothing, so that end of the month stays. Each end can be
  // replaced without the other.
  const period = { ...monthOf(today), ...(from && { from }), ...(to && { to }) };
  // On 2026-03-10 without arguments, the period is 1 to 31 March and the earlier one 1 to 28
  // February. The earlier one ends the day before the period starts, because both bounds are
  // inclusive and a shared day would count twice.
  const before = {
    from: monthOf(shiftIsoDate(monthOf(today).from, -1)).from,
    to: shiftIsoDate(period.from, -1),
  };
  // The four reads don't depend on each other and run together. The earlier customers are counted
  // up to the instant at which the period begins, hence `period.from` and not `before.to`.
  const [orders, earlier, customersCount, customersBefore] = await Promise.all([
    readSales(companyId, period),
    readSales(companyId, before),
    countNewCustomers(companyId, period.from),
    countNewCustomers(companyId, before.from, period.from),
  ]);
  const [revenue, revenueBefore] = [revenueOf(orders), revenueOf(earlier)];
  // Dividing by 1 when there are no orders gives an average of 0 instead of NaN. Rounding waits
  // until the result, so the changes are worked out from exact figures.
  const average = revenue / (orders.length || 1);
  return {
    totalSales: Math.round(revenue),
    salesChange: changeOf(revenue, revenueBefore),
    ordersCount: orders.length,
    ordersChange: changeOf(orders.length, earlier.length),
    customersCount,
    customersChange: changeOf(customersCount, customersBefore),
    avgOrderValue: Math.round(average),
    avgOrderValueChange: changeOf(average, revenueBefore / (earlier.length || 1)),
  };
}

/**
 * In the order of `Date.getDay()`, where Sunday is 0.
 */
const WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'] as const;

/** The last seven days beside the seven before them. */
export async function getWeeklySalesData(companyId: string) {
  const today = deviceToday();
  // Fourteen days including today: the seven shown and the seven they are compared with.
  const orders = await readSales(companyId, { from: shiftIsoDate(today, -13) });
  const revenueOn = (day: string) =>
    Math.round(revenueOf(orders.filter(({ order_date }) => order_date === day)));
  // Runs from six days ago to today, so the last entry is today. On Tuesday 2026-03-10 the first
  // is Wednesday 4 March, set beside 25 February, which is also the first day that was read.
  return Array.from({ length: 7 }, (_, index) => {
    const day = shiftIsoDate(today, index - 6);
    return {
      day: WEEKDAYS[dayOf(day)?.getDay() ?? 0],
      thisWeek: revenueOn(day),
      lastWeek: revenueOn(shiftIsoDate(day, -7)),
    };
  });
}

/** The customers who bought most in a period, by default this month. */
export async function getTopCustomers(companyId: string, limit = 5, from?: string, to?: string) {
  const month = monthOf(deviceToday());
  const orders = await readSales(companyId, { from: from ?? month.from, to: to ?? month.to });
  // Keyed by id, so that two customers of the same name stay apart.
  const totals = new Map<string, { name: string; revenue: number }>();
  for (const { customer_id, customer, grand_total } of orders) {
    // An order without a customer can't be credited to anyone and is left out.
    if (!customer_id) continue;
    const total = totals.get(customer_id) ?? { name: customer?.name || 'Unknown', revenue: 0 };
    totals.set(customer_id, { ...total, revenue: total.revenue + (grand_total ?? 0) });
  }
  // Sorts by the exact sums and rounds only what is returned, so customers less than a unit apart
  // still rank correctly.
  return [...totals.values()]
    .sort((one, other) => other.revenue - one.revenue)
    .slice(0, limit)
    .map(({ name, revenue }) => ({ name, revenue: Math.round(revenue) }));
}

interface OrderProduct {
  id: string;
  name: string;
  sku: string | null;
  selling_price: number | null;
  cost_price: number | null;
  tax_rate: number | null;
  category: string | null;
}

export const fetchProducts = (companyId: string): Promise<OrderProduct[]> => fetchPricedProducts(companyId);
