/*
 * Works out what each sold line earns and whether it can be delivered, then adds the lines up for
 * the bill, all from values passed in. buildItemInsight gets the best known unit cost from costOf
 * and the delivery state from availabilityOf, and derives the margins itself. summarizeBillMargin
 * takes those finished insights, so they have to be built first. A cost that nobody knows stays
 * null through both steps, which keeps it apart from a real amount.
 */
import { numberOrZero } from '@/app/backend/looseValues';
import { sumBy } from '@/ui/amounts/sums';

/** A price or quantity of 0 means that nobody has filled it in. */
function positiveAmount(value: unknown): number | null {
  // A negative amount counts as not filled in too, so callers get a number above 0 or null and can
  // fall back with ??.
  const amount = numberOrZero(value);
  return amount > 0 ? amount : null;
}

/** A line of the order behind an invoice. */
export interface SoldLine {
  id: string;
  name: string | null;
  sku: string | null;
  quantity: number;
  unit_price: number;
  discount_amount: number | null;
  tax_amount: number | null;
  taxable_amount: number | null;
  /**
   * For the whole line and with tax, unlike unit_price and cost_price, which are for one piece.
   */
  final_price: number;
  cost_price: number | null;
  /** "custom" for a made-to-order line. */
  item_type: string | null;
  product_id: string | null;
  custom_product_id: string | null;
  goods_received: boolean | null;
  received_qty: number | null;
  purchase_order_created: boolean | null;
  purchase_order_item_id: string | null;
  fulfillment_status: string | null;
  delivery_status: string | null;
  quantity_delivered: number | null;
}

/** Product id → quantity available. */
export type StockByProduct = Record<string, number>;
/** Purchase-order item id → what was ordered and billed for one piece. */
export type PurchaseCosts = Record<
  string,
  { unit_price: number | null; actual_unit_price: number | null } | undefined
>;

export type Availability =
  'delivered' | 'received' | 'not_received' | 'not_procured' | 'in_stock' | 'insufficient_stock' | 'unknown';

export interface ItemInsight {
  id: string;
  name: string;
  sku: string | null;
  isCustom: boolean;
  quantity: number;
  unit_price: number;
  final_price: number;
  /** Without tax. */
  revenue: number;
  /**
   * For the whole quantity; null when no price is known.
   */
  cost: number | null;
  /** Where the cost comes from: the supplier's bill, the purchase order, or the catalogue. */
  costStage: 'billed' | 'po' | 'estimate';
  margin: number | null;
  /**
   * In percent of the revenue; null when the cost is unknown or the revenue isn't above 0.
   */
  marginPct: number | null;
  /**
   * Rests on cost_price even when a purchase cost is known, so the two margins can be compared.
   */
  estimatedCost: number | null;
  estimatedMargin: number | null;
  availability: Availability;
  /** The stock that the availability rests on. */
  availableStock: number | null;
  needsAttention: boolean;
}

/**
 * "unknown" isn't in the list, so a product without a stock figure raises no warning.
 */
const NEEDS_ATTENTION: readonly Availability[] = ['insufficient_stock', 'not_received', 'not_procured'];

/**
 * 600 of 1500 gives 40. The test on whole avoids a division by 0 and a misleading sign when the
 * revenue is negative.
 */
const share = (part: number | null, whole: number) =>
  part !== null && whole > 0 ? (part / whole) * 100 : null;
const less = (revenue: number, cost: number | null) => (cost === null ? null : revenue - cost);

/** What a sold line earns, and whether it can be delivered. */
export function buildItemInsight(
  line: SoldLine,
  stockByProduct: StockByProduct,
  poCostByPoItem: PurchaseCosts = {},
): ItemInsight {
  const quantity = numberOrZero(line.quantity);
  const finalPrice = numberOrZero(line.final_price);
  // A filled-in taxable amount wins; otherwise the tax is taken off the final price, as in 525 -
  // 25 = 500.
  const revenue = positiveAmount(line.taxable_amount) ?? finalPrice - numberOrZero(line.tax_amount);
  const { unitCost, costStage } = costOf(line, poCostByPoItem);
  // Null has to be caught here, since null * quantity is 0 in JavaScript and the line would look
  // free.
  const times = (unit: number | null) => (unit === null ? null : unit * quantity);
  const cost = times(unitCost);
  const estimatedCost = times(positiveAmount(line.cost_price));
  const margin = less(revenue, cost);
  // Only the states that were decided by stock bring a figure along; for the others it becomes
  // null.
  const { availability, availableStock = null } = availabilityOf(line, quantity, stockByProduct);
  return {
    id: line.id,
    name: line.name || 'Unnamed item',
    sku: line.sku,
    isCustom: isCustom(line),
    quantity,
    unit_price: numberOrZero(line.unit_price),
    final_price: finalPrice,
    revenue,
    cost,
    costStage,
    margin,
    marginPct: share(margin, revenue),
    estimatedCost,
    estimatedMargin: less(revenue, estimatedCost),
    availability,
    availableStock,
    needsAttention: NEEDS_ATTENTION.includes(availability),
  };
}

