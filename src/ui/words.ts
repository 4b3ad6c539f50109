import { phoneDigits, withLatinDigits } from '@/app/backend/searchText';

export const capitalised = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** Every word begins with a capital; the other letters stay as they are. */
export const titled = (text: string) => text.replace(/(^|[\s\-/(])\p{Ll}/gu, (start) => start.toUpperCase());

/** "loan_received" reads "Loan Received". */
export const keyInWords = (key?: string | null) => titled((key ?? '').replaceAll('_', ' '));

/** "walk_in" reads "Walk in". */
export const keyAsPhrase = (key?: string | null) => capitalised((key ?? '').replaceAll('_', ' '));

/** "1 review", "0 reviews", "2 reviews" */
export const counted = (count: number, one: string, many = `${one}s`) =>
  `${count} ${count === 1 ? one : many}`;

/** The text as it can stand beside numbers. Arabic and Hebrew would turn these round, so marks for "left to right" enclose it. */
export const besideNumbers = (text: string) =>
  /[\p{Script=Arabic}\p{Script=Hebrew}]/u.test(text) ? `\u200E${text}\u200E` : text;

const joinedBy =
  (dot: string) =>
  (...parts: (string | number | null | undefined | false)[]) =>
    parts.flatMap((part) => (part ? besideNumbers(String(part)) : [])).join(dot);

/** The parts that say something, with a dot between them. */
export const dotted = joinedBy(' · ');

/** The same with a heavier dot. */
export const bulleted = joinedBy(' • ');

const comparable = (text: string) => withLatinDigits(text).toLowerCase();

/**
 * Whether the text occurs in one of the fields, whatever its case, and in Arabic digits too. An empty text occurs in any. A phone
 * number is also found by its last digits.
 */
export function occursIn(text: string, ...fields: (string | null | undefined)[]) {
  const [wanted, phone] = [comparable(text), phoneDigits(text)];
  return fields.some((field) => {
    const held = comparable(field ?? '');
    return held.includes(wanted) || (!!phone && held.replace(/\D/g, '').includes(phone));
  });
}

/** "Sara (E-7)", or the name alone. */
export const withCode = (name: string, code: string | null) => (code ? `${name} (${code})` : name);

/** The first letters of a name's words, two at the most. */
export const getInitials = (name: string, most = 2): string =>
  name
    .split(/\s+/)
    .flatMap((word) => [...word.toUpperCase()].slice(0, 1))
    .slice(0, most)
    .join('');
