/*
 * Reads and writes the reviews of a company, which are rows of customer_interactions: a request
 * sets `review_requested`, and a reply sets `review_given` on that same row. A review given
 * unasked is a row of its own. The summary reads two short lists for display and, apart from them,
 * every rating for the totals. Writes go through insertCrmRow for new rows and commitEdits for
 * replies, where the value that the caller last saw guards against a second answer.
 */
import { getCurrentUserId, supabase } from '@/app/backend/client';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { nowIso } from '@/app/backend/nowIso';
import { readAll } from '@/app/backend/readAll';
import { withTimeout } from '@/app/backend/requests';
import { sumBy } from '@/ui/amounts/sums';
import { insertCrmRow } from '../insertCrmRow';
import type { CustomerInteractionRecord } from '../records';

export type RatingBand = 'positive' | 'neutral' | 'negative';

export interface ReviewEntry extends CustomerInteractionRecord {
  customer_name: string | null;
}

export interface ReviewSummary {
  /** The latest 50 of each; the totals count them all. */
  given: ReviewEntry[];
  requested: ReviewEntry[];
  /**
   * `given` counts rated reviews, so the three bands add up to it; `requested` counts the requests
   * still without a reply.
   */
  totals: Record<'given' | 'requested' | RatingBand, number>;
  /**
   * Null when there is no rated review, which differs from a low average.
   */
  averageRating: number | null;
}

const TABLE = 'customer_interactions';

/**
 * Meant for whole stars: 4 is positive, 3 neutral, 2 negative. A fraction such as 3.5 would land
 * in negative, so do not pass an average.
 */
export const ratingBand = (rating: number): RatingBand =>
  rating >= 4 ? 'positive' : rating === 3 ? 'neutral' : 'negative';

export async function fetchReviewSummary(companyId: string): Promise<ReviewSummary> {
  // A function, so that each use starts a query of its own: one is sorted and cut to 50, the other
  // is read in full. Sharing the filter keeps the list and the totals about the same reviews.
  const received = (columns: string) =>
    supabase
      .from(TABLE)
      .select(columns)
      .match({ company_id: companyId, review_given: true })
      .not('review_rating', 'is', null);
  const named = '*, customer:customers(name)';
  // The three reads run side by side under one limit of 15 seconds. "Not true" takes in false and
  // empty answers alike. Ordering by id as well settles rows with equal times, and the exact count
  // covers the open requests beyond the 50 that are listed.
  const [given, awaiting, rated] = await withTimeout(
    Promise.all([
      received(named).order('review_given_at', { ascending: false, nullsFirst: false }).order('id').limit(50),
      supabase
        .from(TABLE)
        .select(named, { count: 'exact' })
        .match({ company_id: companyId, review_requested: true })
        .not('review_given', 'is', true)
        .order('review_requested_at', { ascending: false, nullsFirst: false })
        .order('id')
        .limit(50),
      readAll<{ id: string; review_rating: number }>(() => received('id, review_rating')),
    ]),
    15_000,
    'fetchReviewSummary',
  );
  // Supabase resolves with an `error` field instead of rejecting, so without these checks a failed
  // read would go on as missing data.
  if (given.error) throw given.error;
  if (awaiting.error) throw awaiting.error;
  const totals = {
    given: rated.length,
    requested: awaiting.count ?? 0,
    positive: 0,
    neutral: 0,
    negative: 0,
  };
  for (const { review_rating } of rated) totals[ratingBand(review_rating)] += 1;
  const stars = sumBy(rated, ({ review_rating }) => review_rating);
  return {
    given: entriesOf(given.data),
    requested: entriesOf(awaiting.data),
    totals,
    averageRating: rated.length ? stars / rated.length : null,
  };
}

/**
 * Flattens the joined customer into `customer_name` and drops the nested object. A row without a
 * customer gets null, and the screens choose the words for it.
 */
const entriesOf = (rows: unknown): ReviewEntry[] =>
  (rows as (CustomerInteractionRecord & { customer: { name: string } | null })[]).map(
    ({ customer, ...row }) => ({ ...row, customer_name: customer?.name ?? null }),
  );

const INTERACTIONS = { table: TABLE, subject: ['customer_id', 'interaction_type'] } as const;

/** Answers the request's id. Sent again with the same `id`, it is the same request. */
export async function requestReview(
  companyId: string,
  customerId: string,
  type = 'whatsapp',
  id?: string,
): Promise<string> {
  // Read once, so the interaction and the request carry the same time.
  const now = nowIso();
  const request = await insertCrmRow<CustomerInteractionRecord>(
    INTERACTIONS,
    companyId,
    {
      id,
      customer_id: customerId,
      interaction_type: type,
      subject: 'Review requested',
      review_requested: true,
    },
    {
      stamps: {
        interaction_date: now,
        review_requested_at: now,
        review_requested_by: getCurrentUserId(),
        review_given: false,
      },
    },
  );
  return request.id;
}

interface Review {
  companyId: string;
  customerId: string;
  rating: number;
  text?: string;
  /** The request that this answers. */
  interactionId?: string;
  /** As the request holds it: false or empty. */
  review_given?: boolean | null;
  /** The id of a review given unasked, for a caller that may send it again. */
  id?: string;
}

/**
 * The default of `review_given` replaces undefined and not null, so a request read with an empty
 * column is still compared as empty.
 */
export async function recordReview({
  companyId,
  customerId,
  rating,
  text,
  interactionId,
  review_given = false,
  id,
}: Review): Promise<void> {
  // Written as a negated range so that NaN is refused too, since every comparison with it is
  // false.
  if (!(rating >= 1 && rating <= 5)) throw new Error('Rating must be between 1 and 5.');
  const now = nowIso();
  const review = { review_given: true, review_rating: rating, review_text: text?.trim() || null };
  // Without a request there is nothing to answer, so a new row is added. Its `review_requested:
  // false` keeps it out of the requests that wait.
  if (!interactionId) {
    await insertCrmRow<CustomerInteractionRecord>(
      INTERACTIONS,
      companyId,
      {
        ...review,
        id,
        customer_id: customerId,
        interaction_type: 'other',
        subject: 'Review received',
        review_requested: false,
      },
      { stamps: { interaction_date: now, review_given_at: now } },
    );
    return;
  }
  // Edits the request's row within this company. `known` states the answer the caller saw: if the
  // row has been answered since, the save fails instead of overwriting. `customerId` plays no part
  // on this path.
  await commitEdits<CustomerInteractionRecord>({
    table: TABLE,
    match: { id: interactionId, company_id: companyId },
    edits: review,
    stamps: { review_given_at: now, updated_at: undefined },
    known: { review_given },
  }).catch((error) => {
    // Turns just the conflict into words for the user; other errors pass through unchanged, so
    // callers can still read their codes.
    throw error instanceof ChangedMeanwhile
      ? new Error('A reply has already been recorded for this request.')
      : error;
  });
}
