/*
 * Checks the text that a customer gets for a quotation, from line amounts through tax and totals
 * to the gaps left by missing values. The header totals are derived from the lines by the app's
 * own arithmetic, so these tests cover that arithmetic and the wording together.
 */
import type { QuoteHeaderOptions, QuoteLine, QuoteRecord } from '@/quotes/quoteRecords';
import { deriveQuoteHeaderTotals, recalcItem } from '../rules/lineArithmetic';
import { quoteMessage } from './quoteMessage';

/**
 * `rest` is spread last, so a test can override a derived total as well as a plain field.
 */
const quote = (items: QuoteLine[], options: QuoteHeaderOptions = {}, rest: Partial<QuoteRecord> = {}) =>
  ({
    quote_number: 'QT-2026-00042',
    customer_name: 'Aisha Rahman',
    valid_until: '2026-03-05',
    items,
    ...deriveQuoteHeaderTotals(items, options),
    ...rest,
  }) as QuoteRecord;

/**
 * The discount is per unit: 2 × 1,000 less 2 × 100 leaves 1,800, and 5% tax of 90 makes 1,890.
 */
const sofa = recalcItem({
  name: 'Luna Sofa',
  quantity: 2,
  unit_price: 1000,
  discount_amount: 100,
  tax_percentage: 5,
});

test('the customer reads what each line costs and how the total comes about', () => {
  // A full discount brings this line to zero, yet it stays listed. In the totals, 2,250 − 450 + 90
  // + 60 gives 1,950.
  const lamp = recalcItem({ name: 'Floor Lamp', quantity: 1, unit_price: 250, discount_percentage: 100 });
  expect(quoteMessage(quote([sofa, lamp], { freight_charges: 60 }))).toBe(`📝 *Quote QT-2026-00042*

Dear Aisha Rahman,

Here's your quotation:

1. Luna Sofa x2 - AED\u00A01,890.00
2. Floor Lamp x1 - AED\u00A00.00

------------------------
Subtotal: AED\u00A02,250.00
Discount: -AED\u00A0450.00
Tax: AED\u00A090.00
Freight: AED\u00A060.00
*Grand Total: AED\u00A01,950.00*
------------------------

Valid until: 05 Mar 2026

Thank you for your business!`);
});

// 5% of the taxable 1,800 is the 90 charged, so the rate is named; 18% would be 324, so it is left
// out.
test.each([
  ['the rate of the whole quote', { tax_percentage: 5 }, 'Tax (5%): AED\u00A090.00'],
  ['not a rate that the lines do not follow', { tax_percentage: 18 }, 'Tax: AED\u00A090.00'],
])('the tax names %s', (_, options, line) => {
  expect(quoteMessage(quote([sofa], options)).split('\n')).toContain(line);
});

// A stored total of zero counts as none, like undefined, and the computed 1,890 is shown.
test.each([
  [1850, '1,850.00'],
  [0, '1,890.00'],
  [undefined, '1,890.00'],
])('where the office has stored the total %s, %s is to pay', (grand_total, shown) => {
  expect(quoteMessage(quote([sofa], {}, { grand_total }))).toContain(`*Grand Total: AED\u00A0${shown}*`);
});

test('what is missing leaves its line empty', () => {
  const text = quoteMessage(
    quote([], {}, { quote_number: undefined, customer_name: null, valid_until: null }),
  );
  expect(text).toContain('*Quote*');
  expect(text).toContain('Dear Customer,');
  // Discount, tax and freight each leave an empty line here, hence four line breaks in a row.
  expect(text).toContain('Subtotal: AED\u00A00.00\n\n\n\n*Grand Total: AED\u00A00.00*');
  expect(text).toContain('Valid until: N/A');
});
