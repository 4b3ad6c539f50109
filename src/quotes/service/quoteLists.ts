/*
 * Reads quotes for lists and figures: one filtered page, the whole company, counts by status and
 * totals in money. The page read builds its filters in one place, so that the rows and the count
 * taken past the last page obey the same conditions. The status counts ask the server for numbers
 * alone, while the statistics load slim rows and add them up here. Failures are thrown with the
 * name of the task, so an empty result means that nothing matched.
 */
import { applyOwnershipFilter } from '@/app/access/ownership';
import { supabase } from '@/app/backend/client';
import { failedTo, isNoNetwork, isPastTheEnd } from '@/app/backend/failures';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import { cleanSearchText, holdsTextOrPointsAt } from '@/app/backend/searchText';
import { findCustomerIds } from '@/customers/service/customerSearch';
import { sumBy } from '@/ui/amounts/sums';
import type { ListPage, ListQuestion, QuoteRecord } from '../quoteRecords';
import { QUOTE_CREATOR, QUOTE_CUSTOMER } from './quoteReads';

const LIST_COLUMNS =
  'id, company_id, quote_number, quote_date, valid_until, customer_id, customer_name, items, original_price, ' +
  'discount_amount, tax_percentage, tax_amount, taxable_amount, freight_charges, grand_total, final_price, status, ' +
  'notes, created_at, updated_at, created_by, discount_approval_status';

interface QuoteListOptions extends ListQuestion {
  userId?: string;
  /** "own" keeps the user's own quotes. */
  dataScope?: string;
}

/** One page of the company's quotes, newest first. */
export async function fetchQuotes(options: QuoteListOptions): Promise<ListPage<QuoteRecord>> {
  const { companyId, page = 1, pageSize = 20, status, userId, dataScope, dateFrom, dateTo } = options;
  // A search of nothing but marks, such as "(,%)", comes out empty and then filters nothing.
  const search = cleanSearchText(options.search ?? '');
  // The customer's current name is in another table. The ids that match it are found first, so
  // that the query below can accept either the text on the quote or one of these customers.
  const customerIds = search ? await findCustomerIds(companyId, 'quotes', ['name'], search) : [];

  // Builds a fresh query at each call, since a page may take up to three requests. With `head` it
  // brings the count and no rows.
  const matching = (columns: string, head = false) => {
    let query = supabase.from('quotes').select(columns, { count: 'exact', head }).eq('company_id', companyId);
    if (dataScope === 'own' && userId) query = applyOwnershipFilter(query, 'quotes', { userId });
    if (status && status !== 'all') query = query.eq('status', status);
    if (dateFrom) query = query.gte('quote_date', dateFrom);
    // Both ends of the range are included.
    if (dateTo) query = query.lte('quote_date', dateTo);
    if (search) {
      query = query.or(
        holdsTextOrPointsAt(['quote_number', 'customer_name'], search, { customer_id: customerIds }),
      );
    }
    return query;
  };

  // An explicit offset wins over the page number. Page 3 of 20 starts at row 40 and ends at row
  // 59, as `range` includes both ends.
  const from = options.offset ?? (page - 1) * pageSize;
  // The order by `id` settles ties in `created_at`. Without it, quotes of the same instant could
  // change places between requests and show up on two pages or on none.
  const read = (joins: string) =>
    matching(`${LIST_COLUMNS}, ${joins}`)
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .range(from, from + pageSize - 1)
      .overrideTypes<QuoteRecord[], { merge: false }>();
  let rows = await read(`${QUOTE_CUSTOMER}, ${QUOTE_CREATOR}`);
  // The join to the creator may be what was refused, so the second try goes without it. Without a
  // network, or past the end, a retry would fail the same way.
  if (rows.error && !isNoNetwork(rows.error) && !isPastTheEnd(rows.error)) rows = await read(QUOTE_CUSTOMER);
  // Past the last page the server answers with an error and no rows. A separate count then still
  // gives the true total beside an empty page.
  const { error, count } = isPastTheEnd(rows.error) ? await matching('id', true) : rows;
  if (error) throw failedTo('fetch quotes', error);
  const total = count ?? 0;
  // After the read without the creator join the field is absent, and null takes its place.
  return {
    data: (rows.data ?? []).map((row) => ({ ...row, created_by_user: row.created_by_user ?? null })),
    total,
    page,
    pageSize,
    totalPages: Math.ceil(total / pageSize),
  };
}

/** No screen uses it yet. Every quote of the company, newest first. */
export async function fetchAllQuotes(companyId: string): Promise<QuoteRecord[]> {
  return trying('fetch quotes', () =>
    readAll<QuoteRecord>(() =>
      supabase.from('quotes').select().eq('company_id', companyId).order('created_at', { ascending: false }),
    ),
  );
}

/**
 * Both the type and the requests follow from this list, so a state added here is counted as well.
 */
const COUNTED = ['draft', 'sent', 'accepted', 'rejected'] as const;

export type QuoteStatusCounts = Record<(typeof COUNTED)[number], number>;

/** How many quotes stand in the four main states, of the company or of one user. */
export async function fetchQuoteStatusCounts(
  companyId: string,
  userId?: string | null,
): Promise<QuoteStatusCounts> {
  // The counts run side by side, and one failure fails them all, so no partial result gets out.
  const counts = await Promise.all(
    COUNTED.map(async (status) => {
      const query = supabase
        .from('quotes')
        .select('id', { count: 'exact', head: true })
        .eq('company_id', companyId)
        .eq('status', status);
      const { count, error, status: answered } = await applyOwnershipFilter(query, 'quotes', { userId });
      // A refused count has no body to say why.
      if (error || count === null) throw failedTo('count quotes', error?.message || `answer ${answered}`);
      return [status, count];
    }),
  );
  return Object.fromEntries(counts);
}

/** No screen uses it yet. The numbers and values of all the company's quotes. */
export async function fetchQuoteStats(companyId: string) {
  const rows = await trying('fetch quote stats', () =>
    readAll<Pick<QuoteRecord, 'id' | 'status' | 'grand_total'>>(() =>
      supabase.from('quotes').select('id, status, grand_total').eq('company_id', companyId),
    ),
  );
  const count = (status: string) => rows.filter((row) => row.status === status).length;
  const value = (counted: typeof rows) => sumBy(counted, (row) => row.grand_total);
  // `total_value` takes in quotes of every status, cancelled ones too. `accepted_value` adds the
  // converted ones, because a quote leaves "accepted" when it becomes an order.
  return {
    total_quotes: rows.length,
    draft_quotes: count('draft'),
    sent_quotes: count('sent'),
    accepted_quotes: count('accepted'),
    rejected_quotes: count('rejected'),
    expired_quotes: count('expired'),
    converted_quotes: count('converted'),
    total_value: value(rows),
    accepted_value: value(rows.filter(({ status }) => status === 'accepted' || status === 'converted')),
  };
}
