/*
 * Pins down how amounts are written, read back and rounded, mostly at the edges: halves, negative
 * zero, missing values and binary traces.
 */
import { setTenantCurrency } from '@/app/company/tenantCurrency';
import { formatCurrency, formatCurrencyCompact, parseCurrency, roundToCents, roundToCoin } from './money';

// The company's currency outlives a test; left set, it would change the AED results of others.
afterEach(() => setTenantCurrency(null));

test.each([
  [1234.5, undefined, 'AED\u00A01,234.50'],
  [-50, 'USD', 'USD\u00A0-50.00'],
  [-0.001, 'USD', 'USD\u00A00.00'],
  [1234567.5, 'INR', '₹\u00A012,34,567.50'],
  [null, ' ', 'AED\u00A00.00'],
  [Number.NaN, 'SAR', 'SAR\u00A00.00'],
])('formatCurrency(%p, %j) is %j', (amount, code, expected) => {
  expect(formatCurrency(amount, code)).toBe(expected);
});

test("an amount without a currency of its own takes the company's", () => {
  setTenantCurrency('INR');
  expect(formatCurrency(150000)).toBe('₹\u00A01,50,000.00');
  expect(formatCurrency(150000, 'AED')).toBe('AED\u00A0150,000.00');
  setTenantCurrency('');
  expect(formatCurrency(1)).toBe('AED\u00A01.00');
});

// 999,999 is under a million, so it counts 9,999.99 tenths of a thousand, rounds to 10,000 and
// reads 1000.0K.
test.each([
  [2_400_000, 'AED\u00A02.4M'],
  [999_999, 'AED\u00A01000.0K'],
  [1_150_000, 'AED\u00A01.2M'],
  [1_150, 'AED\u00A01.2K'],
  [1_000, 'AED\u00A01.0K'],
  [999.5, 'AED\u00A01000'],
  [999, 'AED\u00A0999'],
  [-5_000, 'AED\u00A0-5000'],
  [-0.2, 'AED\u00A00'],
  [undefined, 'AED\u00A00'],
])('formatCurrencyCompact(%p) is %j', (amount, expected) => {
  expect(formatCurrencyCompact(amount)).toBe(expected);
});

// Without any digits nothing is left to parse, which gives 0.
test.each([
  ['AED\u00A01,234.50', 1234.5],
  ['-12', -12],
  ['none', 0],
])('parseCurrency(%j) is %p', (text, expected) => {
  expect(parseCurrency(text)).toBe(expected);
});

// 1000.005 - 1000 falls just short of 0.005; fixing the hundredfold to six decimals restores the
// half. `toBe` tells -0 from 0, so the last row also checks the sign.
test.each([
  [1299.1 + 1299.1 * 0.05, 1364.06],
  [8.345, 8.35],
  [1000.005 - 1000, 0.01],
  [1234567.005, 1234567.01],
  [2.344999, 2.34],
  [-1e-9, 0],
])('%d is %d to the cent', (amount, rounded) => expect(roundToCents(amount)).toBe(rounded));

test('an amount in dinars keeps its thousandths, and no traces of binary arithmetic', () => {
  setTenantCurrency('KWD');
  expect([300.42, 0.1 + 0.2, 1.2345].map(roundToCoin)).toEqual([300.42, 0.3, 1.235]);
});
