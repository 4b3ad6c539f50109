/*
 * Makes the quotes of both companies and the sales orders that come from them or were taken
 * directly. For each market everything is first drawn in memory with one shared draw and then
 * inserted, with referenced rows ahead of those that name them. The converted quotes hand their
 * lines, customer and seller on to salesOrders, so quote and order agree. The quote lines are
 * stored inside the quote and copied to quote_items by SQL afterwards. Customers must already be
 * in the database.
 */
import type { QuoteLine } from '@/quotes/quoteRecords';
import { deriveQuoteHeaderTotals } from '@/quotes/rules/lineArithmetic';
import type { Database } from '../../server/postgres/database';
import { type Chance, chance } from '../chance';
import type { CompanyName } from '../company/companies';
import { day, moment } from '../days';
import { demoId } from '../ids';
import { lineMaker, SPECIAL_DISCOUNT } from './quoteLines';
import { openingHours, type Sale, salesOrders } from './salesOrders';

interface Market {
  company: CompanyName;
  /** What the ids of its quotes and orders begin with. */
  ids: string;
  /**
   * Also the divisor that spreads the quotes over the past year.
   */
  quotes: number;
  /** Orders that the office took without a quote. */
  directOrders: number;
  /**
   * Repeated logins are drawn more often: priya sells about two thirds at meridian.
   */
  salespeople: string[];
  office: string;
}

const MARKETS: Market[] = [
  {
    company: 'oasis',
    ids: '',
    quotes: 150,
    directOrders: 42,
    salespeople: ['sara', 'omar', 'sara', 'omar', 'khalid'],
    office: 'khalid',
  },
  {
    company: 'meridian',
    ids: 'meridian:',
    quotes: 30,
    directOrders: 18,
    salespeople: ['priya', 'priya', 'arjun'],
    office: 'arjun',
  },
];

const NOTES = [
  'Price includes assembly.',
  'Customer will confirm the fabric by phone.',
  'Deliver after the painters have left.',
  'Old sofa to be taken away.',
  'Service lift to be booked a day ahead.',
];

const CANCELLED = [
  'Customer moved abroad',
  'Quoted twice by mistake',
  'Wants another collection',
  'Budget was cut',
];

/**
 * Names just the columns that are read here; the query returns all of them.
 */
interface Customer {
  id: string;
  name: string;
  phone: string;
  formatted_address: string;
  latitude: number;
  longitude: number;
}

export async function seedQuotes(db: Database) {
  for (const market of MARKETS) {
    const company_id = demoId(`company:${market.company}`);
    // Sorted because Postgres promises no order of its own, and the draw picks by position in this
    // list.
    const customers = await db.query<Customer>(
      'select * from customers where company_id = $1 and not is_deleted order by code',
      [company_id],
    );
    const draw = chance(`quotes of ${market.company}`);
    const maker = lineMaker(market.company, draw);
    // Runs from the oldest quote to the newest, so the quote numbers rise with the dates.
    const quotes = Array.from({ length: market.quotes }, (_, index) =>
      quoteOf(market, index, draw, draw.pick(customers), maker.lines),
    );
    const direct = Array.from({ length: market.directOrders }, (): Sale => {
      const seller = demoId(`user:${draw.pick(market.salespeople)}`);
      // Squaring pulls the ages towards today: a draw of 500 gives 350 × 0.25 = 87.5 days, and
      // 1000 the full 350.
      const age = 350 * (draw.whole(50, 1000) / 1000) ** 2;
      const customer = draw.pick(customers);
      // Direct orders get no discount, as there is no quote on which one could be approved.
      return { age, customer, seller, lines: maker.lines(seller, 0, openingHours(age)) };
    });
    // Keeps the converted quotes. The order's age is 95 to 100 percent of the quote's, so a quote
    // of 100 days ago is ordered 95 to 100 days ago and never before it was made.
    const converted = quotes.flatMap(({ row, age, customer, seller }): Sale[] =>
      row.status === 'converted'
        ? [
            {
              quote: row,
              age: (age * draw.whole(95, 100)) / 100,
              customer,
              seller,
              lines: row.items,
            },
          ]
        : [],
    );
    const office = demoId(`user:${market.office}`);
    const { orders, items } = salesOrders(company_id, market.ids, [...converted, ...direct], office, draw);

    // The lines of quotes and orders name these products by id. The list is complete here, as both
    // kinds of lines have been drawn.
    await db.insert('custom_products', maker.customProducts);
    await db.insert(
      'quotes',
      quotes.map(({ row }) => row),
    );
    // Reads the lines out of the quotes in the database, so it has to follow their insert.
    await copyLines(db, company_id);
    await db.insert('sales_orders', orders);
    await db.insert('sales_order_items', items);
    // Made-to-order lines have no product id, match nothing and stay as they are.
    await db.query(
      `update sales_order_items line set image_url = product.image_url
       from products product where product.id = line.product_id and line.company_id = $1`,
      [company_id],
    );
    // The quotes are numbered from 1, so their count is the last number used and the next quote
    // can go on from there.
    await db.insert('number_sequences', [
      { company_id, sequence_type: 'quote', prefix: 'QT-', current_number: quotes.length },
      { company_id, sequence_type: 'sales_order', prefix: 'SO-', current_number: orders.length },
    ]);
  }
}

