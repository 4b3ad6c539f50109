import { supabase } from '@/app/backend/client';
import { pickDefined } from '@/app/backend/columns';
import { commit } from '@/app/backend/commit/commit';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { answerOf, type Changed, insert, update, type Write } from '@/app/backend/commit/writes';
import { failedTo, isPassing } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { trying } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import type { QuoteCreateInput, QuoteDelivery, QuoteRecord, QuoteUpdateInput } from '../quoteRecords';
import { deriveQuoteHeaderTotals, linesOfQuote } from '../rules/lineArithmetic';
import { QuoteChangeRefused } from '../rules/quoteRefusals';
import { type QuoteAction, statusesAllowing } from '../rules/quoteStates';
import { approvalWrites, type Discounts, hasAsked } from './quoteApproval';
import { copiesOfLines } from './quoteItems';
import { explainStoredQuote } from './quoteReads';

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
  } satisfies Partial<QuoteRecord> & QuoteDelivery;
}

/**
 * The writes that create a draft quote, for a commit that does more, such as emptying the cart. The first one inserts the quote, and its
 * answer has the quote's number. With `discounts` they also request an approval of these.
 */
export async function quoteWrites(
  input: QuoteCreateInput & { id: string },
  discounts?: Discounts,
): Promise<[quote: Write, ...more: Write[]]> {
  const row = {
    ...newQuoteRow(input),
    id: input.id,
    discount_approval_status: input.discount_approval_status || undefined,
  };
  const quote = insert('quotes', row);
  const numbered = { ...row, quote_number: answerOf(quote, 'quote_number') };
  const [copies, request] = await Promise.all([
    copiesOfLines(input.company_id, input.id, row.items),
    discounts ? approvalWrites(numbered, input.created_by, discounts) : [],
  ]);
  return [quote, ...copies, ...request];
}

/**
 * No screen uses it yet.
 * Creates a draft quote with its lines. Calling it again with the same id creates no second one.
 */
export const createQuote = async (input: QuoteCreateInput): Promise<QuoteRecord> =>
  (await createQuoteAndAsk(input)).quote;

