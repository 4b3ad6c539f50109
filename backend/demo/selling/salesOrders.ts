/*
 * Turns a list of demo sales into rows for orders and for their lines. The sales are sorted by
 * age, and each one's place in that order gives its number, from which its ids and its order
 * number are built. The age also decides which statuses can be drawn, and the status in turn
 * shapes the due date and how much of each line counts as delivered. Line amounts are rounded
 * first and the order's totals are added up from them, so an order and its lines agree to the
 * cent. Nothing is written to a database here; the caller gets both lists back.
 */
import type { QuoteLine } from '@/quotes/quoteRecords';
import { lineDiscount, lineGross } from '@/quotes/rules/lineArithmetic';
import { roundToCents } from '@/ui/amounts/money';
import type { Chance } from '../chance';
import { day, moment } from '../days';
import { demoId } from '../ids';

/** What was sold to whom, with or without a quote before it. */
export interface Sale {
  /**
   * Without a quote the order gets a null quote_id and null notes, and ships to the customer's
   * address.
   */
  quote?: { id: string; notes: string | null; delivery_address: string | null };
  /** In days, with the part of the day. */
  age: number;
  customer: { id: string; formatted_address: string; latitude: number; longitude: number };
  seller: string;
  lines: QuoteLine[];
}

/** The moment so many days ago, while the showroom was open; older ones always come first. */
export function openingHours(age: number): string {
  // The whole part picks the calendar day, the fraction the time on it. Ages below 1 count back
  // from now instead, at three hours for a full unit, so 0.5 is an hour and a half ago and never
  // lies in the future.
  const daysAgo = Math.floor(age);
  if (!daysAgo) return new Date(Date.now() - age * 3 * 3_600_000).toISOString();
  // Minutes since midnight, falling from 1200 (20:00) towards 600 (10:00) as the fraction grows,
  // so that a greater age is an earlier time on the same day. Age 2.25 gives 600 + 0.75 * 600 =
  // 1050, which is 17:30 two days ago.
  const minutes = 600 + Math.floor((daysAgo + 1 - age) * 600);
  return moment(
    daysAgo,
    [minutes / 60, minutes % 60].map((part) => String(Math.floor(part)).padStart(2, '0')).join(':'),
  );
}

/** The sales as orders, oldest first, with their lines. */
export function salesOrders(company_id: string, ids: string, sales: Sale[], office: string, draw: Chance) {
  // Sorts a copy, so the caller's array keeps its order. The greatest age comes first and becomes
  // number 1. The sort also fixes the order in which the sales take their draws.
  const byDate = [...sales].sort((one, other) => other.age - one.age);
  const made = byDate.map((sale, index) => orderOf(company_id, ids, sale, index + 1, office, draw));
  return { orders: made.map(({ order }) => order), items: made.flatMap(({ items }) => items) };
}

/**
 * Builds one order with its lines. The draws are taken in a fixed order: the status, then the days
 * until delivery unless it is a draft, then who created it. Moving one of them changes which draw
 * the others receive.
 */
