/*
 * Collects the approval requests of the demo, each with the decisions taken on it so far. Some are
 * fixed and are built when the module loads; the rest are read from the quotes in the database
 * that have a discount approval status. Both kinds share one shape, in which the list of decisions
 * alone tells how far a request has come. The quotes must therefore be stored before
 * discountRequests runs.
 */
import type { QuoteLine } from '@/quotes/quoteRecords';
import type { Database } from '../../server/postgres/database';
import type { CompanyName } from '../company/companies';
import { moment } from '../days';
import { demoId } from '../ids';

/**
 * Its fields are spread into the action logged on an approval step, so a new field here would show
 * up there as well.
 */
interface Decision {
  action: 'approve' | 'reject';
  comment?: string;
}

/**
 * Company and source together select the rule that applies, so a request needs a matching entry in
 * RULES or stageOf throws.
 */
export interface Request {
  id: string;
  company: CompanyName;
  source: 'sales_discount' | 'purchase_order' | 'expense' | 'leave';
  /** The record that it is about, where the demo company has one. */
  sourceId?: string;
  requesterId: string;
  /**
   * A timestamp that Date.parse can read, since the times of all decisions are counted from it.
   */
  asked: string;
  title: string;
  description: string;
  amount?: number;
  number?: string;
  metadata?: object;
  /** One for each level that has been decided. */
  decisions: Decision[];
}

/**
 * Uses the same 'user:' key as the approvers' ids, so requester and approver can be compared by
 * id.
 */
const by = (login: string) => demoId(`user:${login}`);

/** Requests about no quote: carts on the showroom floor, and what else employees ask for. */
export const OTHER_REQUESTS: Request[] = [
  {
    id: demoId('approval:dining set'),
    company: 'oasis',
    source: 'sales_discount',
    requesterId: by('omar'),
    asked: moment(0, '09:40'),
    title: 'Discount Approval - 2 items',
    description: 'Marble dining table (18% off), Velvet dining chair (18% off)',
    amount: 14_350,
    decisions: [],
  },
  {
    id: demoId('approval:villa'),
    company: 'oasis',
    source: 'sales_discount',
    requesterId: by('sara'),
    asked: moment(1, '16:10'),
    title: 'Discount Approval - 3 items',
    description: 'Corner sofa, left (15% off), Armchair (15% off), Coffee table, oak (10% off)',
    amount: 28_900,
    decisions: [{ action: 'approve', comment: 'They furnish a whole villa with us.' }],
  },
  {
    id: demoId('approval:bed frames'),
    company: 'oasis',
    source: 'purchase_order',
    requesterId: by('tariq'),
    asked: moment(1, '10:30'),
    title: 'Purchase order - Bed frames',
    description: '24 bed frames in oak for the spring range',
    amount: 46_800,
    decisions: [],
  },
  {
    id: demoId('approval:fuel'),
    company: 'oasis',
    source: 'expense',
    requesterId: by('bilal'),
    asked: moment(2, '18:15'),
    title: 'Expense - Fuel and tolls',
    description: 'Deliveries to Al Ain and Ras Al Khaimah',
    amount: 385.5,
    decisions: [],
  },
  {
    id: demoId('approval:leave'),
    company: 'oasis',
    source: 'leave',
    sourceId: demoId('leave:reem:0'),
    requesterId: by('reem'),
    asked: moment(1, '09:00'),
    title: 'Leave Request - Annual leave',
    description: 'Five days with my family',
    decisions: [],
  },
];

/**
 * The columns used from a row of quotes; the query selects more than these.
 */
interface FlaggedQuote {
  id: string;
  quote_number: string;
  items: QuoteLine[];
  grand_total: number;
  discount_amount: number;
  discount_approval_status: string;
  created_by: string;
  created_at: string;
}

/**
 * Comments for first-level approvals, handed out in turn.
 */
const REASONS = [
  'Third villa for this family, worth keeping.',
  'Fine, it is the last one on display.',
  'Agreed on the phone.',
];

/** One request for each quote that waits, or has waited, for its discount. */
export async function discountRequests(
  db: Database,
  company: CompanyName,
  levels: number,
): Promise<Request[]> {
  // Equal statuses come together, the newest quote first within each. This order decides which
  // reason a quote gets and which of the undecided ones have moved on a level.
  const quotes = await db.query<FlaggedQuote>(
    'select * from quotes where company_id = $1 and discount_approval_status is not null order by discount_approval_status, created_at desc',
    [demoId(`company:${company}`)],
  );
  // Starts over at the end of the list: with three reasons, the quote at index 3 gets the first
  // one again.
  const reason = (index: number) => REASONS[index % REASONS.length];
  // Advances only for quotes that are not approved, rejected ones included. With two levels they
  // get 0, 1, 0, 1 approvals in turn; with one level the remainder is 0 for all of them.
  let undecided = 0;
  return quotes.map((quote, index) => {
    // Of those not approved every other one has passed the first level.
    const approved = quote.discount_approval_status === 'approved' ? levels : undecided++ % levels;
    // One approval for each level passed, the first with a comment. An approved quote gets as many
    // as there are levels, so the levels argument must equal the number in the company's discount
    // rule; otherwise the outcome would not come out as approved.
    const decisions: Decision[] = Array.from({ length: approved }, (_, level) => ({
      action: 'approve',
      comment: level === 0 ? reason(index) : undefined,
    }));
    // The rejection goes last, because the outcome is read from the last decision. Fewer approvals
    // than levels precede it, so there is still a level left for it.
    if (quote.discount_approval_status === 'rejected')
      decisions.push({ action: 'reject', comment: 'It is in the new catalogue, 10% at the most.' });
    // Lines with a discount of null or 0 are left out of the description and the metadata.
    const lines = quote.items.filter((line) => line.discount_percentage);
    // The amount is the quote's whole total; the discount itself is found only in the metadata.
    return {
      id: demoId(`approval:${quote.id}`),
      company,
      source: 'sales_discount',
      sourceId: quote.id,
      requesterId: quote.created_by,
      asked: quote.created_at,
      title: `Discount Approval - Quote ${quote.quote_number}`,
      description: lines.map((line) => `${line.name} (${line.discount_percentage}% off)`).join(', '),
      amount: quote.grand_total,
      number: quote.quote_number,
      metadata: {
        quote_id: quote.id,
        quote_number: quote.quote_number,
        total_discount: quote.discount_amount,
        items: lines.map((line) => ({
          id: line.product_id,
          sku: line.sku,
          discount: line.discount_percentage,
        })),
      },
      decisions,
    };
  });
}
