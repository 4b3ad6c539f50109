import { emptyAsNull } from '@/app/backend/columns';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { beforeWriting, causeOf, fallBackOn, isDuplicate, isPassing } from '@/app/backend/failures';
import { derivedId, newId } from '@/app/backend/ids';
import { requireCompany } from '@/app/backend/ownCompany';
import { insertAllOnce } from '@/app/backend/writing/insertOnce';
import type { Entered } from '@/app/backend/writing/insertRenumbering';
import { tenantToday } from '@/app/company/tenantClock';
import { getTenantCurrency } from '@/app/company/tenantCurrency';
import { insertNumbered, nextQueueOrderNumber } from '../numbers';
import type { PurchaseOrderRecord } from '../records';
import { beginOrder, isGivenUp, keepOrWithdraw, settleEarlierTries } from './owedOrder';
import { getManufacturingQueue } from './queue';
import { type ManufacturingQueueItem as Item, type OrderCosts, orderTotals } from './queueItems';
import { type BoughtLine, findBoughtLines, linkSoldLine } from './soldLines';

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
 * Makes one draft order of the items and takes them out of the queue. `unlinked` are those that are ordered but still stand there
 * for a while. A form keeps one `id` for all its tries. An order is several writes: one that gets no lines is withdrawn, at once
 * or when the network is back.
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
  const draw = () => nextQueueOrderNumber(companyId);
  const prepare = async () => {
    await settleEarlierTries(id);
    await refuseUnwanted(companyId, items, id);
    return draw();
  };
  const number = await prepare().catch(beforeWriting);

  const { work, end } = await beginOrder(companyId, id);
  const row = {
    ...terms,
    id,
    company_id: companyId,
    status: 'draft',
    payment_status: 'unpaid',
    amount_paid: 0,
  };
  const entered: Entered<PurchaseOrderRecord> = { subject: ['supplier_id'], changeId: work.changeId };
  const lines = items.map((item) => lineOf(id, item, options));
  let po: PurchaseOrderRecord;
  try {
    po = await insertNumbered('purchase_orders', row, entered, number, draw);
    if (isGivenUp(po))
      throw new AlreadyRecorded(`${po.po_number} was made by an earlier try, and is ${po.status} by now.`);
    // They land together. Those of an earlier try may have been worked on since.
    await insertAllOnce('purchase_order_items', lines, { resend: true }).catch(
      fallBackOn(isDuplicate, () => []),
    );
  } catch (error) {
    const whole = await keepOrWithdraw(work).catch(() => undefined);
    if (!whole || causeOf(error, AlreadyRecorded)) {
      await end(whole !== undefined);
      if (whole === null) beforeWriting(error);
      throw error;
    }
    po = whole;
  }

  const unlinked: Item[] = [];
  let isOwed = false;
  for (const [index, line] of lines.entries()) {
    await linkSoldLine(companyId, line).catch((error) => {
      console.error('Failed to update sales_order_items:', error);
      unlinked.push(items[index] as Item);
      isOwed ||= isPassing(error);
    });
  }
  await end(!isOwed);
  return { po, items: lines, unlinked };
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
  const isOwn = (line: BoughtLine) => line.purchase_order_id === orderId;
  const elsewhere = bought.filter((line) => !isOwn(line));
  const own = new Set(bought.filter(isOwn).map((line) => line.sales_order_item_id));
  for (const line of elsewhere) {
    // Its link was never written, and it would stand in the queue for ever.
    if (!hasOrder.get(line.sales_order_item_id ?? ''))
      await linkSoldLine(companyId, line).catch(console.error);
  }
  const ordered = items.filter(
    ({ id }) =>
      (hasOrder.get(id) && !own.has(id)) || elsewhere.some((line) => line.sales_order_item_id === id),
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