function orderOf(company_id: string, ids: string, sale: Sale, number: number, office: string, draw: Chance) {
  const { quote, age, customer, seller } = sale;
  const daysAgo = Math.floor(age);
  const status = statusAfter(daysAgo, draw);
  // Made from the prefix and the number alone, so two calls need different prefixes for their
  // orders to get different ids.
  const id = demoId(`${ids}order:${number}`);
  const created = openingHours(age);
  // Pickup needs a quote that has no delivery address. A sale without a quote is falsy here too
  // and is delivered.
  const isPickup = quote && !quote.delivery_address;
  // Counted in days ago, like the age, so a negative number is a date ahead. An order of 12 days
  // ago that draws 21 gets -9, nine days from now; with 5 it gets 7, a week ago. For goods that
  // stand ready, Math.max below turns -9 into 0, today, and leaves 7 alone.
  const due = status === 'draft' ? null : daysAgo - draw.pick([5, 10, 14, 21, 35]);
  // What stands ready is wished for by today, so that the drivers have something to do.
  const isReady = ['ready', 'partial_delivery'].includes(status);
  const items = sale.lines.map((line, index) => {
    const taxable_amount = roundToCents(lineGross(line) - lineDiscount(line));
    const tax_amount = roundToCents(line.tax_amount ?? 0);
    return {
      id: demoId(`${ids}order:${number}:line:${index + 1}`),
      company_id,
      order_id: id,
      product_id: line.product_id ?? null,
      custom_product_id: line.custom_product_id ?? null,
      name: line.name,
      sku: line.sku,
      quantity: line.quantity,
      unit_price: line.unit_price,
      cost_price: line.cost_price,
      discount_percentage: line.discount_percentage,
      discount_amount: roundToCents(lineDiscount(line)),
      tax_percentage: line.tax_percentage,
      tax_amount,
      taxable_amount,
      final_price: roundToCents(taxable_amount + tax_amount),
      supplier_id: line.supplier_id,
      supplier_name: line.supplier_name,
      ...deliveryOf(status, line, index),
      created_at: created,
    };
  });
  // Adds an amount over the finished items and rounds once more, because adding cents as floating
  // point numbers can leave a tiny remainder.
  const sum = (amount: (item: (typeof items)[number]) => number) =>
    roundToCents(items.reduce((total, item) => total + amount(item), 0));
  // The price before discounts. The order's discount is what remains after taking the taxable
  // amount from it, so the three figures fit together.
  const original_price = sum((item) => item.quantity * item.unit_price);
  const taxable_amount = sum((item) => item.taxable_amount);
  const tax_amount = sum((item) => item.tax_amount);
  const grand_total = roundToCents(taxable_amount + tax_amount);
  const order = {
    id,
    company_id,
    order_number: `SO-${day(daysAgo).slice(0, 4)}-${String(number).padStart(5, '0')}`,
    order_date: day(daysAgo),
    quote_id: quote?.id ?? null,
    customer_id: customer.id,
    status,
    original_price,
    discount_amount: roundToCents(original_price - taxable_amount),
    taxable_amount,
    tax_amount,
    grand_total,
    final_price: grand_total,
    expected_delivery_date: due === null ? null : day(isReady ? Math.max(due, 0) : due),
    shipping_address: isPickup ? 'Customer pickup' : customer.formatted_address,
    delivery_lat: isPickup ? null : customer.latitude,
    delivery_lng: isPickup ? null : customer.longitude,
    notes: quote?.notes ?? null,
    created_by: draw.happens(0.3) ? office : seller,
    sales_representative_id: seller,
    created_at: created,
    updated_at: created,
  };
  return { order, items };
}

/**
 * The ages are tested from old to new, so each branch only sees what the one before let through:
 * over 60 days, 21 to 60, 6 to 20, and 0 to 5. Repeated entries give a status more weight; drafts
 * occur only in the last group.
 */
function statusAfter(daysAgo: number, draw: Chance) {
  if (daysAgo > 60) return draw.pick([...Array(8).fill('completed'), 'delivered', 'cancelled']);
  if (daysAgo > 20) {
    return draw.pick([
      'completed',
      'completed',
      'delivered',
      'delivered',
      'partial_delivery',
      'ready',
      'on_hold',
    ]);
  }
  if (daysAgo > 5)
    return draw.pick(['confirmed', 'processing', 'processing', 'ready', 'partial_delivery', 'delivered']);
  return draw.pick(['draft', 'confirmed', 'confirmed', 'processing']);
}

/**
 * Derives a line's delivery fields from the status of its order. In a partly delivered order only
 * the first line has moved, by half its quantity rounded up: 5 gives 3 and 'partial', while 1
 * gives 1 and so 'delivered'.
 */
function deliveryOf(orderStatus: string, { quantity, custom_product_id }: QuoteLine, index: number) {
  const all = ['completed', 'delivered'].includes(orderStatus);
  const some = orderStatus === 'partial_delivery' && index === 0;
  const delivered = all ? quantity : some ? Math.ceil(quantity / 2) : 0;
  // Only custom products count as bought in for the order, and only once the whole quantity has
  // been delivered.
  const bought = delivered === quantity && !!custom_product_id;
  return {
    quantity_delivered: delivered,
    delivery_status:
      orderStatus === 'cancelled'
        ? 'cancelled'
        : delivered === quantity
          ? 'delivered'
          : delivered
            ? 'partial'
            : 'pending',
    purchase_order_created: bought,
    goods_received: bought,
    received_qty: bought ? quantity : 0,
  };
}
