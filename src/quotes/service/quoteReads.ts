import { supabase } from '@/app/backend/client';
import { failedTo, isNoNetwork } from '@/app/backend/failures';
import type { QuoteLine, QuoteRecord } from '../quoteRecords';
import { type BlockedExplanation, explainBlocked } from '../rules/blockedExplanations';
import { linesOfQuote } from '../rules/lineArithmetic';
import type { QuoteAction, QuoteActionContext } from '../rules/quoteStates';

export const QUOTE_CUSTOMER = 'customer:customers!customer_id(id, name, email, phone)';
export const QUOTE_CREATOR = 'created_by_user:users!quotes_created_by_fkey(id, name)';

/** The quote with its customer and creator, or null when the company has no such quote. */
export async function fetchQuoteById(quoteId: string, companyId: string): Promise<QuoteRecord | null> {
  const read = (columns: string) =>
    supabase
      .from('quotes')
      .select(columns)
      .eq('id', quoteId)
      .eq('company_id', companyId)
      .maybeSingle<QuoteRecord>();
  let answer = await read(`*, ${QUOTE_CUSTOMER}, ${QUOTE_CREATOR}`);
  if (answer.error && !isNoNetwork(answer.error)) answer = await read(`*, ${QUOTE_CUSTOMER}`);
  if (answer.error) throw failedTo('fetch quote', answer.error);
  return answer.data && { ...answer.data, created_by_user: answer.data.created_by_user ?? null };
}

export interface QuoteOrder {
  id: string;
  order_number: string;
}

/** The one order that a quote can have. */
const orderOf = (quoteId: string, companyId: string) =>
  supabase
    .from('sales_orders')
    .select('id, order_number')
    .eq('quote_id', quoteId)
    .eq('company_id', companyId)
    .limit(1)
    .maybeSingle<QuoteOrder>();

/** The order made from the quote, null also when it can't be read. */
export const fetchOrderForQuote = async (quoteId: string, companyId: string): Promise<QuoteOrder | null> =>
  (await orderOf(quoteId, companyId)).data;

export interface OpenQuote {
  id: string;
  quote_number: string | null;
  grand_total: number;
  status: string;
  quote_date: string;
}

/** The customer's latest quotes that may still become an order. */
export async function findOpenQuotesForCustomer(
  companyId: string,
  customerId: string,
  opportunityId?: string | null,
): Promise<OpenQuote[]> {
  let query = supabase
    .from('quotes')
    .select('id, quote_number, grand_total, status, quote_date')
    .eq('company_id', companyId)
    .eq('customer_id', customerId)
    .in('status', ['draft', 'sent', 'viewed', 'accepted']);
  if (opportunityId) query = query.eq('opportunity_id', opportunityId);
  const { data } = await query
    .order('quote_date', { ascending: false })
    .order('created_at', { ascending: false })
    .limit(10);
  return data ?? [];
}

interface LaterOrder {
  order_number: string;
  quote_id: string | null;
  items: { name: string; product_id: string | null; delivery_status: string | null }[];
}

/** A made-to-order piece is known by its name alone. */
const goodsOf = ({ product_id, name }: Pick<QuoteLine, 'product_id' | 'name'>) => product_id || name;

/**
 * What the customer has ordered since the quote was made: the latest order line with something of the quote, else the latest of all, since
 * a colleague may have quoted an alternative. Undefined when there is none.
 */
export async function findOrderedSince(quote: QuoteRecord) {
  if (!quote.customer_id) return;
  const { data } = await supabase
    .from('sales_orders')
    .select<string, LaterOrder>(
      'order_number, quote_id, items:sales_order_items(name, product_id, delivery_status)',
    )
    .match({ company_id: quote.company_id, customer_id: quote.customer_id })
    .neq('status', 'cancelled')
    .gt('created_at', quote.created_at)
    .order('created_at', { ascending: false })
    .throwOnError();
  const quoted = linesOfQuote(quote).map(goodsOf);
  const ordered = data
    // An earlier press whose answer got lost may have converted this quote itself.
    .filter(({ quote_id }) => quote_id !== quote.id)
    .flatMap(({ order_number, items }) => items.map((line) => ({ ...line, order_number })))
    .filter(({ delivery_status }) => delivery_status !== 'cancelled');
  return ordered.find((line) => quoted.includes(goodsOf(line))) ?? ordered[0];
}

/** The facts about the quote that decide which actions are allowed. */
export const quoteFacts = (quote: QuoteRecord, order: QuoteOrder | null): QuoteActionContext => ({
  status: quote.status || 'draft',
  convertedOrderId: order?.id ?? null,
  convertedOrderNumber: order?.order_number ?? null,
  discountApprovalStatus: quote.discount_approval_status || null,
  validUntil: quote.valid_until || null,
});

/** Why the quote as it is stored refuses the action, with the order that came of it; null when it doesn't. */
export async function explainStoredQuote(
  action: QuoteAction,
  quote: QuoteRecord,
): Promise<BlockedExplanation | null> {
  const order = quote.status === 'converted' ? await fetchOrderForQuote(quote.id, quote.company_id) : null;
  return explainBlocked(action, quoteFacts(quote, order));
}
