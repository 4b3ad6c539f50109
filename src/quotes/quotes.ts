import { supabase } from '@/app/backend';
import { isDuplicate } from '@/app/failures';
import { tenantToday } from '@/app/tenantClock';
import { deriveQuoteHeaderTotals } from './lineArithmetic';
import { copyQuoteItems } from './quoteItems';
import type { QuoteCreateInput, QuoteRecord } from './quoteRecords';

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
 * Writes a draft quote with its lines; the backend numbers it. With an id of its own the quote can be sent again after a
 * lost answer: the draft that was written then takes over what is sent now.
 */
export async function createQuote(input: QuoteCreateInput): Promise<QuoteRecord> {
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
    .single<QuoteRecord>();

  const writtenId = isDuplicate(first.error) ? input.id : undefined;
  const { data: quote, error } = writtenId
    ? await writeAgain(writtenId, { ...row, discount_approval_status: approval })
    : first;
  if (!quote) {
    const failure = error ?? first.error;
    console.error('Failed to create quote:', failure?.code, failure?.details, failure?.hint);
    throw new Error(`Failed to create quote: ${failure?.message}`);
  }
  if (writtenId) await supabase.from('quote_items').delete().eq('quote_id', quote.id);
  await copyQuoteItems(quote.company_id, quote.id, row.items);
  return quote;
}

/** Brings the draft up to what is sent now. A quote that has moved on since stays as it is. */
async function writeAgain(id: string, row: { company_id: string } & Record<string, unknown>) {
  const written = await supabase
    .from('quotes')
    .update({ ...row, updated_at: new Date().toISOString() })
    .eq('id', id)
    .eq('company_id', row.company_id)
    .eq('status', 'draft')
    .select()
    .maybeSingle<QuoteRecord>();
  if (written.data || written.error) return written;
  return supabase
    .from('quotes')
    .select()
    .eq('id', id)
    .eq('company_id', row.company_id)
    .maybeSingle<QuoteRecord>();
}
