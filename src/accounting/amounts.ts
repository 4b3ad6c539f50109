/** A number, or a text that is one as a whole; null for everything else. */
export function readAmount(value: unknown): number | null {
  const isText = typeof value === 'string' && value.trim() !== '';
  const amount = isText || typeof value === 'number' ? Number(value) : Number.NaN;
  return Number.isFinite(amount) ? amount : null;
}

export const amountOrZero = (value: unknown) => readAmount(value) ?? 0;

/** A price or quantity that says something: null unless it is above 0. */
export function positiveAmount(value: unknown): number | null {
  const amount = amountOrZero(value);
  return amount > 0 ? amount : null;
}
