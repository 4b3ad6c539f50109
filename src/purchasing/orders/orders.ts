/*
 * Reads and changes purchase orders in the backend. Reads join the related parties to each order,
 * and changes go through `commit` or `commitRecord`. Sending and cancelling share `move`, which
 * reads the order afresh and refuses if its status no longer allows the step. Changes that return
 * an order read it once more afterwards, because the written row lacks the supplier's name.
 */
import { getCurrentUserId, supabase } from '@/app/backend/client';
import { pickDefined } from '@/app/backend/columns';
import { commit } from '@/app/backend/commit/commit';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { type Changed, check, remove, update, type Write } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { oneOf } from '@/app/backend/joinedRow';
import { nowIso } from '@/app/backend/nowIso';
import { ownRow, requireCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { dataOf, readBack } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import { getTenantCurrency } from '@/app/company/tenantCurrency';
import { generatePONumber, insertNumbered } from '../numbers';
import { releaseSoldLines } from '../queue/soldLines';
import type { PurchaseOrderItemRecord, PurchaseOrderRecord, PurchaseOrderStatus } from '../records';
import { type Named, NEWEST_FIRST, withSingle } from '../requests';

type WithSupplier = PurchaseOrderRecord & { supplier: Named | null };

interface OrderWithParties extends PurchaseOrderRecord {
  supplier: (Named & { code: string | null; email: string | null; phone: string | null }) | null;
  warehouse: (Named & { code: string | null }) | null;
}

/**
 * The shape for the list, where the lines are counted but not fetched; `WholeOrder` carries the
 * lines themselves.
 */
export interface ListedOrder extends OrderWithParties {
  operating_company: Named | null;
  items_count: number;
}

export interface WholeOrder extends OrderWithParties {
  items: (PurchaseOrderItemRecord & { product: (Named & { sku: string | null }) | null })[];
}

/**
 * The word before a colon is the property in the answer, and the part after `!` names the foreign
 * key to follow. A change to the property or to the columns must be matched in the types above.
 */
const WITH_SUPPLIER = '*, supplier:suppliers!purchase_orders_supplier_id_fkey(id, name)';
const WITH_PARTIES = `*, supplier:suppliers!purchase_orders_supplier_id_fkey(id, name, code, email, phone),
  warehouse:warehouses!purchase_orders_warehouse_id_fkey(id, name, code)`;

/**
 * A function, so that each request starts from a new builder without the filters of another one.
 */
const orders = () => supabase.from('purchase_orders');

export async function getPurchaseOrders(): Promise<ListedOrder[]> {
  const rows = await readAll<ListedOrder & { lines: { count: number }[] }>(() =>
    orders()
      .select(
        `${WITH_PARTIES}, lines:purchase_order_items(count),
         operating_company:operating_companies!purchase_orders_operating_company_id_fkey(id, name)`,
      )
      .eq('company_id', requireCompany())
      .order('created_at', NEWEST_FIRST),
  );
  // The count arrives as an array with one entry, such as `[{ count: 3 }]`. It is taken off the
  // row and replaced by `items_count: 3`; without an entry the count is 0.
  return rows.map(({ lines, ...order }) => ({
    ...withSingle(order, 'supplier', 'warehouse', 'operating_company'),
    items_count: oneOf(lines)?.count ?? 0,
  }));
}

/**
 * Fails when no row matches, because `single` demands exactly one. The detail screen turns that
 * failure into null, while in `move` it stops the change. The lines come oldest first.
 */
export async function getPurchaseOrder(id: string): Promise<WholeOrder> {
  const order = await dataOf<WholeOrder>(
    orders()
      .select(
        `${WITH_PARTIES},
         items:purchase_order_items(*, product:products!purchase_order_items_product_id_fkey(id, name, sku))`,
      )
      .match(ownRow(id))
      .order('created_at', { referencedTable: 'items' })
      .single(),
  );
  return withSingle(order, 'supplier', 'warehouse');
}

/**
 * The time and the user are laid over the changes, so values for them passed in by a caller don't
 * count.
 */
const stamped = (changes: Partial<PurchaseOrderRecord>) => ({
  ...changes,
  updated_at: nowIso(),
  updated_by: getCurrentUserId(),
});

/**
 * The written row holds only the supplier's id, hence the second read. The row with a null
 * supplier is handed along to `readBack`, so callers must cope with an order whose supplier is
 * null even though `supplier_id` is set.
 */
function readWithSupplier(written: PurchaseOrderRecord) {
  const read = dataOf<WithSupplier>(orders().select(WITH_SUPPLIER).match(ownRow(written.id)).single());
  return readBack(read, { ...written, supplier: null });
}

/** No screen uses it yet. */
export async function updatePurchaseOrder(id: string, changes: Partial<PurchaseOrderRecord>) {
  // `ownRow` is spread last, so the keys it holds win over the same keys in `changes`.
  const write = update('purchase_orders', ownRow(id), { set: stamped({ ...changes, ...ownRow(id) }) });
  // The press carries the changes as the caller gave them, without the time stamp, which differs
  // from call to call.
  const press = { on: ['purchase_orders', id], typed: changes } as const;
  const [{ after }] = await commit<[Changed<PurchaseOrderRecord>]>(press, [write]);
  return readWithSupplier(after);
}

/** A draft or sent order can be cancelled, and one with a receipt as long as none of its goods were accepted. */
export const canBeCancelled = ({ status, items }: Pick<WholeOrder, 'status' | 'items'>) =>
  status === 'draft' ||
  status === 'sent' ||
  (status === 'partial' && items.every((line) => !line.received_quantity));

/**
 * Changes the status only if `isAllowed` accepts the order as it stands in the backend. `also`
 * takes further writes that belong to the same step, such as the release of the customers' lines
 * on cancelling.
 */
async function move(
  id: string,
  status: PurchaseOrderStatus,
  isAllowed: (order: WholeOrder) => boolean,
  also: Write[] = [],
) {
  const press = { on: ['purchase_orders', id], typed: { status } } as const;
  // The writes are built inside the function given to `commit`, so the test judges an order read
  // at that point and not the one that the screen had loaded earlier.
  const answers = await commit<Changed<PurchaseOrderRecord>[]>(press, async () => {
    const order = await getPurchaseOrder(id);
    if (!isAllowed(order))
      throw new Error(`${order.po_number} is ${order.status} by now and can no longer be ${status}.`);
    // Receiving goods changes `updated_at` too. So an order can't be cancelled while its goods are being received.
    const { updated_at } = order;
    // The check comes first and repeats the status and `updated_at` just read, which covers the
    // gap between reading and writing. If a receipt changes `updated_at` in that gap, the values
    // no longer match.
    return [
      check('purchase_orders', ownRow(id), { status: order.status, updated_at }),
      ...also,
      update('purchase_orders', ownRow(id), { set: stamped({ status }) }),
    ];
  });
  // The status update must stay last in the list, because its answer is taken from the end. The
  // number of answers before it varies with `also`.
  return readWithSupplier(answers.at(-1)?.after as PurchaseOrderRecord);
}

/**
 * Only a draft passes. For an order P1 cancelled meanwhile, the user reads "P1 is cancelled by now
 * and can no longer be sent."
 */
export const sendPurchaseOrder = (id: string) => move(id, 'sent', ({ status }) => status === 'draft');

/** Also puts the customers' lines that the order was made for back into the queue. */
export const cancelPurchaseOrder = (id: string) =>
  move(id, 'cancelled', canBeCancelled, releaseSoldLines(requireCompany(), id));

/** No screen uses it yet. */
export const confirmPurchaseOrder = (id: string) => updatePurchaseOrder(id, { status: 'confirmed' });
/** No screen uses it yet. */
export const closePurchaseOrder = (id: string) => updatePurchaseOrder(id, { status: 'closed' });
/** No screen uses it yet. */
export const receivePurchaseOrder = (id: string) =>
  updatePurchaseOrder(id, { status: 'received', received_date: tenantToday() });

/**
 * Copied from the input as they stand. A field that is neither listed here nor named in
 * `createPurchaseOrder`, such as a total, doesn't reach the insert.
 */
const GIVEN = [
  'supplier_id',
  'warehouse_id',
  'expected_date',
  'notes',
  'internal_notes',
  'shipping_address',
  'billing_address',
] as const;

/** No screen uses it yet. */
export async function createPurchaseOrder(input: Partial<PurchaseOrderRecord> & { supplier_id: string }) {
  // The id is settled before the commit, so the entry and the inserted row carry the same one.
  const entered = { ...pickDefined(input, GIVEN), id: input.id ?? newId() };
  const entry = { table: 'purchase_orders', entered, subject: ['supplier_id'] };
  // A number is generated only if the input brings none. The order starts as an unpaid draft
  // whatever status the input holds, because both values are fixed here.
  const { row } = await commitRecord<PurchaseOrderRecord>(entry, async () =>
    insertNumbered('purchase_orders', input.po_number || (await generatePONumber()), {
      ...{ ...entered, ...ownRow(entered.id) },
      order_date: input.order_date || tenantToday(),
      payment_terms_days: input.payment_terms_days || 30,
      currency: input.currency || getTenantCurrency(),
      status: 'draft',
      payment_status: 'unpaid',
      created_by: getCurrentUserId(),
    }),
  );
  return readWithSupplier(row);
}

/** No screen uses it yet. */
export async function deletePurchaseOrder(id: string): Promise<void> {
  // A deletion has no entered values, so a fixed word takes their place in `typed`.
  await commit({ on: ['purchase_orders', id], typed: 'delete' }, [remove('purchase_orders', ownRow(id))]);
}
