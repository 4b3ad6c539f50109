import { shiftIsoDate } from '@/app/company/tenantClock';
import type { QuoteHeaderOptions, QuoteLine, QuoteRecord, QuoteUpdateInput } from '@/quotes/quoteRecords';
import { LARGEST_AMOUNT } from '@/ui/fields/typedNumber';
import { deriveQuoteHeaderTotals, linesOfQuote, quoteTotals } from '../rules/lineArithmetic';

export const VALIDITY_DAYS = [7, 14, 30] as const;

export interface DraftLine {
  /** React's key: lines have no id of their own. */
  key: string;
  line: QuoteLine;
}

/** The contents of the quote form. */
export interface QuoteDraft {
  lines: DraftLine[];
  /** A line was changed, added or removed since the quote was loaded. */
  touched: boolean;
  customer: { id: string | null; name: string | null };
  validUntil: string;
  /** Null while the quote's own date holds. */
  validityDays: number | null;
  notes: string;
  delivery: 'pickup' | 'delivery';
  address: string;
  mobile: string;
}

export const WALK_IN = { id: null, name: null };

export const draftLine = (line: QuoteLine): DraftLine => ({ key: Math.random().toString(36).slice(2), line });

export const emptyDraft = (today: string): QuoteDraft => ({
  lines: [],
  touched: false,
  customer: WALK_IN,
  validUntil: shiftIsoDate(today, 7),
  validityDays: 7,
  notes: '',
  delivery: 'pickup',
  address: '',
  mobile: '',
});

/**
 * The delivery address as the driver gets to read it (`internal.delivery_place` in the local backend). Its parts have no fields of their own
 * in this form: when the address is changed, they are cleared.
 */
function wholeAddress(quote: QuoteRecord): string {
  const address = quote.delivery_address ?? '';
  const floor = quote.delivery_floor ?? '';
  const region = [quote.delivery_area, quote.delivery_city, quote.delivery_pincode];
  return [
    quote.delivery_flat_no,
    quote.delivery_building_name,
    /^\w{1,4}$/.test(floor) ? `Floor ${floor}` : floor,
    address,
    quote.delivery_landmark,
    ...region.filter((part) => part && !address.includes(part)),
  ]
    .filter(Boolean)
    .join(', ');
}

export function draftOf(quote: QuoteRecord, today: string): QuoteDraft {
  return {
    ...emptyDraft(today),
    lines: linesOfQuote(quote).map((line) =>
      draftLine(line.product_id ? line : { ...line, is_custom: line.is_custom ?? true }),
    ),
    customer: { id: quote.customer_id, name: quote.customer_name || quote.customer?.name || null },
    ...(quote.valid_until && { validUntil: quote.valid_until, validityDays: null }),
    notes: quote.notes ?? '',
    delivery: quote.delivery_type === 'delivery' ? 'delivery' : 'pickup',
    address: wholeAddress(quote),
    mobile: quote.delivery_mobile ?? '',
  };
}

/**
 * The draft for the chosen customer. Address and number of the stored quote are its customer's, and go and come back with them, or the
 * driver would be sent to somebody else's home. What was typed here stays.
 */
export function withCustomer(
  draft: QuoteDraft,
  customer: QuoteDraft['customer'],
  stored: QuoteRecord | null,
): QuoteDraft {
  if (!stored?.customer_id) return { ...draft, customer };
  const place = ({ id }: QuoteDraft['customer']) =>
    id === stored.customer_id ? draftOf(stored, '') : { address: '', mobile: '' };
  const [before, after] = [place(draft.customer), place(customer)];
  return {
    ...draft,
    customer,
    address: draft.address === before.address ? after.address : draft.address,
    mobile: draft.mobile === before.mobile ? after.mobile : draft.mobile,
  };
}

export const linesOf = (draft: QuoteDraft) => draft.lines.map(({ line }) => line);

const carryTax = (lines: readonly QuoteLine[]) => lines.some((line) => (line.tax_amount ?? 0) > 0);

/**
 * The discount and tax rate to save with an edit. A quote whose lines were not touched keeps its discount, which may differ from that
 * of its lines. When the tax was taken off all lines, the quote's own rate becomes 0, or it would bring the tax back.
 */
export function headerOptions(draft: QuoteDraft, stored: QuoteRecord | null): QuoteHeaderOptions {
  if (!stored) return {};
  const taxRemoved = carryTax(linesOfQuote(stored)) && !carryTax(linesOf(draft));
  return {
    ...(!draft.touched && { discount_amount: stored.discount_amount }),
    ...(taxRemoved && { tax_percentage: 0 }),
  };
}

/** The totals as they will be stored. */
export const totalsToStore = (draft: QuoteDraft, stored: QuoteRecord | null) =>
  deriveQuoteHeaderTotals(linesOf(draft), {
    tax_percentage: stored?.tax_percentage,
    freight_charges: stored?.freight_charges,
    ...headerOptions(draft, stored),
  });

/** The columns that are written both for a new quote and for an edit. */
export function columnsToStore(draft: QuoteDraft) {
  const delivered = draft.delivery === 'delivery';
  return {
    items: linesOf(draft),
    customer_id: draft.customer.id,
    customer_name: draft.customer.name,
    valid_until: draft.validUntil,
    notes: draft.notes.trim() || null,
    delivery_type: draft.delivery,
    delivery_address: (delivered && draft.address.trim()) || null,
    delivery_mobile: (delivered && draft.mobile.trim()) || null,
  };
}

/** The columns that an edit of a stored quote writes. An expired quote that is valid again counts as sent. */
export const editToStore = (draft: QuoteDraft, stored: QuoteRecord, today: string): QuoteUpdateInput => ({
  ...columnsToStore(draft),
  ...(stored.status === 'expired' && draft.validUntil >= today && { status: 'sent' }),
});

/** The first thing that is missing, as the title and text of an alert. Null when the draft can be saved. */
export function missingIn(draft: QuoteDraft): [title: string, message: string] | null {
  const lines = linesOf(draft);
  if (!lines.length) return ['Add Items', 'Add at least one item to the quote.'];
  if (lines.some(({ name }) => !name.trim())) return ['Missing Name', 'Every item needs a name.'];
  if (lines.some(({ quantity }) => !(quantity > 0))) {
    return ['Invalid Quantity', 'Every item needs a quantity greater than zero.'];
  }
  if (quoteTotals(lines).subtotal > LARGEST_AMOUNT)
    return ['Amount Too Large', 'Check the quantities and prices.'];
  return null;
}