/**
 * A line with both ids counts as a stock product unless its item_type says "custom".
 */
const isCustom = (line: SoldLine) =>
  line.item_type === 'custom' || (!line.product_id && !!line.custom_product_id);

/**
 * Takes the first price above 0, from the firmest source to the weakest: billed, ordered,
 * catalogue. A bill of 70 beats an order price of 60, and an order price of 0 is passed over.
 */
function costOf(
  line: SoldLine,
  costs: PurchaseCosts,
): { unitCost: number | null; costStage: ItemInsight['costStage'] } {
  const bought = line.purchase_order_item_id ? costs[line.purchase_order_item_id] : undefined;
  const billed = positiveAmount(bought?.actual_unit_price);
  if (billed) return { unitCost: billed, costStage: 'billed' };
  const ordered = positiveAmount(bought?.unit_price);
  if (ordered) return { unitCost: ordered, costStage: 'po' };
  // The stage is "estimate" even when this price is missing as well, so check the cost for null
  // before relying on the stage.
  return { unitCost: positiveAmount(line.cost_price), costStage: 'estimate' };
}

/**
 * The order of the tests decides: delivery outranks everything, then come goods made or bought for
 * this order, and stock is consulted last.
 */
function availabilityOf(
  line: SoldLine,
  quantity: number,
  stock: StockByProduct,
): { availability: Availability; availableStock?: number } {
  const delivered = numberOrZero(line.quantity_delivered);
  // Without the test on quantity, a line of quantity 0 would count as delivered, because 0 >= 0.
  if (line.delivery_status === 'delivered' || (quantity > 0 && delivered >= quantity)) {
    return { availability: 'delivered' };
  }
  // General stock says nothing about these lines, so it isn't looked up. Received goods count even
  // if no purchase order is marked.
  if (isCustom(line) || line.purchase_order_created) {
    if (line.goods_received) return { availability: 'received' };
    return { availability: line.purchase_order_created ? 'not_received' : 'not_procured' };
  }
  const availableStock = line.product_id ? stock[line.product_id] : undefined;
  // A product missing from the map is unknown, whereas a stock of 0 is a known figure and goes on
  // to the comparison.
  if (availableStock === undefined) return { availability: 'unknown' };
  // Only the pieces still to go must be there: 10 sold and 7 delivered need 3. The floor of 0
  // matters when a line of quantity 0 has deliveries.
  const isEnough = availableStock >= Math.max(0, quantity - delivered);
  return { availability: isEnough ? 'in_stock' : 'insufficient_stock', availableStock };
}

interface BillMarginSummary {
  revenue: number;
  cost: number;
  margin: number;
  marginPct: number | null;
  estimateMargin: number | null;
  estimateMarginPct: number | null;
  itemsWithCost: number;
  itemsMissingCost: number;
  /**
   * Counts lines costed from a purchase order as well as those from a supplier's bill.
   */
  itemsWithActualCost: number;
  flaggedItems: number;
}

/** What the bill earns. Lines without a cost are left out of the margin, not taken as free. */
export function summarizeBillMargin(items: ItemInsight[]): BillMarginSummary {
  // A line with a catalogue cost always has a cost, so the estimated lines are among the costed
  // ones. The reverse needn't hold: a purchase cost can exist without a cost_price.
  const costed = items.filter(({ cost }) => cost !== null);
  const estimated = items.filter(({ estimatedCost }) => estimatedCost !== null);
  const margin = sumBy(costed, (item) => item.margin);
  // Null says that there is no estimate at all; the sum of an empty list would pass for an
  // estimated margin of 0.
  const estimateMargin = estimated.length ? sumBy(estimated, (item) => item.estimatedMargin) : null;
  // Each percentage is taken of the revenue of the same lines as its margin. With 2000 in all and
  // 1500 on costed lines, a margin of 600 is 40%, not 30%.
  const revenueOf = (some: ItemInsight[]) => sumBy(some, ({ revenue }) => revenue);
  return {
    revenue: revenueOf(items),
    cost: sumBy(costed, ({ cost }) => cost),
    margin,
    marginPct: share(margin, revenueOf(costed)),
    estimateMargin,
    estimateMarginPct: share(estimateMargin, revenueOf(estimated)),
    itemsWithCost: costed.length,
    itemsMissingCost: items.length - costed.length,
    itemsWithActualCost: items.filter(({ costStage }) => costStage !== 'estimate').length,
    flaggedItems: items.filter(({ needsAttention }) => needsAttention).length,
  };
}
