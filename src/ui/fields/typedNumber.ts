import { withLatinDigits } from '@/app/backend/searchText';
import { roundToCoin } from '../amounts/money';

const PLAIN = /^(?:\d+\.?\d*|\.\d+)$/;
const DECIMAL_COMMA = /^(?:\d+,\d{1,2}|0?,\d+)$/;
const GROUPED = /^(?:[1-9]\d{0,2}(?:,\d{3})+|[1-9]\d?(?:,\d{2})*,\d{3})(?:\.\d*)?$/;

/**
 * Reads what somebody typed as a number; null unless all of it is one. Commas group thousands ("1,500", "1,50,000"); a lone
 * one before one or two digits, or after a zero, is the decimal point ("12,5"). What could be either ("1,5000") is refused.
 */
export function readTypedNumber(text: string): number | null {
  const typed = withLatinDigits(text)
    // The marks of writing direction come along with a copied number, and nobody sees them.
    .replace(/[\u061c\u200e\u200f]/g, '')
    .trim()
    .replaceAll('٬', ',')
    .replace('٫', '.');
  const negative = typed.startsWith('-');
  const value = readDigits(typed.replace(/^[+-]/, ''));
  return negative && value ? -value : value;
}

function readDigits(digits: string): number | null {
  if (PLAIN.test(digits)) return Number(digits);
  if (DECIMAL_COMMA.test(digits)) return Number(digits.replace(',', '.'));
  if (GROUPED.test(digits)) return Number(digits.replaceAll(',', ''));
  return null;
}

/** The largest amount that the backend's money columns hold. */
export const LARGEST_AMOUNT = 999_999_999_999.99;

export interface NumberRange {
  /** 0 unless given: few fields take a negative number. */
  min?: number;
  max?: number;
}

/** What a field makes of its text: a number, an error to show, or neither while it is empty. */
export function checkTypedNumber(
  text: string,
  { min = 0, max = LARGEST_AMOUNT }: NumberRange = {},
): { value: number | null; error: string | null } {
  if (text.trim() === '') return { value: null, error: null };
  const value = readTypedNumber(text);
  if (value === null) return { value, error: 'Enter a number' };
  if (value < min) return { value: null, error: min === 0 ? 'Cannot be negative' : `At least ${min}` };
  if (value > max) return { value: null, error: max < 1_000_000 ? `At most ${max}` : 'Too large' };
  return { value, error: null };
}

/** For a running figure beside a field, where an unreadable text counts as nothing. */
export const typedOrZero = (text: string) => readTypedNumber(text) ?? 0;

/** An amount of money, in coins that exist: "0.001" dirhams are 0, and so is what is no number. */
export const typedAmount = (text: string) => roundToCoin(typedOrZero(text));
