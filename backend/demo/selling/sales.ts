/*
 * Fills the showroom sessions: ended visits with their product enquiries for both companies, and
 * for oasis two sessions still running with their carts. It also adds the discount rules and one
 * made-to-order headboard that lies in a cart. Sessions are inserted before the enquiries and
 * carts that name them. The running sessions, their customers and their cart rows are tied
 * together by position, 0 or 1, and their times count back from the present.
 */
import type { Database } from '../../server/postgres/database';
import { chance } from '../chance';
import type { CompanyName } from '../company/companies';
import { moment } from '../days';
import { lookupId } from '../goods/lookups';
import { productsOf } from '../goods/products';
import { demoId } from '../ids';
import { workerId } from '../workforce/workers';

/**
 * For the rules, the headboard and the carts, all of oasis. seedSessions has a variable of the
 * same name for the company it is working on.
 */
const company_id = demoId('company:oasis');
const MINUTE = 60_000;
const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * MINUTE).toISOString();

/**
 * The check against CompanyName leaves the literal types in place, so a wrong company fails to
 * compile.
 */
const SHOWROOMS = [
  { company: 'oasis', ids: '', visits: 90, salespeople: ['sara', 'omar', 'sara', 'omar', 'khalid'] },
  { company: 'meridian', ids: 'meridian:', visits: 24, salespeople: ['priya', 'priya', 'arjun'] },
] satisfies ({ company: CompanyName } & Record<string, unknown>)[];

type Showroom = (typeof SHOWROOMS)[number];

/** The showrooms' last weeks: visits that ended, two customers whom sara is serving now, and what may be given off. */
export async function seedSales(db: Database) {
  await db.insert('discount_rules', discountRules());
  for (const showroom of SHOWROOMS) await seedSessions(db, showroom);
  // Comes before the carts, as one cart row names this product.
  await db.insert('custom_products', [HEADBOARD]);
  await db.insert('sales_bucket', openCarts());
}

async function seedSessions(db: Database, showroom: Showroom) {
  const company_id = demoId(`company:${showroom.company}`);
  const visits = pastVisits(showroom);
  // Only oasis has customers being served at the moment.
  const open = showroom.company === 'oasis' ? openSessions() : [];
  // Past visits come first, so the open sessions get the highest numbers: 90 visits take SS-00001
  // to SS-00090, the open ones 91 and 92. The login is taken out of the row and replaced by the
  // two ids it stands for.
  const sessions = [...visits.map(({ session }) => session), ...open].map(
    ({ salesman, ...session }, index) => ({
      ...session,
      company_id,
      session_number: `SS-${String(index + 1).padStart(5, '0')}`,
      salesman_id: demoId(`user:${salesman}`),
      salesman_worker_id: workerId(salesman),
    }),
  );
  await db.insert('sales_sessions', sessions);
  // Equals the last session number given, open sessions included.
  await db.insert('number_sequences', [
    { company_id, sequence_type: 'sales_session', current_number: sessions.length },
  ]);
  await db.insert(
    'product_enquiry_logs',
    visits.flatMap(({ enquiries }) => enquiries),
  );
}

function discountRules() {
  // The last argument says what the rule covers and can set further columns, as the inactive
  // campaign does.
  const rule = (label: string, most: number, about: object) => ({
    company_id,
    label,
    max_discount_percent: most,
    ...about,
  });
  return [
    rule('Rugs clearance', 25, { category_id: lookupId('oasis', 'category', 'Wool Rugs') }),
    rule('Bellora agreement', 8, { supplier_id: demoId('supplier:4') }),
    rule('Display piece', 30, { product_id: demoId('product:3') }),
    rule('Summer campaign', 35, { supplier_id: demoId('supplier:7'), is_active: false }),
  ];
}

/**
 * "quoted" stands twice and so comes up in about a third of the visits.
 */
const OUTCOMES = ['quoted', 'quoted', 'browsing', 'follow_up_needed', 'not_interested', 'purchased'];

