/*
 * Reads and changes sales orders, always through the same two shapes. A list page joins the
 * people, a count of lines and the invoices, which `asListRow` boils down to figures; a single
 * order brings its lines instead. Changes go through `writeOrder`, which commits them and then
 * reads the order again, so the caller gets the same shape as from a single read. A change of
 * status also hands over the order as the user saw it, and cancelling is such a change.
 */
import { applyOwnershipFilter } from '@/app/access/ownership';
import { supabase } from '@/app/backend/client';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { isNoRow, isPastTheEnd, messageOf } from '@/app/backend/failures';
import { readBack } from '@/app/backend/requests';
import { cleanSearchText, holdsTextOrPointsAt } from '@/app/backend/searchText';
import { orderStatusLook } from '@/customers/purchases/orderStatusLook';
import { findCustomerIds } from '@/customers/service/customerSearch';
import type { ListPage, ListQuestion } from '@/quotes/quoteRecords';
import { sumBy } from '@/ui/amounts/sums';
import type { SalesOrderListRow, SalesOrderRecord } from './orderRecords';

const ORDER_CUSTOMER = 'customer:customers!customer_id(id, name, email, phone, address, city, status)';

/**
 * An order points at `users` twice, as its representative and as its creator, so the joins name
 * their foreign keys to tell the two apart. Of the lines only the number is fetched.
 */
const LIST_COLUMNS =
  `*, ${ORDER_CUSTOMER}, sales_rep:users!sales_orders_sales_representative_id_fkey(id, name), ` +
  'created_by_user:users!sales_orders_created_by_fkey(id, name), line_count:sales_order_items(count), ' +
  'invoices!invoices_sales_order_id_fkey(paid_amount)';

/**
 * Makes a plain `Error` with a readable message and keeps the original as its cause.
 */
const refused = (error: unknown) => new Error(messageOf(error), { cause: error });

/**
 * A list row as the query answers it, before `asListRow` replaces the count and the invoices with
 * figures.
 */
interface Joined extends SalesOrderRecord {
  sales_rep: SalesOrderListRow['sales_rep'];
  created_by_user: SalesOrderListRow['created_by_user'];
  line_count: { count: number }[];
  invoices: { paid_amount: number | null }[];
}

/**
 * `items` is empty because the list doesn't load lines; `items_count` tells how many there are.
 * The balance isn't held at 0: with 1100 paid on 1000 it is -100.
 */
function asListRow({ line_count, invoices, ...order }: Joined): SalesOrderListRow {
  const total_paid = sumBy(invoices, (invoice) => invoice.paid_amount);
  return {
    ...order,
    items: [],
    items_count: line_count[0]?.count ?? 0,
    total_paid,
    balance_due: order.grand_total - total_paid,
  };
}

interface OrderListOptions extends ListQuestion {
  /** Keeps the orders that this user took or is responsible for. */
  scopeUserId?: string | null;
}

/** One page of the company's orders, newest first. */
export async function fetchSalesOrders(options: OrderListOptions): Promise<ListPage<SalesOrderListRow>> {
  const { companyId, page = 1, pageSize = 20, status, scopeUserId, dateFrom, dateTo } = options;
  // Cleaning can leave nothing of what was typed. Then neither the customer lookup nor the search
  // filter is applied.
  const search = cleanSearchText(options.search ?? '');
  const customerIds = search
    ? await findCustomerIds(companyId, 'sales_orders', ['name', 'phone', 'email'], search)
    : [];

  let query = supabase
    .from('sales_orders')
    .select(LIST_COLUMNS, { count: 'exact' })
    .eq('company_id', companyId);
  if (status && status !== 'all') query = query.eq('status', status);
  if (dateFrom) query = query.gte('order_date', dateFrom);
  if (dateTo) query = query.lte('order_date', dateTo);
  if (scopeUserId) query = applyOwnershipFilter(query, 'orders', { userId: scopeUserId });
  // An order matches by its own number or by belonging to one of the customers found above.
  if (search) query = query.or(holdsTextOrPointsAt(['order_number'], search, { customer_id: customerIds }));

  // An offset wins over the page number. `range` includes both ends, hence the -1 below: page 2 at
  // 20 a page reads rows 20 to 39.
  const from = options.offset ?? (page - 1) * pageSize;
  // The id settles the order of rows created at the same instant. Without it such rows could
  // change places between two pages and be shown twice or missed.
  const { data, count, error } = await query
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .range(from, from + pageSize - 1)
    .overrideTypes<Joined[], { merge: false }>();
  // Asking beyond the last row is reported as an error but means an empty page here.
  if (error && !isPastTheEnd(error)) throw refused(error);
  const total = count ?? 0;
  return {
    data: (data ?? []).map(asListRow),
    total,
    page,
    pageSize,
    totalPages: Math.ceil(total / pageSize),
  };
}

