/*
 * Checks that the summary card shows a discount when a quote's grand total is lower than its lines
 * add up to.
 */
import { render, screen } from '@testing-library/react-native';
import type { QuoteRecord } from '../quoteRecords';
import { deriveQuoteHeaderTotals, recalcItem } from '../rules/lineArithmetic';
import { QuoteSummaryCard } from './QuoteCards';

// 1299.10 plus 5 % tax is 1364.055; less the total of 1350 that leaves 14.055, shown as 14.06.
// `grand_total` must come after the spread, or the derived total would replace 1350.
test('a total that the office has rounded off stands below the discount that makes it', () => {
  const items = [recalcItem({ name: 'Table', quantity: 1, unit_price: 1299.1, tax_percentage: 5 })];
  const quote = { items, ...deriveQuoteHeaderTotals(items, {}), grand_total: 1350 } as QuoteRecord;
  render(<QuoteSummaryCard quote={quote} />);
  expect(screen.getByText(/14\.06/)).toBeTruthy();
});
