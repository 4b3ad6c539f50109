import { setTenantCurrency } from '@/app/company/tenantCurrency';
import { formatCurrency, formatCurrencyCompact, parseCurrency, roundToCents } from './money';

afterEach(() => setTenantCurrency(null));

test.each([
  [1234.5, undefined, 'AED 1,234.50'],
  [-50, 'USD', 'USD -50.00'],
  [-0.001, 'USD', 'USD 0.00'],
  [1234567.5, 'INR', '₹ 12,34,567.50'],
  [null, ' ', 'AED 0.00'],
  [Number.NaN, 'SAR', 'SAR 0.00'],
])('formatCurrency(%p, %j) is %j', (amount, code, expected) => {
  expect(formatCurrency(amount, code)).toBe(expected);
});

test("an amount without a currency of its own takes the company's", () => {
  setTenantCurrency('INR');
  expect(formatCurrency(150000)).toBe('₹ 1,50,000.00');
  expect(formatCurrency(150000, 'AED')).toBe('AED 150,000.00');
  setTenantCurrency('');
  expect(formatCurrency(1)).toBe('AED 1.00');
});

test.each([
  [2_400_000, 'AED 2.4M'],
  [999_999, 'AED 1000.0K'],
  [1_150_000, 'AED 1.2M'],
  [1_150, 'AED 1.2K'],
  [1_000, 'AED 1.0K'],
  [999.5, 'AED 1000'],
  [999, 'AED 999'],
  [-5_000, 'AED -5000'],
  [-0.2, 'AED 0'],
  [undefined, 'AED 0'],
])('formatCurrencyCompact(%p) is %j', (amount, expected) => {
  expect(formatCurrencyCompact(amount)).toBe(expected);
});

test.each([
  ['AED 1,234.50', 1234.5],
  ['-12', -12],
  ['none', 0],
])('parseCurrency(%j) is %p', (text, expected) => {
  expect(parseCurrency(text)).toBe(expected);
});

test.each([
  [1299.1 + 1299.1 * 0.05, 1364.06],
  [8.345, 8.35],
  [1000.005 - 1000, 0.01],
  [1234567.005, 1234567.01],
  [2.344999, 2.34],
  [-1e-9, 0],
])('%d is %d to the cent', (amount, rounded) => expect(roundToCents(amount)).toBe(rounded));
