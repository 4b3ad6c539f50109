import { supabase } from '@/app/backend/client';
import { failedTo, isDuplicate, isOutcomeUnknown } from '@/app/backend/failures';
import { isChangedAt, nowIso } from '@/app/backend/writing/changeTime';
import { tenantToday } from '@/app/company/tenantClock';
import type { QuoteCreateInput, QuoteRecord, QuoteUpdateInput } from '../quoteRecords';
import { deriveQuoteHeaderTotals, linesOfQuote } from '../rules/lineArithmetic';
import { QuoteCancelled, QuoteChangeRefused, QuoteOutdated } from '../rules/quoteRefusals';
import { type QuoteAction, statusesAllowing } from '../rules/quoteStates';
import { copyQuoteItems } from './quoteItems';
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
 * Writes a draft quote with its lines; the backend numbers it. With an id of its own a quote survives a lost answer: the draft
 * that was written takes over what is sent now. Once the signal is given, nothing more is written.
 */
export async function createQuote(
  input: QuoteCreateInput,
  signal = new AbortController().signal,
): Promise<QuoteRecord> {
  const row = newQuoteRow(input);
  const approval = input.discount_approval_status || null;
  const first = await supabase
    .from('quotes')
    .insert({
      ...row,
      ...(input.id && { id: input.id }),
      ...(approval && { discount_approval_status: approval }),
    })
    .select()
    .abortSignal(signal)
    .single<QuoteRecord>();

  const perhapsWritten = isDuplicate(first.error) || (first.error && isOutcomeUnknown(first.error));
  const writtenId = perhapsWritten ? input.id : undefined;
  const { data: quote, error } = writtenId
    ? await writeAgain(writtenId, { ...row, discount_approval_status: approval }, signal)
    : first;
  if (!quote) {
    const failure = error ?? first.error;
    console.error('Failed to create quote:', failure?.code, failure?.details, failure?.hint);
    throw failedTo('create quote', failure);
  }
  if (quote.status === 'cancelled') throw new QuoteCancelled(quote.quote_number);
  if (writtenId) await supabase.from('quote_items').delete().eq('quote_id', quote.id).abortSignal(signal);
  await copyQuoteItems(quote.company_id, quote.id, quote.items, signal);
  return quote;
}

/** Brings the draft up to what is sent now. A quote that has moved on since stays as it is. */
async function writeAgain(
  id: string,
  row: { company_id: string } & Record<string, unknown>,
  signal: AbortSignal,
) {
  const written = await supabase
    .from('quotes')
    .update({ ...row, updated_at: nowIso() })
    .eq('id', id)
    .eq('company_id', row.company_id)
    .eq('status', 'draft')
    .select()
    .abortSignal(signal)
    .maybeSingle<QuoteRecord>();
  if (written.data || written.error) return written;
  return supabase
    .from('quotes')
    .select()
    .eq('id', id)
    .eq('company_id', row.company_id)
    .maybeSingle<QuoteRecord>();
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

function changedColumns(stored: QuoteRecord, changes: QuoteUpdateInput) {
  const items = changes.items ?? linesOfQuote(stored);
  const totals = deriveQuoteHeaderTotals(items, {
    discount_amount: changes.discount_amount,
    tax_percentage: changes.tax_percentage ?? stored.tax_percentage,
    freight_charges: changes.freight_charges ?? stored.freight_charges,
  });
  const given = EDITABLE.filter((column) => changes[column] !== undefined);
  const moved =
    changes.delivery_address !== undefined && changes.delivery_address !== stored.delivery_address;
  return {
    items,
    ...totals,
    final_price: totals.grand_total,
    ...Object.fromEntries(given.map((column) => [column, changes[column]])),
    // The point on the map belongs to the old address.
    ...(moved && { delivery_latitude: null, delivery_longitude: null }),
    updated_at: nowIso(),
  };
}

/**
 * Rewrites a quote's lines, totals and the columns given. Refused once the quote has left the states that can be edited,
 * also when that happens between the read and the write. With `known`, the quote as the user saw it, it throws `QuoteOutdated`
 * in place of writing over what somebody else has saved since.
 */
export async function updateQuote(
  quoteId: string,
  changes: QuoteUpdateInput,
  known?: Pick<QuoteRecord, 'updated_at'>,
): Promise<QuoteRecord> {
  const read = await supabase.from('quotes').select().eq('id', quoteId).single<QuoteRecord>();
  if (read.error) throw failedTo('fetch quote', read.error);
  const stored = read.data;
  const blocked = await explainStoredQuote('edit', stored);
  if (blocked) throw new QuoteChangeRefused(blocked);
  if (known && !isChangedAt(stored, known.updated_at)) throw new QuoteOutdated();

  const { data, error } = await supabase
    .from('quotes')
    .update(changedColumns(stored, changes))
    .eq('id', quoteId)
    .eq('company_id', stored.company_id)
    .eq('status', stored.status)
    .eq('updated_at', stored.updated_at)
    .select()
    .maybeSingle<QuoteRecord>();
  if (error) throw failedTo('update quote', error);
  return data ?? refuseChange('edit', quoteId, stored.company_id, 'update quote');
}

/** Keeps the quote as history, with the reason. */
export async function cancelQuote(
  quoteId: string,
  companyId: string,
  cancelledBy: string | null | undefined,
  reason: string,
): Promise<void> {
  const cancellation_reason = reason.trim();
  if (!cancellation_reason) throw new Error('A cancellation reason is required');
  const now = nowIso();
  const { data, error } = await supabase
    .from('quotes')
    .update({
      status: 'cancelled',
      cancelled_at: now,
      cancelled_by: cancelledBy ?? null,
      cancellation_reason,
      updated_at: now,
    })
    .eq('id', quoteId)
    .eq('company_id', companyId)
    .in('status', statusesAllowing('cancel'))
    .select('id')
    .maybeSingle();
  if (error) throw failedTo('cancel quotation', error);
  if (!data) await refuseChange('cancel', quoteId, companyId, 'cancel quotation');
}

/** A write that met no row: the quote has moved on since it was read, and what it is now says why. */
async function refuseChange(
  action: QuoteAction,
  quoteId: string,
  companyId: string,
  doing: string,
): Promise<never> {
  const quote = await fetchQuoteById(quoteId, companyId);
  const blocked = quote && (await explainStoredQuote(action, quote));
  if (blocked) throw new QuoteChangeRefused(blocked);
  throw failedTo(doing, quote ? 'It was just changed by somebody else. Open it again.' : 'Quote not found');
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
