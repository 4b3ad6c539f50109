/*
 * Fills the customers of two demo companies, together with the tags and sources their rows refer
 * to and a log of their visits. For each market the tags and sources go in first, then the
 * customers, then the visits, which are worked out from the customer rows just made. Rows refer to
 * each other through demoId, so the text handed to it must stay the same wherever the same
 * company, user or customer is meant. One draw per market is passed down to the helpers instead of
 * each making its own.
 */
import type { Database } from '../../server/postgres/database';
import { type Chance, chance } from '../chance';
import type { CompanyName } from '../company/companies';
import { day, moment } from '../days';
import { demoId } from '../ids';
import { INDIAN_BUSINESSES, INDIAN_NAMES, UAE_BUSINESSES, UAE_NAMES } from '../names';
import { INDIAN_PLACES, type Place, UAE_PLACES } from '../places';
import { workerId } from '../workforce/workers';

/**
 * Holds what differs between the two companies; customersOf treats the rest alike, apart from the
 * tax id and the fallback creator.
 */
interface Market {
  company: CompanyName;
  /** What the ids of its customers begin with. */
  ids: string;
  /**
   * How many rows to make, and also the divisor that spreads them over the 640 days of
   * acquaintance.
   */
  customers: number;
  country: string;
  /**
   * Given and family names stay grouped, so that a name is never mixed from two groups.
   */
  names: { given: string[]; family: string[] }[];
  /**
   * The tag of a group is put on each customer made from its names.
   */
  businesses: { tag: string; names: string[] }[];
  places: Place[];
  /**
   * A function rather than a value, because a customer may need a second, different number.
   */
  phone: (draw: Chance) => string;
  /**
   * Repeating a login raises its share: sara stands twice among five and gets about two in five of
   * the assigned customers.
   */
  salespeople: string[];
  /**
   * Multiplied by a drawn number for a business: a draw of 10 gives a limit of 50000 at oasis and
   * 500000 at meridian.
   */
  creditStep: number;
}

const MARKETS: Market[] = [
  {
    company: 'oasis',
    ids: 'customer',
    customers: 240,
    country: 'UAE',
    names: UAE_NAMES,
    businesses: UAE_BUSINESSES,
    places: UAE_PLACES,
    // Two digits, 555 and four more digits make nine after the country code.
    phone: (draw) => `+971${draw.pick(['50', '52', '54', '55', '56', '58'])}555${draw.whole(1000, 9999)}`,
    salespeople: ['sara', 'omar', 'sara', 'omar', 'khalid'],
    creditStep: 5000,
  },
  {
    company: 'meridian',
    ids: 'meridian:customer',
    customers: 60,
    country: 'India',
    names: INDIAN_NAMES,
    businesses: INDIAN_BUSINESSES,
    places: INDIAN_PLACES,
    // Five fixed and five drawn digits make ten after the country code.
    phone: (draw) => `+9198555${draw.whole(10000, 99999)}`,
    salespeople: ['priya'],
    creditStep: 50000,
  },
];

/**
 * Customers carry tags by name, and customersOf spells several of these names out again, so a
 * renamed tag has to change there too.
 */
const TAGS = [
  { name: 'Ready to buy', category: 'intent', color: '#10B981', icon: '🛋️' },
  { name: 'New home', category: 'intent', color: '#3B82F6', icon: '🏠' },
  { name: 'Just looking', category: 'intent', color: '#6B7280', icon: '👀' },
  { name: 'Interior designer', category: 'customer_type', color: '#8B5CF6', icon: '📐' },
  { name: 'Hotel', category: 'customer_type', color: '#F59E0B', icon: '🏨' },
  { name: 'Corporate', category: 'customer_type', color: '#0EA5E9', icon: '🏢' },
  { name: 'Call in the evening', category: 'general', color: '#EC4899', icon: '🌙' },
  { name: 'Custom sizes', category: 'general', color: '#14B8A6', icon: '📏' },
];

/**
 * The keys go into the customer rows and the labels only into customer_sources; the order here
 * becomes the sort order.
 */
const SOURCES = {
  walk_in: 'Walk-in',
  referral: 'Referral',
  social_media: 'Social media',
  online: 'Website',
  phone: 'Phone',
  exhibition: 'Exhibition',
  direct: 'Direct',
};

const NOTES = [
  'Prefers WhatsApp over calls.',
  'Wants matching side tables, asked for fabric samples.',
  'Service lift must be booked a day ahead.',
  'Moving in next month, needs everything in one delivery.',
  'Has a dog: recommend stain-resistant fabric.',
  'Buys for several apartments every year.',
];

export async function seedCustomers(db: Database) {
  for (const market of MARKETS) {
    const company_id = demoId(`company:${market.company}`);
    await db.insert(
      'customer_tags',
      TAGS.map((tag, index) => ({ company_id, ...tag, sort_order: index + 1 })),
    );
    await db.insert(
      'customer_sources',
      Object.entries(SOURCES).map(([key, label], index) => ({
        company_id,
        key,
        label,
        sort_order: index + 1,
      })),
    );
    // Kept in a variable, since the visits need the ids, dates and creators of these same rows.
    const customers = customersOf(market);
    await db.insert('customers', customers);
    await db.insert('customer_visits', visitsOf(market, customers));
  }
}

/**
 * Taken from what customersOf returns, so visitsOf is checked against any change to the rows.
 */
type Customer = ReturnType<typeof customersOf>[number];

/**
 * Goes from the longest known customer to the newest. With 240 customers the first gets 640 days
 * and the last Math.round(640 / 240) = 3, each plus the few days drawn on top.
 */
