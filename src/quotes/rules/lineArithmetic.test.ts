import type { QuoteLine } from '../quoteRecords';
import {
  deriveQuoteHeaderTotals,
  lineAmount,
  lineDiscount,
  lineDiscountPercent,
  recalcItem,
} from './lineArithmetic';

const line = (fields: Partial<QuoteLine>): QuoteLine => ({
  name: 'Oak table',
  quantity: 3,
  unit_price: 100,
  ...fields,
});

test.each<[string, Partial<QuoteLine>, number]>([
  ['a percentage wins over the amount', { discount_percentage: 10, discount_amount: 5 }, 30],
  ['an amount counts per unit', { discount_percentage: 0, discount_amount: 5 }, 15],
  ['more than everything is everything', { discount_percentage: 150 }, 300],
  ['an amount above the price too', { discount_amount: 120 }, 300],
  [
    'a negative percentage is nothing, and hides the amount',
    { discount_percentage: -5, discount_amount: 5 },
    0,
  ],
  ['nothing given', {}, 0],
])('discount of a line: %s', (_, fields, discount) => {
  expect(lineDiscount(line(fields))).toBe(discount);
});

test('a line is taxed on its discounted price, at its own rate when it has one, 0 included', () => {
  const discounted = line({ discount_amount: 10 });
  expect(recalcItem({ ...discounted, tax_percentage: 5 }, 18)).toMatchObject({
    tax_amount: 13.5,
    total: 283.5,
  });
  expect(recalcItem({ ...discounted, tax_percentage: 0 }, 18)).toMatchObject({ tax_amount: 0, total: 270 });
  expect(recalcItem(discounted, 10)).toMatchObject({ tax_amount: 27, total: 297 });
});

test('a line without a total costs its discounted price, a free one nothing', () => {
  expect(lineAmount(line({ discount_amount: 10 }))).toBe(270);
  expect(lineAmount(line({ discount_percentage: 100, total: 0 }))).toBe(0);
  expect(lineDiscountPercent(line({ quantity: 0, discount_amount: 10 }))).toBe(0);
});

describe('header totals', () => {
  const lines = [line({ discount_amount: 10, tax_amount: 13.5 }), line({ quantity: 1 })];

  test.each([
    [
      'follow the lines',
      lines,
      {},
      { discount_amount: 30, taxable_amount: 370, tax_amount: 13.5, grand_total: 383.5 },
    ],
    [
      'take a given discount, 0 included, and keep the taxes of the lines',
      lines,
      { discount_amount: 0, tax_percentage: 18, freight_charges: 50 },
      { taxable_amount: 400, tax_percentage: 18, tax_amount: 13.5, grand_total: 463.5 },
    ],
    [
      'tax the whole where no line carries tax',
      [line({})],
      { tax_percentage: 5, discount_amount: 100 },
      { taxable_amount: 200, tax_amount: 10, grand_total: 210 },
    ],
    [
      'may fall below nothing',
      [line({})],
      { discount_amount: 400 },
      { taxable_amount: -100, grand_total: -100 },
    ],
    ['of no lines', [], {}, { original_price: 0, discount_amount: 0, grand_total: 0 }],
  ])('%s', (_, items, options, totals) => {
    expect(deriveQuoteHeaderTotals(items, options)).toMatchObject(totals);
  });
});
