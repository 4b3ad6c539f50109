import { emptyAsNull } from '@/app/backend/columns';
import { derivedId, newId } from '@/app/backend/ids';
import { requireCompany } from '@/app/backend/ownCompany';
import { insertAllOnce } from '@/app/backend/writing/insertOnce';
import { tenantToday } from '@/app/company/tenantClock';
import { getTenantCurrency } from '@/app/company/tenantCurrency';
import { insertNumbered, nextQueueOrderNumber } from '../numbers';
import { deletePurchaseOrder, updatePurchaseOrder } from '../orders/orders';
import type { PurchaseOrderRecord } from '../records';
import { getManufacturingQueue } from './queue';
import { type ManufacturingQueueItem as Item, type OrderCosts, orderTotals } from './queueItems';
import { findBoughtLines, linkSoldLine } from './soldLines';

const OPTIONAL = [
  'warehouse_id',
  'operating_company_id',
  'expected_date',
  'notes',
  'internal_notes',
  'shipping_address',
  'billing_address',
] as const;
type Defaulted = 'order_date' | 'currency' | 'exchange_rate' | 'payment_terms_days';

export type ManufacturingPOOptions = OrderCosts &
  Partial<Pick<PurchaseOrderRecord, (typeof OPTIONAL)[number] | Defaulted>> & { supplier_id: string };

export const namesOf = (items: readonly Item[]) =>
  items.map((item) => `${item.product_name} (${item.sales_order_number})`).join(', ');

/**
 * Makes one draft order of the items and takes them out of the queue. `unlinked` are those that are ordered but still stand
 * there. A form keeps one `id` for all its tries: an order that has landed unseen is completed, with what the form holds now.
 */
export async function createPOFromManufacturingItems(
  items: readonly Item[],
  options: ManufacturingPOOptions,
  id = newId(),
) {
  const companyId = requireCompany();
  const terms = termsOf(items, options);
  if (options.expected_date && options.expected_date < terms.order_date) {
    throw new Error('The expected delivery cannot be before the order date.');
  }
  await refuseUnwanted(companyId, items, id);

  const draw = () => nextQueueOrderNumber(companyId);
  const row = {
    ...terms,
    id,
    company_id: companyId,
    status: 'draft',
    payment_status: 'unpaid',
    amount_paid: 0,
  };
  let po = await insertNumbered<PurchaseOrderRecord>('purchase_orders', row, await draw(), draw);
  const lines = items.map((item) => lineOf(id, item, options));
  try {
    const isEdited = Object.entries(terms).some(([column, value]) => po[column as keyof typeof po] !== value);
    if (isEdited) po = await updatePurchaseOrder(id, terms);
    await insertAllOnce('purchase_order_items', lines, { resend: true });
  } catch (error) {
    await deletePurchaseOrder(id).catch((failure) =>
      console.error('Failed to delete the empty order:', failure),
    );
    throw error;
  }

  const unlinked = new Set<string>();
  for (const line of lines)
    if (!(await linkSoldLine(companyId, line))) unlinked.add(line.sales_order_item_id);
  return { po, items: lines, unlinked: items.filter((item) => unlinked.has(item.id)) };
}

/** The queue on this phone may be old: a colleague has ordered, or the customer has cancelled. */
async function refuseUnwanted(companyId: string, items: readonly Item[], orderId: string) {
  const [queue, bought] = await Promise.all([
    getManufacturingQueue(),
    findBoughtLines(
      companyId,
      items.map((item) => item.id),
    ),
  ]);
  const hasOrder = new Map(queue.map((item) => [item.id, item.has_po]));
  const elsewhere = bought.filter((line) => line.purchase_order_id !== orderId);
  for (const line of elsewhere) {
    // Its link was never written, and it would stand in the queue for ever.
    if (!hasOrder.get(line.sales_order_item_id ?? '')) await linkSoldLine(companyId, line);
  }
  const ordered = items.filter(
    ({ id }) => hasOrder.get(id) || elsewhere.some((line) => line.sales_order_item_id === id),
  );
  if (ordered.length) throw new Error(`Already on a purchase order: ${namesOf(ordered)}`);
  const cancelled = items.filter(({ id }) => !hasOrder.has(id));
  if (cancelled.length) throw new Error(`No longer on a sales order: ${namesOf(cancelled)}`);
}

const termsOf = (items: readonly Item[], options: ManufacturingPOOptions) => ({
  ...emptyAsNull(options, OPTIONAL),
  ...orderTotals(items, options),
  supplier_id: options.supplier_id,
  order_date: options.order_date || tenantToday(),
  currency: options.currency || getTenantCurrency(),
  exchange_rate: options.exchange_rate || 1,
  payment_terms_days: options.payment_terms_days ?? 30,
});

const lineOf = (orderId: string, item: Item, { itemTaxRates }: OrderCosts) => ({
  id: derivedId(orderId, `line ${item.id}`),
  purchase_order_id: orderId,
  product_id: item.product_id,
  custom_product_id: item.custom_product_id,
  sales_order_item_id: item.id,
  description: item.description ? `${item.product_name}: ${item.description}` : item.product_name,
  sku: null,
  quantity: item.quantity_remaining,
  unit: 'pcs',
  unit_price: item.cost_price,
  discount_percent: 0,
  tax_percent: itemTaxRates?.[item.id] ?? 0,
  received_quantity: 0,
  status: 'pending',
  notes: item.notes,
});