function customersOf(market: Market) {
  const draw = chance(`customers of ${market.company}`);
  const taken = new Set<string>();
  // Draws again until the name is new. The name groups must offer at least as many combinations as
  // the market has customers, or the loop never ends.
  const person = () => {
    let name: string;
    do {
      const { given, family } = draw.pick(market.names);
      name = `${draw.pick(given)} ${draw.pick(family)}`;
    } while (taken.has(name));
    taken.add(name);
    return name;
  };
  // One flat list in a fixed order, so that a customer's position alone decides which business it
  // is.
  const businesses = market.businesses.flatMap(({ tag, names }) => names.map((name) => ({ tag, name })));
  // Every fifth customer is a business until none is left.
  return Array.from({ length: market.customers }, (_, index) => {
    // Index 4 takes business 0, index 9 takes business 1. Past the end of the list the lookup
    // gives undefined, and the customer becomes a private person.
    const business = index % 5 === 4 ? businesses[(index - 4) / 5] : undefined;
    const contact = person();
    const name = business?.name ?? contact;
    const place = draw.pick(market.places);
    // Drawn from the chosen place, so building, area, city and coordinates belong together.
    const building = draw.pick(place.buildings);
    // The first customers are the longest known.
    const known = Math.round(((market.customers - index) / market.customers) * 640) + draw.whole(0, 6);
    // About 15 in 100 have no salesperson; both assignment columns are then null and created_by
    // falls back to a fixed user of the company.
    const salesperson = draw.happens(0.85) ? draw.pick(market.salespeople) : null;
    // Drawn once and kept, because the WhatsApp number, where there is one, repeats it.
    const phone = market.phone(draw);
    return {
      id: demoId(`${market.ids}:${index + 1}`),
      company_id: demoId(`company:${market.company}`),
      name,
      company_name: business ? `${business.name} LLC` : null,
      phone,
      alternate_phone: draw.happens(0.2) ? market.phone(draw) : null,
      whatsapp_number: draw.happens(0.7) ? phone : null,
      email: !draw.happens(0.8)
        ? null
        : business
          ? `projects@${slug(name, '-')}.example`
          : `${slug(name, '.')}@mail.example`,
      address: building,
      address_line2: place.area,
      floor: building.includes('Villa') ? null : String(draw.whole(1, 38)),
      city: place.city,
      state: place.state,
      country: market.country,
      latitude: near(place.latitude, draw),
      longitude: near(place.longitude, draw),
      formatted_address: `${building}, ${place.area}, ${place.city}, ${market.country}`,
      geocoded_at: moment(known, '12:00'),
      customer_visit_date: day(known),
      credit_limit: business ? draw.whole(4, 40) * market.creditStep : 0,
      payment_terms_days: business ? draw.pick([30, 45, 60]) : 0,
      tax_id:
        business && market.company === 'oasis' ? `1003${draw.whole(10_000_000_000, 99_999_999_999)}` : null,
      tags: [
        ...(business ? [business.tag] : [draw.pick(['Ready to buy', 'New home', 'Just looking'])]),
        ...(draw.happens(0.15) ? [draw.pick(['Call in the evening', 'Custom sizes'])] : []),
      ],
      source: draw.pick(Object.keys(SOURCES)),
      status: draw.pick(['active', 'active', 'active', 'active', 'active', 'prospect', 'lead', 'inactive']),
      notes: draw.happens(0.25) ? draw.pick(NOTES) : null,
      is_vip: draw.happens(0.06),
      is_blacklisted: draw.happens(0.01),
      assigned_sales_rep_id: salesperson && demoId(`user:${salesperson}`),
      assigned_sales_rep_worker_id: salesperson && workerId(salesperson),
      created_by: demoId(`user:${salesperson ?? (market.company === 'oasis' ? 'reem' : 'arjun')}`),
      created_at: moment(known, `${draw.whole(10, 20)}:${draw.whole(10, 59)}`),
      updated_at: moment(draw.whole(0, known), `${draw.whole(10, 20)}:${draw.whole(10, 59)}`),
    };
  });
}

/** The day each became a customer, and now and then a day since; a few came in today. */
function visitsOf(market: Market, customers: Customer[]) {
  const draw = chance(`visits to ${market.company}`);
  const latest = new Date(day(0)).getTime();
  return customers.flatMap((customer) => {
    // Turns the stored date back into days before today; 86,400,000 is the number of milliseconds
    // in a day.
    const known = Math.round((latest - new Date(customer.customer_visit_date).getTime()) / 86_400_000);
    // No later visit may precede the first: a customer known for 20 days gets visits at most 20
    // days back, an older one at most 90.
    const again = Array.from({ length: draw.pick([0, 0, 1, 1, 2, 4]) }, () =>
      draw.whole(0, Math.min(known, 90)),
    );
    // The first visit stands at index 0, and its purpose can therefore only be an enquiry or
    // browsing.
    return [known, ...again].map((daysAgo, index) => ({
      company_id: customer.company_id,
      customer_id: customer.id,
      visit_date: day(daysAgo),
      purpose: draw.pick(
        index ? ['purchase', 'follow_up', 'return_exchange', 'enquiry'] : ['enquiry', 'browsing'],
      ),
      notes: draw.happens(0.3)
        ? draw.pick(['Came with family.', 'Took fabric samples.', 'Asked about delivery.'])
        : null,
      logged_by: customer.created_by,
      created_at: moment(daysAgo, `${draw.whole(10, 20)}:${draw.whole(10, 59)}`),
    }));
  });
}

/**
 * A whole run of other characters becomes one gap: "Al Noor & Sons" with "-" gives "al-noor-sons".
 */
const slug = (text: string, gap: string) => text.toLowerCase().replace(/[^a-z0-9]+/g, gap);

/** Within a kilometre or so. */
const near = (degrees: number, draw: Chance) => Number((degrees + draw.whole(-80, 80) / 10_000).toFixed(5));
