import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { roundedSumBy } from '@/ui/amounts/sums';
import type { ReturnRecord } from '../records';
import { calcSegment } from '../segments';
import { fetchCustomerLedgerBalances } from '../service/customerBalances';
import { readCountedOrders } from '../service/customerOrders';
import { readCustomer } from '../service/customers';
import type {
  ActiveCartLine,
  BoughtLine,
  DeliveryEntry,
  EnquiryLog,
  InteractionEntry,
  QuoteEntry,
  ReceiptEntry,
  SessionActivityEntry,
} from './entries';
import { countedOnce, monthlyRevenue, productInterests, topProducts } from './figures';

export type Customer360Data = NonNullable<Awaited<ReturnType<typeof loadCustomer360>>>;

/**
 * Reads everything on record about one customer, in one round of requests. Null when the company has no such customer. Throws only when the
 * customer's own row can't be read; any other part that can't be read is null, never empty or zero.
 */
export async function loadCustomer360(companyId: string, customerId: string) {
  const failures: unknown[] = [];
  const orNull = <Answer>(reading: PromiseLike<Answer>) =>
    reading.then(undefined, (error) => {
      console.error('CustomerDetail load error:', error);
      failures.push(error);
      return null;
    });
  const newest = (table: string, columns: string, by: string) =>
    supabase
      .from(table)
      .select(columns)
      .match({ company_id: companyId, customer_id: customerId })
      .order(by, { ascending: false, nullsFirst: false });
  const first = <Row>(count: number, query: ReturnType<typeof newest>) =>
    orNull(
      query
        .order('id')
        .limit(count)
        .throwOnError()
        .then(({ data }) => data as unknown as Row[]),
    );

  const [
    profile,
    balances,
    orders,
    receipts,
    sessions,
    logs,
    bought,
    cart,
    deliveries,
    quotes,
    interactions,
    returns,
  ] = await Promise.all([
    readCustomer(customerId, companyId),
    orNull(fetchCustomerLedgerBalances(companyId, [customerId])),
    orNull(readCountedOrders(companyId, [customerId])),
    first<ReceiptEntry>(
      8,
      newest(
        'transactions',
        'id, transaction_number, amount, transaction_date, payment_method',
        'transaction_date',
      )
        .eq('transaction_type', 'receipt')
        .not('status', 'in', '(cancelled,reversed)')
        .order('created_at', { ascending: false }),
    ),
    first<SessionActivityEntry>(5, newest('sales_sessions', SESSION, 'started_at')),
    first<EnquiryLog>(200, newest('product_enquiry_logs', ENQUIRY, 'created_at')),
    orNull(readBoughtLines(companyId, customerId)),
    orNull(
      readAll<ActiveCartLine>(() => newest('sales_bucket', CART_LINE, 'created_at').eq('status', 'active')),
    ),
    first<DeliveryEntry>(5, newest('delivery_notes', DELIVERY, 'delivery_date')),
    first<QuoteEntry>(5, newest('quotes', QUOTE, 'created_at')),
    first<InteractionEntry>(8, newest('customer_interactions', INTERACTION, 'interaction_date')),
    first<ReturnRecord>(5, newest('returns', '*', 'return_date')),
  ]);
  if (!profile) return null;

  const totals = orders && {
    total_orders: orders.length,
    total_spent: roundedSumBy(orders, ({ grand_total }) => grand_total),
    last_order_date: orders[0]?.created_at,
  };
  return {
    profile,
    totals,
    segment: totals && calcSegment({ ...profile, ...totals }),
    balance: balances && (balances.get(customerId) ?? 0),
    orders: orders?.slice(0, 10) ?? null,
    months: orders && monthlyRevenue(orders),
    receipts,
    sessions: sessions?.map((session) => countedOnce(session, logs ?? [])) ?? null,
    interests: logs && productInterests(logs),
    topProducts: bought && topProducts(bought),
    cart: cart && {
      lines: cart.slice(0, 10),
      count: cart.length,
      total: roundedSumBy(cart, ({ line_total }) => line_total),
    },
    deliveries,
    quotes,
    interactions,
    returns,
    /** The first failure, when a part could not be read. */
    failure: failures[0] ?? null,
  };
}

const SESSION =
  'id, session_number, outcome, products_scanned, products_added_to_bucket, total_enquiry_value, started_at, ended_at, ' +
  'location_type, is_revisit, visit_number, days_since_last_visit';
const ENQUIRY =
  'action, product_id, session_id, unit_price_at_enquiry, products:product_id(name, sku, image_url)';
const CART_LINE = 'id, product_name, quantity, unit_price, discount_percent, line_total, expires_at';
const DELIVERY = 'id, dn_number, status, delivery_date, receiver_name, cod_amount, cod_collected';
const QUOTE = 'id, quote_number, status, final_price, valid_until, sent_via, created_at';
const INTERACTION =
  'id, interaction_type, subject, outcome, interaction_date, follow_up_required, follow_up_date';

const readBoughtLines = (companyId: string, customerId: string) =>
  readAll<BoughtLine>(() =>
    supabase
      .from('sales_order_items')
      .select('id, product_id, name, sku, image_url, quantity, final_price, sales_orders!inner(id)')
      .eq('company_id', companyId)
      .eq('sales_orders.customer_id', customerId)
      .neq('sales_orders.status', 'cancelled'),
  );
