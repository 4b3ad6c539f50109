import { derivedId } from '@/app/backend/ids';
import { withTimeout } from '@/app/backend/requests';
import type { QuoteLine, QuoteRecord } from '@/quotes/quoteRecords';
import { sameTerms } from '@/quotes/rules/discountVerdicts';
import { linesOfQuote } from '@/quotes/rules/lineArithmetic';
import { fetchQuoteById, fetchQuoteOfCartLine } from '@/quotes/service/quoteReads';
import { confirm, showAlert } from '@/ui/asking/alerts';

const holds = (quote: QuoteRecord, lines: readonly QuoteLine[]) =>
  linesOfQuote(quote).length === lines.length &&
  linesOfQuote(quote).every((line, index) => {
    const other = lines[index];
    return other && sameTerms(line, other) && line.quantity === other.quantity;
  });

/**
 * The id of the quote that a cart becomes. It follows from the cart's oldest line, so every phone finds the same one, also after
 * a restart. Where the cart has a quote that can't simply be sent again, the user decides; null when nothing is to be written.
 */
export async function quoteIdOfCart(
  lines: readonly QuoteLine[],
  companyId: string,
  userId: string,
): Promise<string | null> {
  const oldest = lines[0]?.cart_line_id;
  if (!oldest) return null;
  const firstId = derivedId(oldest, 'quote');
  // Somebody may have taken that line out of the quote since.
  const looks = [fetchQuoteOfCartLine(oldest, companyId, userId), fetchQuoteById(firstId, companyId)];
  const earlier = (await withTimeout(Promise.all(looks), undefined, 'Quote')).find(Boolean);
  if (!earlier) return firstId;

  const quoted = `This cart was already saved as ${earlier.quote_number}`;
  if (earlier.status === 'cancelled') {
    const again = await confirm(
      'Quote cancelled',
      `${quoted}, which has been cancelled since.`,
      'Create a new quote',
    );
    return again ? derivedId(earlier.id, 'quote') : null;
  }
  if (holds(earlier, lines)) return earlier.id;
  if (earlier.status === 'draft') {
    const replace = await confirm(
      'Already quoted',
      `${quoted}, with other items or prices.`,
      'Replace its items',
    );
    return replace ? earlier.id : null;
  }
  showAlert(
    'Already quoted',
    `${quoted}, which is no longer a draft. Remove its items from the cart to quote the rest.`,
  );
  return null;
}
