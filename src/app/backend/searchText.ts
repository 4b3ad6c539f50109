/** No name is longer, and a filter that repeats the text for every column must still fit into an address. */
const LONGEST = 100;

/** Control characters become spaces, and an endless text is cut. */
const sendable = (text: string) =>
  Array.from(text.replace(/\p{Cc}/gu, ' ').trim())
    .slice(0, LONGEST)
    .join('')
    .trim();

/** Typed search text as it may stand in a backend filter: the characters that the filter language uses become spaces. */
export const cleanSearchText = (text: string) => sendable(text.replace(/[,()%]/g, ' '));

/** The same where "%", "_" and "\" find themselves. */
export const literalSearchText = (text: string) =>
  sendable(text.replace(/[,()]/g, ' ')).replace(/[\\%_]/g, '\\$&');

/**
 * The same for a filter that puts it inside double quotes, where commas and brackets can be searched for. A quote, as in `24" bar`, stands
 * for anything there.
 */
export const quotableSearchText = (text: string) => sendable(text.replace(/["\\]/g, '%'));

/**
 * A pattern that finds at least the text itself: characters that would match any run stand for any one character. Compare the
 * rows that come back with the text.
 */
export const literalPattern = (text: string) => text.replace(/[\\%_*]/g, '_');

/** The text with Arabic and Persian digits written as 0 to 9. */
export const withLatinDigits = (text: string) =>
  text.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) & 15));

/** So many digits at its end tell a phone number, which is stored with or without its country code. */
const TELLING_DIGITS = 8;

/** A whole number without its country code, such as 050 123 4567. It takes a digit more: its last eight also stand in 052 123 4567. */
const NATIONAL_NUMBER = /^0[1-9]\d{8,9}$/;

/** The text in the digits 0 to 9. Empty where it holds a letter, and so is no number. */
const numberIn = (text: string) => (/\p{L}/u.test(text) ? '' : withLatinDigits(text));

/** The last digits of a phone number, by which it is found whatever stands between them. Empty where the text can't be one. */
export function phoneDigits(text: string): string {
  const typed = numberIn(text).replace(/\D/g, '');
  const digits = typed.slice(NATIONAL_NUMBER.test(typed) ? -TELLING_DIGITS - 1 : -TELLING_DIGITS);
  return digits.length < TELLING_DIGITS ? '' : digits;
}

/**
 * An or-condition: one of the columns holds the text, which must be clean search text. A number is found as it was typed and in the
 * digits 0 to 9, a phone number also by its last digits.
 */
export function holdsText(columns: readonly string[], text: string) {
  const digits = phoneDigits(text);
  const wordings = [...new Set([text, numberIn(text) || text])];
  const phones = digits ? columns.filter((column) => column.endsWith('phone')) : [];
  return [
    ...wordings.flatMap((wording) => columns.map((column) => `${column}.ilike.%${wording}%`)),
    ...phones.map((column) => `${column}.ilike.%${[...digits].join('%')}%`),
  ].join(',');
}

/** The same, or the row points at one of the ids found for the text: `{ customer_id: ids }`. */
export const holdsTextOrPointsAt = (
  columns: readonly string[],
  text: string,
  found: Record<string, string[]>,
) =>
  [
    holdsText(columns, text),
    ...Object.entries(found).flatMap(([column, ids]) =>
      ids.length ? `${column}.in.(${ids.join(',')})` : [],
    ),
  ].join(',');
