import { toCents } from '@/ui/amounts/money';
import { readTypedNumber } from '@/ui/fields/typedNumber';

/** The collected amount as it was typed; null when it can't stand. Nothing is an amount only where nothing is due. */
export function readCollected(typed: string, isDue = true): number | null {
  const amount = !isDue && !typed.trim() ? 0 : readTypedNumber(typed);
  if (amount === null || amount < 0) return null;
  return toCents(amount) || (isDue ? null : 0);
}

/** A delivered quantity, one more or less, within what was ordered. */
export const stepped = (quantity: number, step: number, ordered: number) =>
  Math.min(ordered, Math.max(0, quantity + step));