/** Creates a draft quote and requests an approval of its discounts. `isAsked` says whether there was anybody to ask. */
export function createQuoteAndAsk(input: QuoteCreateInput, discounts?: Discounts) {
  const draft = { ...input, id: input.id ?? newId() };
  const { company_id, quote_date, status, created_by, ...entered } = newQuoteRow(draft);
  const entry = {
    table: 'quotes',
    entered: { ...entered, id: draft.id },
    subject: ['customer_id', 'customer_name', 'items'],
  };
  return trying(
    'create quote',
    async () => {
      const { row, answers } = await commitRecord<QuoteRecord>(entry, () => quoteWrites(draft, discounts));
      return { quote: row, isAsked: hasAsked(answers) };
    },
    'Failed to create quote:',
  );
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

/** The coordinates and parts that belong to an address. An edit gives the whole address in one text, and they go. */
const NO_ADDRESS_PARTS = {
  delivery_floor: null,
  delivery_building_name: null,
  delivery_flat_no: null,
  delivery_landmark: null,
  delivery_area: null,
  delivery_city: null,
  delivery_pincode: null,
  delivery_latitude: null,
  delivery_longitude: null,
} satisfies Record<
  Exclude<keyof QuoteDelivery, (typeof EDITABLE)[number] | 'expected_delivery_date' | 'delivery_notes'>,
  null
>;

const PRICING = ['items', 'discount_amount', 'tax_percentage', 'freight_charges'] as const;

/** The lines and totals after an edit of the lines, the discount, the tax rate or the freight. Empty when none of these was edited. */
function repriced(stored: QuoteRecord, changes: QuoteUpdateInput) {
  if (PRICING.every((column) => changes[column] === undefined)) return {};
  const items = changes.items ?? linesOfQuote(stored);
  const { discount_amount, tax_percentage, freight_charges, ...sums } = deriveQuoteHeaderTotals(items, {
    discount_amount: changes.discount_amount,
    tax_percentage: changes.tax_percentage ?? stored.tax_percentage,
    freight_charges: changes.freight_charges ?? stored.freight_charges,
  });
  return {
    pricing: { items, discount_amount, tax_percentage, freight_charges },
    sums: { ...sums, final_price: sums.grand_total },
  };
}

/**
 * Saves the given columns, and new totals when the lines or prices have changed. Throws `QuoteChangeRefused` when the quote's status no
 * longer allows edits. `known` is the quote as the user saw it: when somebody else has changed one of these columns since, it throws
 * `ChangedMeanwhile` and writes nothing. The writes in `alongside` are done together with the edit or not at all.
 */
export async function updateQuote(
  quoteId: string,
  changes: QuoteUpdateInput,
  known?: QuoteRecord,
  alongside?: Write[],
): Promise<QuoteRecord> {
  const stored = known ?? (await trying('fetch quote', () => readQuote(quoteId)));
  const { customer_id, delivery_address } = changes;
  const { pricing, sums } = repriced(stored, changes);
  return whileOpenFor('edit', quoteId, 'update quote', (match) =>
    commitEdits<QuoteRecord>({
      table: 'quotes',
      match,
      edits: { ...pickDefined(changes, EDITABLE), ...pricing },
      stamps: {
        ...sums,
        ...(delivery_address !== undefined && NO_ADDRESS_PARTS),
        // The gate code and the like are the former customer's, and come back with them. No screen of the quote shows them.
        ...(stored.customer_id &&
          customer_id !== undefined && {
            delivery_notes: customer_id === stored.customer_id ? stored.delivery_notes : null,
          }),
      },
      alongside,
      known,
    }),
  );
}

const readQuote = async (id: string) =>
  (await supabase.from('quotes').select().eq('id', id).single<QuoteRecord>().throwOnError()).data;

/** Makes a change that the quote's status must allow. When it doesn't, throws `QuoteChangeRefused` with the explanation. */
async function whileOpenFor<Result>(
  action: QuoteAction,
  id: string,
  doing: string,
  change: (match: { id: string; status: string[] }) => Promise<Result>,
): Promise<Result> {
  try {
    return await change({ id, status: statusesAllowing(action) });
  } catch (error) {
    const quote = isPassing(error) ? null : await readQuote(id).catch(() => null);
    const blocked = quote && (await explainStoredQuote(action, quote));
    throw blocked ? new QuoteChangeRefused(blocked) : failedTo(doing, error);
  }
}

/** Cancels the quote and stores the reason. The row stays. */
export async function cancelQuote(
  quoteId: string,
  companyId: string,
  cancelledBy: string | null | undefined,
  reason: string,
): Promise<void> {
  const cancellation_reason = reason.trim();
  if (!cancellation_reason) throw new Error('A cancellation reason is required');
  const now = nowIso();
  const set = {
    status: 'cancelled',
    cancelled_at: now,
    cancelled_by: cancelledBy ?? null,
    cancellation_reason,
    updated_at: now,
  };
  await whileOpenFor('cancel', quoteId, 'cancel quotation', async (match) =>
    commit({ on: ['quotes', quoteId], typed: { cancel: cancellation_reason } }, async ({ earlier }) => {
      // An earlier press without an answer may have cancelled it already. Then its reason is corrected.
      const status = Object.hasOwn(Object(earlier?.typed), 'cancel')
        ? [...match.status, 'cancelled']
        : match.status;
      return [update('quotes', { ...match, status, company_id: companyId }, { set })];
    }),
  );
}

/** No screen uses it yet. */
export const updateQuoteStatus = (quoteId: string, status: string): Promise<QuoteRecord> =>
  trying('update quote status', async () => {
    const [{ after }] = await commit<[Changed<QuoteRecord>]>({ on: ['quotes', quoteId], typed: { status } }, [
      update('quotes', { id: quoteId }, { set: { status, updated_at: nowIso() } }),
    ]);
    return after;
  });
