import { quoteDay } from '@/quotes/dayText';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { formatCurrency } from '@/ui/amounts/money';
import { shownDiscount, shownLineTotals, shownTotal } from '../rules/cents';
import { linesOfQuote } from '../rules/lineArithmetic';

/** "Tax (5%)", but without a rate that does not give the tax: lines can be taxed each at its own. */
export function taxLabel({ taxable_amount, tax_percentage, tax_amount }: QuoteRecord): string {
  const byRate = (taxable_amount * tax_percentage) / 100;
  return Math.abs(byRate - tax_amount) < 0.01 ? `Tax (${tax_percentage}%)` : 'Tax';
}

export const quoteTitle = ({ quote_number }: QuoteRecord) => `Quote ${quote_number ?? ''}`.trim();

/** The quotation as the customer gets it; the asterisks print bold in a chat. */
export function quoteMessage(quote: QuoteRecord): string {
  const rule = '-'.repeat(24);
  const totals = shownLineTotals(quote);
  const whenAny = (amount: number, text: string) => (amount > 0 ? text + formatCurrency(amount) : '');
  return [
    `📝 *${quoteTitle(quote)}*`,
    '',
    `Dear ${quote.customer_name || 'Customer'},`,
    '',
    "Here's your quotation:",
    '',
    linesOfQuote(quote)
      .map((line, index) => `${index + 1}. ${line.name} x${line.quantity} - ${formatCurrency(totals[index])}`)
      .join('\n'),
    '',
    rule,
    `Subtotal: ${formatCurrency(quote.original_price)}`,
    whenAny(shownDiscount(quote), 'Discount: -'),
    whenAny(quote.tax_amount, `${taxLabel(quote)}: `),
    whenAny(quote.freight_charges, 'Freight: '),
    `*Grand Total: ${formatCurrency(shownTotal(quote))}*`,
    rule,
    '',
    `Valid until: ${quote.valid_until ? quoteDay(quote.valid_until) : 'N/A'}`,
    '',
    'Thank you for your business!',
  ].join('\n');
}