/**
 * The age falls with the square of what is left: of 150 quotes the first is about 350 days old,
 * the one at index 74 is 355 × 0.25 = 88.75, and the last is 0.
 */
function quoteOf(
  { company, ids, quotes, salespeople }: Market,
  index: number,
  draw: Chance,
  customer: Customer,
  linesFor: (seller: string, percentOff: number, createdAt: string) => QuoteLine[],
) {
  // The showroom gets busier: half of the quotes are of the last three months.
  const age = 355 * (1 - (index + 1) / quotes) ** 2;
  // Status and dates need whole days; the exact age is kept for the opening hours and for the
  // order.
  const daysAgo = Math.floor(age);
  const created = openingHours(age);
  const seller = demoId(`user:${draw.pick(salespeople)}`);
  const status = statusAfter(daysAgo, draw);
  const usual = draw.pick([0, 0, 0, 5, 5, 10, SPECIAL_DISCOUNT]);
  // Three of four drafts get the special discount, whatever was drawn, which gives the approver
  // something to decide. Drafts at index 0, 4, 8 and so on keep the usual one.
  const percentOff = status === 'draft' && index % 4 ? SPECIAL_DISCOUNT : usual;
  const items = linesFor(seller, percentOff, created);
  // Added up from the finished lines, so header and lines agree.
  const totals = deriveQuoteHeaderTotals(items);
  // An expired quote is at least 8 days old, so a validity of 7 days has ended by yesterday at the
  // latest.
  const validDays = status === 'expired' ? 7 : draw.pick([7, 14, 30]);
  // One draw decides all delivery fields, so a pickup never carries an address.
  const delivered = draw.happens(0.7);
  // Quotes that are sent, viewed or accepted are at most 30 days old, and 30 days of validity
  // therefore reach at least to today.
  const row = {
    id: demoId(`${ids}quote:${index + 1}`),
    company_id: demoId(`company:${company}`),
    quote_number: `QT-${day(daysAgo).slice(0, 4)}-${String(index + 1).padStart(5, '0')}`,
    quote_date: day(daysAgo),
    // An open quote still holds.
    valid_until: day(daysAgo - (['sent', 'viewed', 'accepted'].includes(status) ? 30 : validDays)),
    customer_id: customer.id,
    customer_name: customer.name,
    items,
    ...totals,
    final_price: totals.grand_total,
    status,
    discount_approval_status: percentOff === SPECIAL_DISCOUNT ? approvalOf(status, index) : null,
    notes: draw.happens(0.3) ? draw.pick(NOTES) : null,
    created_by: seller,
    delivery_type: delivered ? 'delivery' : 'pickup',
    delivery_address: delivered ? customer.formatted_address : null,
    delivery_mobile: delivered ? customer.phone : null,
    delivery_latitude: delivered ? customer.latitude : null,
    delivery_longitude: delivered ? customer.longitude : null,
    ...(status === 'cancelled' && {
      cancelled_at: moment(Math.max(0, daysAgo - 2), '12:00'),
      cancelled_by: seller,
      cancellation_reason: draw.pick(CANCELLED),
    }),
    created_at: created,
    updated_at: created,
  };
  return { row, age, customer, seller };
}

function statusAfter(daysAgo: number, draw: Chance) {
  if (daysAgo > 30) {
    // Seven of the eleven entries are converted. After a month no quote is left open.
    return draw.pick([...Array(7).fill('converted'), 'expired', 'expired', 'rejected', 'cancelled']);
  }
  // From 8 to 30 days.
  if (daysAgo > 7)
    return draw.pick(['converted', 'converted', 'sent', 'viewed', 'accepted', 'rejected', 'expired']);
  // Up to a week old; drafts and revised quotes come from here alone.
  return draw.pick(['draft', 'draft', 'draft', 'sent', 'sent', 'accepted', 'revised', 'converted']);
}

/** Where a special discount stands. The customer sees a quote once it is approved. */
function approvalOf(status: string, index: number) {
  // A quote that has left the draft stage must have had its discount approved.
  if (status !== 'draft') return 'approved';
  // A draft at index 5 is still waiting, one at index 6 was refused.
  return index % 3 ? 'pending_approval' : 'rejected';
}

/** The copies that a new quote leaves in `quote_items`. */
const copyLines = (db: Database, companyId: string) =>
  db.query(
    `insert into quote_items (company_id, quote_id, product_id, custom_product_id, is_custom, name, sku, quantity, unit_price,
       cost_price, discount_percentage, discount_amount, tax_percentage, tax_amount, taxable_amount, final_price, supplier_id,
       supplier_name, color, dimensions, estimated_delivery_days)
     select quote.company_id, quote.id, line.product_id, line.custom_product_id, line.is_custom, line.name, line.sku,
       line.quantity, line.unit_price, line.cost_price, line.discount_percentage, line.discount_amount, line.tax_percentage,
       line.tax_amount, line.quantity * line.unit_price - line.discount_amount, (item ->> 'total')::numeric, line.supplier_id,
       line.supplier_name, line.color, line.dimensions, line.estimated_delivery_days
     from quotes quote
     cross join lateral jsonb_array_elements(quote.items) item
     cross join lateral jsonb_populate_record(null::quote_items, item) line
     where quote.company_id = $1`,
    [companyId],
  );
