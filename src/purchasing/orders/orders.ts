import { getCurrentUserId, supabase } from '@/app/backend/client';
import { given } from '@/app/backend/columns';
import { isNoRow, isOutcomeUnknown } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { oneOf } from '@/app/backend/joinedRow';
import { nowIso } from '@/app/backend/nowIso';
import { ownRow, requireCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { dataOf } from '@/app/backend/requests';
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

export interface ListedOrder extends OrderWithParties {
  operating_company: Named | null;
  items_count: number;
}

export interface WholeOrder extends OrderWithParties {
  items: (PurchaseOrderItemRecord & { product: (Named & { sku: string | null }) | null })[];
}

const WITH_SUPPLIER = '*, supplier:suppliers!purchase_orders_supplier_id_fkey(id, name)';
const WITH_PARTIES = `*, supplier:suppliers!purchase_orders_supplier_id_fkey(id, name, code, email, phone),
  warehouse:warehouses!purchase_orders_warehouse_id_fkey(id, name, code)`;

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
  return rows.map(({ lines, ...order }) => ({
    ...withSingle(order, 'supplier', 'warehouse', 'operating_company'),
    items_count: oneOf(lines)?.count ?? 0,
  }));
}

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

const change = (id: string, changes: Partial<PurchaseOrderRecord>) =>
  orders()
    .update({
      ...changes,
      ...ownRow(id),
      updated_at: nowIso(),
      updated_by: getCurrentUserId(),
    })
    .match(ownRow(id));

const readWithSupplier = (id: string) =>
  dataOf<WithSupplier>(orders().select(WITH_SUPPLIER).match(ownRow(id)).single());

export const updatePurchaseOrder = async (id: string, changes: Partial<PurchaseOrderRecord>) =>
  dataOf<WithSupplier>(change(id, changes).select(WITH_SUPPLIER).single());

/** An order that is where it should go counts as moved: an earlier try has landed unseen. */
async function move(id: string, from: PurchaseOrderStatus[], status: PurchaseOrderStatus) {
  const write = change(id, { status }).in('status', from).select(WITH_SUPPLIER).single();
  try {
    return await dataOf<WithSupplier>(write);
  } catch (error) {
    if (!isNoRow(error) && !isOutcomeUnknown(error)) throw error;
    const order = await readWithSupplier(id);
    if (order.status === status) return order;
    if (from.includes(order.status)) throw error;
    throw new Error(`${order.po_number} is ${order.status} by now and can no longer be ${status}.`);
  }
}

export const sendPurchaseOrder = (id: string) => move(id, ['draft'], 'sent');

/** Once goods have come, only where all of them were turned away. */
export const canBeCancelled = ({ status, items }: WholeOrder) =>
  status === 'draft' ||
  status === 'sent' ||
  (status === 'partial' && items.every((line) => !line.received_quantity));

/** What was ordered for customers and has not arrived goes back into the queue. */
export async function cancelPurchaseOrder(id: string) {
  const order = await move(id, ['draft', 'sent', 'partial'], 'cancelled');
  // The queue also knows the lines of a cancelled order by themselves.
  await releaseSoldLines(order.company_id, id).catch((error) =>
    console.error('Failed to update sales_order_items:', error),
  );
  return order;
}

export const confirmPurchaseOrder = (id: string) => updatePurchaseOrder(id, { status: 'confirmed' });
export const closePurchaseOrder = (id: string) => updatePurchaseOrder(id, { status: 'closed' });
export const receivePurchaseOrder = (id: string) =>
  updatePurchaseOrder(id, { status: 'received', received_date: tenantToday() });

const GIVEN = [
  'supplier_id',
  'warehouse_id',
  'expected_date',
  'notes',
  'internal_notes',
  'shipping_address',
  'billing_address',
] as const;

export async function createPurchaseOrder(input: Partial<PurchaseOrderRecord> & { supplier_id: string }) {
  const row = {
    ...given(input, GIVEN),
    ...ownRow(input.id ?? newId()),
    order_date: input.order_date || tenantToday(),
    payment_terms_days: input.payment_terms_days || 30,
    currency: input.currency || getTenantCurrency(),
    status: 'draft',
    payment_status: 'unpaid',
    created_by: getCurrentUserId(),
  };
  const number = input.po_number || (await generatePONumber());
  const draw = input.po_number ? undefined : generatePONumber;
  await insertNumbered<PurchaseOrderRecord>(
    'purchase_orders',
    row,
    { subject: ['supplier_id'] },
    number,
    draw,
  );
  return readWithSupplier(row.id);
}

export async function deletePurchaseOrder(id: string): Promise<void> {
  await orders().delete().match(ownRow(id)).throwOnError();
}