function pastVisits({ company, ids, visits, salespeople }: Showroom) {
  const draw = chance(`${ids}showroom visits`);
  const products = productsOf(company);
  // The days of each customer's visits so far, as days before today. It works because the visits
  // are made from the oldest to the newest.
  const visitDays = new Map<string, number[]>();
  return Array.from({ length: visits }, (_, index) => {
    // Two visits a day, ending yesterday: of 90 visits the first two are 45 days ago and the last
    // two 1 day ago.
    const daysAgo = Math.floor((visits - 1 - index) / 2) + 1;
    const salesman = draw.pick(salespeople);
    // About 15 in 100 visitors stay unknown. The others come from the first 60 customers, who at
    // oasis are the longest known.
    const customer_id = draw.happens(0.15) ? null : demoId(`${ids}customer:${draw.whole(1, 60)}`);
    const started = Date.parse(
      moment(daysAgo, `${draw.whole(10, 19)}:${String(draw.whole(0, 59)).padStart(2, '0')}`),
    );
    const id = demoId(`${ids}session:${index + 1}`);
    // A first visit finds nothing in the map and gives an empty list. The set drops a day on which
    // the customer came twice.
    const earlier = [...new Set(customer_id ? visitDays.get(customer_id) : [])];
    // Stored after "earlier" was read, so a visit does not count itself.
    if (customer_id) visitDays.set(customer_id, [...earlier, daysAgo]);

    // Three minutes apart, so the ninth falls 27 minutes after the start, before the shortest
    // visit ends at 30.
    const enquiries = Array.from({ length: draw.whole(1, 9) }, (_, scan) => {
      const product = draw.pick(products);
      return {
        company_id: demoId(`company:${company}`),
        session_id: id,
        customer_id,
        user_id: demoId(`user:${salesman}`),
        product_id: product.id,
        action: draw.happens(0.3) ? 'added_to_bucket' : 'scanned',
        scan_type: 'qr',
        unit_price_at_enquiry: product.selling_price,
        created_at: new Date(started + (scan + 1) * 3 * MINUTE).toISOString(),
      };
    });
    // There are just two actions, so what was not scanned went into the bucket. The enquiry value
    // adds up the scanned ones alone.
    const scans = enquiries.filter(({ action }) => action === 'scanned');
    // With earlier visits 30 and 12 days ago, one 5 days ago is number 3, and 12 - 5 = 7 days have
    // passed. A second visit on the same day keeps the number of the first and gets 0 days.
    const session = {
      id,
      salesman,
      customer_id,
      status: draw.happens(0.05) ? 'abandoned' : 'completed',
      outcome: draw.pick(OUTCOMES),
      notes: draw.happens(0.3) ? 'Will come back with measurements.' : null,
      started_at: new Date(started).toISOString(),
      ended_at: new Date(started + draw.whole(30, 75) * MINUTE).toISOString(),
      products_scanned: scans.length,
      products_added_to_bucket: enquiries.length - scans.length,
      total_enquiry_value: scans.reduce((sum, scan) => sum + scan.unit_price_at_enquiry, 0),
      is_revisit: earlier.length > 0,
      visit_number: earlier.filter((then) => then !== daysAgo).length + 1,
      days_since_last_visit: earlier.length ? Math.min(...earlier) - daysAgo : null,
    };
    return { session, enquiries };
  });
}

const SERVED = [demoId('customer:1'), demoId('customer:2')] as const;
/**
 * Each session belongs to the customer at the same position above.
 */
const OPEN = [demoId('session:open:1'), demoId('session:open:2')] as const;

/**
 * The bucket counts, 3 and 1, match the rows that openCarts makes for each session; change them
 * together.
 */
const openSessions = () =>
  OPEN.map((id, index) => ({
    id,
    salesman: 'sara',
    customer_id: SERVED[index],
    status: 'active',
    started_at: minutesAgo(index ? 12 : 38),
    products_scanned: index ? 2 : 5,
    products_added_to_bucket: index ? 1 : 3,
  }));

/**
 * Made 20 minutes ago, within the first open session that began 38 minutes ago and before its cart
 * row.
 */
const HEADBOARD = {
  id: demoId('custom product:headboard'),
  company_id,
  name: 'Beds - Fabric - Natural Oak - Sand',
  sku: 'CSTM-BED-FAB-0412',
  supplier_id: demoId('supplier:1'),
  cost_price: 1450,
  selling_price: 2900,
  estimated_delivery_days: 35,
  category_id: lookupId('oasis', 'category', 'Bedroom'),
  specifications: {
    color: 'Sand',
    dimensions: '180 × 120 cm',
    notes: 'Wall-mounted, piping in the same fabric',
  },
  created_by: demoId('user:sara'),
  created_at: minutesAgo(20),
};

function openCarts() {
  const catalogue = productsOf('oasis');
  // Products are counted from 1, so 12 reads the catalogue at index 11. A number beyond the
  // catalogue would fail when the product is taken apart.
  const line = (open: 0 | 1, product: number, quantity: number, discount_percent = 0) => {
    const { id, name, selling_price, cost_price } = catalogue[product - 1] as (typeof catalogue)[number];
    return {
      product_id: id,
      product_name: name,
      unit_price: selling_price,
      cost_price,
      quantity,
      discount_percent,
      ...ownerOf(open),
    };
  };
  // The last row has no product id. Its name, prices and details are read from HEADBOARD, so the
  // cart cannot differ from the product. The rows are a minute apart, from 18 minutes ago down to
  // 15.
  return [
    line(0, 1, 1, 5),
    line(0, 12, 4),
    line(1, 30, 2),
    {
      ...ownerOf(0),
      custom_product_id: HEADBOARD.id,
      is_custom: true,
      product_name: HEADBOARD.name,
      unit_price: HEADBOARD.selling_price,
      cost_price: HEADBOARD.cost_price,
      quantity: 1,
      metadata: {
        ...HEADBOARD.specifications,
        category_id: HEADBOARD.category_id,
        category_name: 'Bedroom',
        supplier_id: HEADBOARD.supplier_id,
        supplier_name: 'Oasis Living Workshop',
        estimated_delivery_days: HEADBOARD.estimated_delivery_days,
      },
    },
  ].map((row, index) => ({ company_id, ...row, created_at: minutesAgo(18 - index) }));
}

/**
 * Gives a cart row the session and the customer of the same position, so the two cannot be mixed
 * up.
 */
const ownerOf = (open: 0 | 1) => ({
  user_id: demoId('user:sara'),
  session_id: OPEN[open],
  customer_id: SERVED[open],
});
