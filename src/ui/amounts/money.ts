import { getTenantCurrency } from '@/app/company/tenantCurrency';

/**
 * How the app writes amounts. The currency is the record's own, else the company's. Rupees stand under their sign in lakh
 * and crore groups, every other currency under its code in groups of three. The space between currency and digits never breaks a line.
 */
type Code = string | null | undefined;

const SPACE = '\u00A0';

const currencyOf = (code: Code) => code?.trim() || getTenantCurrency();
const mark = (currency: string) => (currency === 'INR' ? '₹' : currency);
const localeOf = (currency: Code) => (currency === 'INR' ? 'en-IN' : 'en-US');
const isAmount = (amount: unknown): amount is number => typeof amount === 'number' && !Number.isNaN(amount);

/**
 * The one rounding to cents: halves go upward, whatever traces binary arithmetic has left (1,299.10 and 5 % on it are 1,364.06).
 * What is no finite number is 0.
 */
export const roundToCents = (amount: number): number =>
  Number.isFinite(amount) ? Math.round(Number((amount * 100).toFixed(6))) / 100 || 0 : 0;

const inThousandths = (currency: string) => ['KWD', 'BHD', 'OMR'].includes(currency);

/** The smallest amount that can be paid: a hundredth, and a thousandth of a dinar or an Omani rial. */
export const smallestCoin = (code?: Code) => (inThousandths(currencyOf(code)) ? 0.001 : 0.01);

/** An amount of the company's currency, rounded to what can be paid. */
export const roundToCoin = (amount: number) =>
  inThousandths(currencyOf(null)) ? Math.round(roundToCents(amount * 10) * 100) / 1000 : roundToCents(amount);

/** What stands before an amount, for a field in which one is typed. */
export const currencyMark = (code?: Code) => mark(currencyOf(code));

const formatters = new Map<string, Intl.NumberFormat>();

/** Building one costs far more than using it, and a list writes hundreds of amounts. */
function formatterFor(locale: string) {
  let formatter = formatters.get(locale);
  if (!formatter) {
    formatter = new Intl.NumberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits: 2 });
    formatters.set(locale, formatter);
  }
  return formatter;
}

/** An amount that rounds to nothing carries no minus sign. */
const withoutNegativeZero = (digits: string) => (/^-[0.]+$/.test(digits) ? digits.slice(1) : digits);

/** "AED 1,234.50", "₹ 12,34,567.50". What is no number shows as zero. */
export function formatCurrency(amount: number | null | undefined, code?: Code): string {
  const currency = currencyOf(code);
  const digits = isAmount(amount)
    ? withoutNegativeZero(
        formatterFor(localeOf(currency)).format(Math.sign(amount) * roundToCents(Math.abs(amount))),
      )
    : '0.00';
  return mark(currency) + SPACE + digits;
}

/** "AED 2.4M", "AED 1.0K", "AED 999"; negative amounts are written out. */
export function formatCurrencyCompact(amount: number | null | undefined, code?: Code): string {
  return mark(currencyOf(code)) + SPACE + (isAmount(amount) ? compact(amount) : '0');
}

/** Rounded before the division, which would leave 1,150 a trace below 1.15. */
const tenths = (amount: number, unit: number) => (Math.round(amount / (unit / 10)) / 10).toFixed(1);

function compact(amount: number): string {
  if (amount >= 1_000_000) return `${tenths(amount, 1_000_000)}M`;
  if (amount >= 1_000) return `${tenths(amount, 1_000)}K`;
  return withoutNegativeZero(amount.toFixed(0));
}

/** No screen uses it yet. The first number in a text that may hold a currency and grouping commas; 0 without one. */
export const parseCurrency = (text: string): number => Number.parseFloat(text.replace(/[^0-9.-]/g, '')) || 0;

const SYMBOLS: Readonly<Record<string, string>> = {
  AED: 'د.إ',
  USD: '$',
  EUR: '€',
  GBP: '£',
  INR: '₹',
  SAR: 'ر.س',
  QAR: 'ر.ق',
  KWD: 'د.ك',
  OMR: 'ر.ع',
  BHD: 'د.ب',
};

export const getCurrencySymbol = (code: string): string => SYMBOLS[code] ?? code;

const SHORT_SIGNS: Readonly<Record<string, string>> = { USD: '$', EUR: '€', GBP: '£', INR: '₹' };

type Size = readonly [unit: number, decimals: number, suffix: string];
const SIZES: Size[] = [
  [1_000_000, 1, 'M'],
  [1_000, 1, 'K'],
];
const RUPEE_SIZES: Size[] = [
  [10_000_000, 2, `${SPACE}Cr`],
  [100_000, 1, `${SPACE}L`],
  [1_000, 1, `${SPACE}K`],
];

/** The headline form of the CRM figures: "$1.5K", "AED -1.5K", "₹1.00 Cr". Halves go away from zero. */
export function compactMoney(amount: number, code?: Code): string {
  const currency = currencyOf(code);
  const size = isAmount(amount) ? Math.abs(amount) : 0;
  const [unit, decimals, suffix] =
    (currency === 'INR' ? RUPEE_SIZES : SIZES).find(([from]) => size >= from) ?? ([1, 0, ''] as const);
  const rounded = Math.round(size / (unit / 10 ** decimals)) / 10 ** decimals;
  const digits = decimals ? rounded.toFixed(decimals) : rounded.toLocaleString(localeOf(currency));
  return `${SHORT_SIGNS[currency] ?? currency + SPACE}${amount < 0 && rounded ? '-' : ''}${digits}${suffix}`;
}

/** "1234.50": an amount as it stands in a field. */
export const plainAmount = (amount: number) => roundToCents(amount).toFixed(2);

/** For a limit, which rounding must never lift. */
export const roundDownToCents = (amount: number) => Math.floor(Number((amount * 100).toFixed(6))) / 100;

/** A figure in the groups of its currency, with no more decimals than it needs: "12,34,567.5" for rupees. */
export const groupedFigure = (figure: number, currency: Code, mostDecimals: number) =>
  figure.toLocaleString(localeOf(currency), { maximumFractionDigits: mostDecimals });
