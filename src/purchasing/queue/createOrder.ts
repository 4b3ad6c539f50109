/*
 * Turns chosen queue items into one draft purchase order with a line for each item, and links the
 * sold lines to it. Terms, totals and lines are worked out first, from the items and options
 * passed in. The callback given to `commitRecord` then reads the items afresh, to refuse those
 * that were ordered or cancelled meanwhile, and returns the writes as one list. Ids of lines are
 * derived from the order's id, so a further try with the same id names the same rows.
 */
import { emptyAsNull } from '@/app/backend/columns';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { insert } from '@/app/backend/commit/writes';
import { derivedId, newId } from '@/app/backend/ids';
import { requireCompany } from '@/app/backend/ownCompany';
import { tenantToday } from '@/app/company/tenantClock';
import { getTenantCurrency } from '@/app/company/tenantCurrency';
import { insertNumbered, nextQueueOrderNumber } from '../numbers';
import type { PurchaseOrderRecord } from '../records';
import { getManufacturingQueue } from './queue';
import { type ManufacturingQueueItem as Item, type OrderCosts, orderTotals } from './queueItems';
import { checkSoldLine, linkSoldLine } from './soldLines';

/**
 * Feeds both the type of the options and the row that `termsOf` builds, so a column added here is
 * accepted and written at once.
 */
const OPTIONAL = [
  'warehouse_id',
  'operating_company_id',
  'expected_date',
  'notes',
  'internal_notes',
  'shipping_address',
  'billing_address',
] as const;
/**
 * May be left out by the caller, since `termsOf` fills them in.
 */
type Defaulted = 'order_date' | 'currency' | 'exchange_rate' | 'payment_terms_days';

/**
 * One supplier for the whole order. It comes from the options, not from the suppliers of the
 * items.
 */
export type ManufacturingPOOptions = OrderCosts &
  Partial<Pick<PurchaseOrderRecord, (typeof OPTIONAL)[number] | Defaulted>> & { supplier_id: string };

/** Makes one draft order of the items and takes them out of the queue. A form keeps one `id` for all its tries. */
export async function createPOFromManufacturingItems(
  items: readonly Item[],
  options: ManufacturingPOOptions,
  id = newId(),
) {
  const companyId = requireCompany();
  const terms = termsOf(items, options);
  // Compared as text, which gives the right order for dates written year first. Delivery on the
  // order date itself passes.
  if (options.expected_date && options.expected_date < terms.order_date) {
    throw new Error('The expected delivery cannot be before the order date.');
  }
  const lines = items.map((item) => lineOf(id, item, options));
  const { row: po } = await commitRecord<PurchaseOrderRecord>(
    { table: 'purchase_orders', entered: { id, ...terms }, subject: ['supplier_id'] },
    async () => {
      // If either read fails, no list of writes comes about and nothing is ordered. In the list
      // the checks of the sold lines stand first, and the links last, after the inserts of the
      // lines they name.
      const [wanted, number] = await Promise.all([readWanted(items), nextQueueOrderNumber(companyId)]);
      const order = { id, company_id: companyId, ...terms, amount_paid: 0 };
      return [
        ...wanted.map(checkSoldLine),
        ...insertNumbered('purchase_orders', number, { ...order, status: 'draft', payment_status: 'unpaid' }),
        ...lines.map((line) => insert('purchase_order_items', line)),
        ...wanted.map((item) => linkSoldLine(item, id, lineId(id, item))),
      ];
    },
  );
  return { po, items: lines };
}

/** Reads the items again, since the form may be old: a colleague may have ordered them, or the customer cancelled. */
async function readWanted(items: readonly Item[]): Promise<Item[]> {
  const queue = new Map(
    (await getManufacturingQueue(items.map(({ id }) => id))).map((item) => [item.id, item]),
  );
  const namesOf = (some: readonly Item[]) =>
    some.map((item) => `${item.product_name} (${item.sales_order_number})`).join(', ');
  // An item missing from the fresh read gives undefined here and is left for the next check, so
  // the two messages never name the same item.
  const ordered = items.filter(({ id }) => queue.get(id)?.has_po);
  if (ordered.length)
    throw new Error(
      `Nothing was ordered. Go back and choose again without these, since they are on a purchase order already: ${namesOf(ordered)}`,
    );
  // The fresh read leaves out cancelled lines and lines of cancelled sales, so absence is the
  // sign.
  const cancelled = items.filter(({ id }) => !queue.has(id));
  if (cancelled.length)
    throw new Error(
      `Nothing was ordered. Go back and choose again without these, since they are no longer on a sales order: ${namesOf(cancelled)}`,
    );
  return [...queue.values()];
}

/**
 * `||` replaces an empty text or a 0, so an exchange rate of 0 becomes 1. Payment terms use `??`,
 * because 0 days is a real answer and only a missing value becomes 30.
 */
const termsOf = (items: readonly Item[], options: ManufacturingPOOptions) => ({
  ...emptyAsNull(options, OPTIONAL),
  ...orderTotals(items, options),
  supplier_id: options.supplier_id,
  order_date: options.order_date || tenantToday(),
  currency: options.currency || getTenantCurrency(),
  exchange_rate: options.exchange_rate || 1,
  payment_terms_days: options.payment_terms_days ?? 30,
});

/**
 * The same order and item give the same id each time, so the inserted line and the link from the
 * sold line agree without passing the id around.
 */
const lineId = (orderId: string, item: Item) => derivedId(orderId, `line ${item.id}`);

/**
 * Orders what remains, not the quantity sold, at the item's cost price, as `orderTotals` does. An
 * item without a tax rate gets 0 in both. The description joins name and details, as in 'Bed: 3.20
 * m x 1.10 m, Rounded corners'.
 */
const lineOf = (orderId: string, item: Item, { itemTaxRates }: OrderCosts) => ({
  id: lineId(orderId, item),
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
