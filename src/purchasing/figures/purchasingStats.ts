import { getCurrentCompanyId, supabase } from '@/app/backend/client';
import { oneOf } from '@/app/backend/joinedRow';
import { requireCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { dataOf } from '@/app/backend/requests';
import { localDate } from '@/app/company/tenantClock';
import { sumBy } from '@/ui/amounts/sums';
import type { PurchaseOrderRecord } from '../records';
import { NEWEST_FIRST } from '../requests';

type OrderAmount = Pick<PurchaseOrderRecord, 'id' | 'supplier_id' | 'status' | 'order_date' | 'total_amount'>;

const orderAmounts = () =>
  supabase
    .from('purchase_orders')
    .select('id, supplier_id, status, order_date, total_amount')
    .eq('company_id', requireCompany());

export const readOrderAmounts = () => readAll<OrderAmount>(orderAmounts);

export const valueOfOrders = (orders: readonly Pick<OrderAmount, 'total_amount'>[]) =>
  sumBy(orders, (order) => order.total_amount);

/** No screen uses it yet. */
export async function getPurchasingStats() {
  const orders = await readOrderAmounts();
  const having = (...statuses: string[]) => orders.filter(({ status }) => statuses.includes(status));
  const pending = having('sent', 'confirmed', 'partial');
  return {
    totalPOs: orders.length,
    draftPOs: having('draft').length,
    pendingPOs: pending.length,
    receivedPOs: having('received').length,
    totalValue: valueOfOrders(orders),
    pendingValue: valueOfOrders(pending),
  };
}

export type PurchasingStats = Awaited<ReturnType<typeof getPurchasingStats>>;

async function countOf(table: string, statuses: string[]) {
  const { count } = await supabase
    .from(table)
    .select('id', { count: 'exact', head: true })
    .eq('company_id', requireCompany())
    .in('status', statuses)
    .throwOnError();
  return count ?? 0;
}

const percentChange = (now: number, before: number) => (before ? ((now - before) / before) * 100 : 0);

/**
 * No screen uses it yet.
 * Orders and spending of this month compared with the month before, by the phone's calendar.
 */
export async function getPurchasingOverviewStats() {
  const today = new Date();
  const monthStart = (monthsAgo: number) =>
    localDate(new Date(today.getFullYear(), today.getMonth() - monthsAgo, 1));
  const [orders, pendingReceipts, activeVendors] = getCurrentCompanyId()
    ? await Promise.all([
        readAll<OrderAmount>(() =>
          orderAmounts().neq('status', 'cancelled').gte('order_date', monthStart(1)),
        ),
        countOf('purchase_orders', ['approved', 'partial']),
        countOf('suppliers', ['active']),
      ])
    : [[], 0, 0];
  const current = orders.filter(({ order_date }) => order_date >= monthStart(0));
  const previous = orders.filter(({ order_date }) => order_date < monthStart(0));
  return {
    totalPurchaseOrders: current.length,
    purchaseOrdersChange: percentChange(current.length, previous.length),
    pendingReceipts,
    activeVendors,
    totalSpendMTD: valueOfOrders(current),
    totalSpendChange: percentChange(valueOfOrders(current), valueOfOrders(previous)),
  };
}

export type PurchasingOverviewStats = Awaited<ReturnType<typeof getPurchasingOverviewStats>>;

export interface RecentPurchaseOrderEntry {
  /** The order's number. */
  id: string;
  vendor: string;
  date: string;
  total: number;
  status: string;
}

/** No screen uses it yet. */
export async function getRecentPurchaseOrders(count = 5): Promise<RecentPurchaseOrderEntry[]> {
  const companyId = getCurrentCompanyId();
  if (!companyId) return [];
  const orders = await dataOf<(PurchaseOrderRecord & { supplier: { name: string } | null })[]>(
    supabase
      .from('purchase_orders')
      .select(
        'po_number, order_date, total_amount, status, supplier:suppliers!purchase_orders_supplier_id_fkey(name)',
      )
      .eq('company_id', companyId)
      .order('order_date', NEWEST_FIRST)
      .order('created_at', NEWEST_FIRST)
      .order('id')
      .limit(count),
  );
  return orders.map((order) => ({
    id: order.po_number,
    vendor: oneOf(order.supplier)?.name || 'Unknown Vendor',
    date: order.order_date,
    total: order.total_amount ?? 0,
    status: order.status,
  }));
}

/** A sold line that has not been delivered in full. */
export type PendingFulfillmentItem = Record<string, unknown>;

/** No screen uses it yet. */
export const getPendingFulfillmentItems = () =>
  dataOf<PendingFulfillmentItem[]>(
    supabase.from('pending_fulfillment_items').select().eq('company_id', requireCompany()),
  );
