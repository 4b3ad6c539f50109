/** Reading what a service sends or the phone has stored, where any member may be missing or of another type. */

export type Fields = Record<string, unknown>;

export const isObject = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const listOf = <Entry = unknown>(value: unknown): Entry[] => (Array.isArray(value) ? value : []);

export const objectsOf = <Entry = Fields>(value: unknown) => listOf(value).filter(isObject) as Entry[];

export const textOf = (value: unknown) => (typeof value === 'string' ? value : null);

/** Undefined for an empty text, too. */
export const filledText = (value: unknown) => textOf(value) || undefined;

const DECIMAL = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

/** A number, also one sent as text; null for what is none. */
export function numberOf(value: unknown): number | null {
  const number = typeof value === 'string' && DECIMAL.test(value.trim()) ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

export const numberOrZero = (value: unknown) => numberOf(value) ?? 0;

/** Looks up a key that comes from outside. Only the table's own entries count: "constructor" finds nothing. */
export const lookUp = <Value>(table: Readonly<Record<string, Value>>, key?: string | null) =>
  key && Object.hasOwn(table, key) ? table[key] : undefined;