/** The order with its customer and lines, or null when the company has no such order. */
export async function fetchSalesOrderById(
  orderId: string,
  companyId: string,
): Promise<SalesOrderRecord | null> {
  // `single` treats finding no row as an error, which becomes null below. The filter on the
  // company gives the same null for an order of another company.
  const { data, error } = await supabase
    .from('sales_orders')
    .select(`*, ${ORDER_CUSTOMER}, items:sales_order_items(*)`)
    .eq('id', orderId)
    .eq('company_id', companyId)
    .order('created_at', { referencedTable: 'items' })
    .single<SalesOrderRecord>();
  if (isNoRow(error)) return null;
  if (error) throw refused(error);
  return data;
}

/**
 * Leaves out the key columns, which identify the order, and the joined fields, which are no
 * columns of the table.
 */
type OrderChanges = Partial<Omit<SalesOrderRecord, 'id' | 'company_id' | 'customer' | 'items'>>;

/** No screen uses it yet. */
export const updateSalesOrder = (orderId: string, changes: OrderChanges): Promise<SalesOrderRecord> =>
  writeOrder({ id: orderId }, changes);

/** Writes the changes where the order is still as `known`, and answers it with its customer and lines. */
async function writeOrder(
  match: { id: string; company_id?: string },
  edits: OrderChanges,
  known?: OrderChanges,
  stamps?: OrderChanges,
) {
  // The order is read back by the id and company of the committed row, because `match` may come
  // without a company.
  const order = await commitEdits<SalesOrderRecord>({ table: 'sales_orders', match, edits, known, stamps });
  return readBack(fetchSalesOrderById(order.id, order.company_id), order);
}

/** Moves the order on from the status that the user saw. An order that has left it stays as it is. */
export async function updateOrderStatus(
  shown: Pick<SalesOrderRecord, 'id' | 'company_id' | 'status'>,
  status: string,
  updatedBy?: string | null,
): Promise<SalesOrderRecord> {
  const { id, company_id } = shown;
  try {
    // `shown` goes along as the known state against which the move is checked. Who made it is
    // passed as a stamp, apart from the edits, and is left out when nobody is named.
    return await writeOrder({ id, company_id }, { status }, shown, { updated_by: updatedBy || undefined });
  } catch (error) {
    // `now` is false for any other failure and null when there is no current row. In both cases
    // the error goes on unchanged; otherwise the message names the status that the order has now.
    const now = error instanceof ChangedMeanwhile && (error.row as SalesOrderRecord | null);
    throw !now
      ? error
      : new Error(`This order has moved to "${orderStatusLook(now.status).label}" in the meantime.`);
  }
}

/** No screen uses it yet. Orders are never deleted: the order is cancelled. */
export async function deleteSalesOrder(orderId: string, companyId: string): Promise<void> {
  // The status just read serves as the one the user saw, so an order that moves between this read
  // and the write is not cancelled.
  const order = await fetchSalesOrderById(orderId, companyId);
  if (!order) throw new Error('Order not found');
  await updateOrderStatus(order, 'cancelled');
}
