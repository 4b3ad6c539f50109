import { supabase } from '@/app/backend/client';
import { given } from '@/app/backend/columns';
import { commit, pressKey } from '@/app/backend/commit/commit';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { differing, isSame } from '@/app/backend/commit/edits';
import { type Changed, insert, update, type Write } from '@/app/backend/commit/writes';
import { failedTo, isOutcomeUnknown } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { trying } from '@/app/backend/requests';
import { confirmOwnChange, isOwnChange, ownChangeTime } from '@/app/backend/writing/changeTime';
import { conditionalUpdate } from '@/app/backend/writing/conditionalUpdate';
import { tenantToday } from '@/app/company/tenantClock';
import type { QuoteCreateInput, QuoteRecord, QuoteUpdateInput } from '../quoteRecords';
import { deriveQuoteHeaderTotals, linesOfQuote } from '../rules/lineArithmetic';
import { QuoteChangeRefused, QuoteOutdated } from '../rules/quoteRefusals';
import { statusesAllowing } from '../rules/quoteStates';
import { copiesOfLines } from './quoteItems';
import { explainStoredQuote, fetchQuoteById } from './quoteReads';

function newQuoteRow(input: QuoteCreateInput) {
  const items = input.items ?? [];
  const totals = deriveQuoteHeaderTotals(items, input);
  return {
    company_id: input.company_id,
    customer_id: input.customer_id || null,
    customer_name: input.customer_name || null,
    quote_date: input.quote_date || tenantToday(),
    valid_until: input.valid_until || null,
    items,
    ...totals,
    final_price: totals.grand_total,
    status: 'draft',
    notes: input.notes || null,
    created_by: input.created_by || null,
    opportunity_id: input.opportunity_id || null,
    delivery_type: input.delivery_type || 'pickup',
    delivery_address: input.delivery_address || null,
    delivery_floor: input.delivery_floor || null,
    delivery_mobile: input.delivery_mobile || null,
    delivery_building_name: input.delivery_building_name || null,
    delivery_flat_no: input.delivery_flat_no || null,
    delivery_landmark: input.delivery_landmark || null,
    delivery_area: input.delivery_area || null,
    delivery_city: input.delivery_city || null,
    delivery_pincode: input.delivery_pincode || null,
    delivery_latitude: input.delivery_latitude || null,
    delivery_longitude: input.delivery_longitude || null,
    expected_delivery_date: input.expected_delivery_date || null,
    delivery_notes: input.delivery_notes || null,
  };
}

/**
 * The writes of a new draft quote, for a commit that has more to write, such as a cart that is emptied with it. The first inserts the
 * quote, and its answer has the number that the backend gives it.
 */
export async function quoteWrites(
  input: QuoteCreateInput & { id: string },
): Promise<[quote: Write, ...copies: Write[]]> {
  const row = {
    ...newQuoteRow(input),
    id: input.id,
    discount_approval_status: input.discount_approval_status || undefined,
  };
  return [insert('quotes', row), ...(await copiesOfLines(input.company_id, input.id, row.items))];
}

/** Writes a draft quote with its lines, once under its id. */
export function createQuote(input: QuoteCreateInput): Promise<QuoteRecord> {
  const quote = { ...input, id: input.id ?? newId() };
  const { company_id, quote_date, status, created_by, ...entered } = newQuoteRow(quote);
  const entry = {
    table: 'quotes',
    entered: { ...entered, id: quote.id },
    subject: ['customer_id', 'customer_name', 'items'],
  };
  return trying(
    'create quote',
    async () => (await commitRecord<QuoteRecord>(entry, () => quoteWrites(quote))).row,
    'Failed to create quote:',
  );
}

/** Puts what a cart holds now in place of all that it was quoted with. Its user has agreed to that. */
export function replaceDraft(id: string, input: QuoteCreateInput): Promise<QuoteRecord> {
  const set = { ...newQuoteRow(input), discount_approval_status: input.discount_approval_status || null };
  return trying('create quote', async () => {
    const key = await pressKey(`replace quote ${id}`, set);
    const [{ after }] = await commit<[Changed<QuoteRecord>]>(key, [
      update(
        'quotes',
        { id, company_id: input.company_id },
        { set: { ...set, updated_at: nowIso() }, was: { status: 'draft' } },
      ),
    ]);
    return after;
  });
}

const EDITABLE = [
  'customer_id',
  'customer_name',
  'valid_until',
  'status',
  'notes',
  'discount_approval_status',
  'delivery_type',
  'delivery_address',
  'delivery_mobile',
] as const;

