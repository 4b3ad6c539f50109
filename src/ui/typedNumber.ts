const PLAIN = /^(?:\d+\.?\d*|\.\d+)$/;
const DECIMAL_COMMA = /^(?:\d+,\d{1,2}|0?,\d+)$/;
const GROUPED = /^(?:[1-9]\d{0,2}(?:,\d{3})+|[1-9]\d?(?:,\d{2})*,\d{3})(?:\.\d*)?$/;

/**
 * Reads what somebody typed as a number; null unless all of it is one. Commas group thousands ("1,500", "1,50,000"); a lone
 * one before one or two digits, or after a zero, is the decimal point ("12,5"). What could be either ("1,5000") is refused.
 */
export function readTypedNumber(text: string): number | null {
  const typed = text
    .trim()
    .replace(/[٠-٩]/g, (digit) => String(digit.charCodeAt(0) - 0x0660))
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
