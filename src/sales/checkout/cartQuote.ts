import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { causeOf } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { withTimeout } from '@/app/backend/requests';
import type { QuoteCreateInput, QuoteLine, QuoteRecord } from '@/quotes/quoteRecords';
import { sameTerms } from '@/quotes/rules/discountVerdicts';
import { linesOfQuote } from '@/quotes/rules/lineArithmetic';
import { fetchQuoteById, fetchQuoteOfCartLine } from '@/quotes/service/quoteReads';
import { createQuote, replaceDraft } from '@/quotes/service/quotes';
import { confirm, showAlert } from '@/ui/asking/alerts';

const holds = (quote: QuoteRecord, lines: readonly QuoteLine[]) =>
  linesOfQuote(quote).length === lines.length &&
  linesOfQuote(quote).every((line, index) => {
    const other = lines[index];
    return other && sameTerms(line, other) && line.quantity === other.quantity;
  });

const inTime = <T>(request: Promise<T>, ms?: number) => withTimeout(request, ms, 'Quote');
const WRITE_LIMIT_MS = 30_000;

/**
 * Saves a cart as a quote, once. Its id follows from the cart's oldest line, so every phone finds the same one, also after a
 * restart. Where the cart has a quote that can't simply be sent again, the user decides; null when nothing is to be written.
 */
export async function quoteCart(quote: QuoteCreateInput): Promise<QuoteRecord | null> {
  const { company_id, created_by, items = [] } = quote;
  const oldest = items[0]?.cart_line_id;
  if (!oldest) return null;
  const create = (id: string) => inTime(createQuote({ ...quote, id }), WRITE_LIMIT_MS);
  const firstId = derivedId(oldest, 'quote');
  // Somebody may have taken that line out of the quote since.
  const looks = [
    fetchQuoteOfCartLine(oldest, company_id, created_by ?? ''),
    fetchQuoteById(firstId, company_id),
  ];
  const earlier = (await inTime(Promise.all(looks))).find(Boolean);
  if (!earlier) return create(firstId);

  const quoted = `This cart was already saved as ${earlier.quote_number}`;
  if (earlier.status === 'cancelled') {
    const again = await confirm(
      'Quote cancelled',
      `${quoted}, which has been cancelled since.`,
      'Create a new quote',
    );
    return again ? create(derivedId(earlier.id, 'quote')) : null;
  }
  if (holds(earlier, items)) {
    return create(earlier.id).catch((error) => {
      if (!causeOf(error, AlreadyRecorded)) throw error;
      showAlert(
        'Already quoted',
        `${quoted}. What else you entered now is not in it: open the quote to change it.`,
      );
      return earlier;
    });
  }
  if (earlier.status === 'draft') {
    const replace = await confirm(
      'Already quoted',
      `${quoted}, with other items or prices.`,
      'Replace its items',
    );
    return replace ? inTime(replaceDraft(earlier.id, quote), WRITE_LIMIT_MS) : null;
  }
  showAlert(
    'Already quoted',
    `${quoted}, which is no longer a draft. Remove its items from the cart to quote the rest.`,
  );
  return null;
}