const MONEY = ['items', 'discount_amount', 'tax_percentage', 'freight_charges'] as const;

function changedColumns(stored: QuoteRecord, changes: QuoteUpdateInput) {
  const moved =
    changes.delivery_address !== undefined && changes.delivery_address !== stored.delivery_address;
  return {
    ...given(changes, EDITABLE),
    ...(MONEY.some((column) => changes[column] !== undefined) && changedMoney(stored, changes)),
    // The point on the map belongs to the old address.
    ...(moved && { delivery_latitude: null, delivery_longitude: null }),
    updated_at: ownChangeTime(stored.id),
  } as Partial<QuoteRecord>;
}

function changedMoney(stored: QuoteRecord, changes: QuoteUpdateInput) {
  const items = changes.items ?? linesOfQuote(stored);
  const totals = deriveQuoteHeaderTotals(items, {
    discount_amount: changes.discount_amount,
    tax_percentage: changes.tax_percentage ?? stored.tax_percentage,
    freight_charges: changes.freight_charges ?? stored.freight_charges,
  });
  return { items, ...totals, final_price: totals.grand_total };
}

/** Whether somebody else has changed what is to be changed. */
function isOutdated(known: QuoteRecord, stored: QuoteRecord, changes: QuoteUpdateInput) {
  const columns = Object.keys(changes) as (keyof QuoteUpdateInput)[];
  return [...columns, ...(changes.items ? MONEY : [])].some(
    (column) => !isSame(stored[column], known[column]) && !isSame(stored[column], changes[column]),
  );
}

/**
 * Writes the columns given, and with the lines the totals. Refused once the quote has left the states that can be edited. With
 * `known`, the quote as the user saw it, it throws `QuoteOutdated` in place of writing over what somebody else has made of one of
 * these columns since.
 */
export async function updateQuote(
  quoteId: string,
  changes: QuoteUpdateInput,
  known?: QuoteRecord,
): Promise<QuoteRecord> {
  let doing = 'fetch quote';
  let isOwn = false;
  try {
    const { after } = await conditionalUpdate<QuoteRecord>(
      {
        table: 'quotes',
        match: { id: quoteId },
        guard: ['status', 'updated_at'],
        change(stored) {
          isOwn = isOwnChange(stored);
          return changedColumns(stored, changes);
        },
      },
      async (stored) => {
        doing = 'update quote';
        const blocked = await explainStoredQuote('edit', stored);
        if (blocked) throw new QuoteChangeRefused(blocked);
        if (known && !isOwn && isOutdated(known, stored, changes)) throw new QuoteOutdated();
      },
    );
    confirmOwnChange(quoteId);
    return after;
  } catch (error) {
    if (error instanceof QuoteChangeRefused || error instanceof QuoteOutdated) throw error;
    throw failedTo(doing, error);
  }
}

/** Keeps the quote as history, with the reason. One that stands cancelled so already was this phone's, landed unheard. */
export async function cancelQuote(
  quoteId: string,
  companyId: string,
  cancelledBy: string | null | undefined,
  reason: string,
): Promise<void> {
  const cancellation_reason = reason.trim();
  if (!cancellation_reason) throw new Error('A cancellation reason is required');
  const now = nowIso();
  const wanted = { status: 'cancelled', cancelled_by: cancelledBy ?? null, cancellation_reason };
  const { data, error } = await supabase
    .from('quotes')
    .update({ ...wanted, cancelled_at: now, updated_at: now })
    .eq('id', quoteId)
    .eq('company_id', companyId)
    .in('status', statusesAllowing('cancel'))
    .select('id')
    .maybeSingle();
  if (data) return;
  if (error && !isOutcomeUnknown(error)) throw failedTo('cancel quotation', error);

  const quote = await fetchQuoteById(quoteId, companyId);
  if (quote && !differing(quote, wanted).length) return;
  const blocked = quote && (await explainStoredQuote('cancel', quote));
  if (blocked) throw new QuoteChangeRefused(blocked);
  const moved = quote ? 'It was just changed by somebody else. Open it again.' : 'Quote not found';
  throw failedTo('cancel quotation', error ?? moved);
}

export async function updateQuoteStatus(quoteId: string, status: string): Promise<QuoteRecord> {
  const { data, error } = await supabase
    .from('quotes')
    .update({ status, updated_at: nowIso() })
    .eq('id', quoteId)
    .select()
    .single<QuoteRecord>();
  if (error) throw failedTo('update quote status', error);
  return data;
}
