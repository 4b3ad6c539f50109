import { readTypedNumber } from '@/ui/fields/typedNumber';

/** The units that a text names; 0 unless it is a whole number above zero. */
export function typedUnits(text: string): number {
  const number = readTypedNumber(text) ?? 0;
  return Number.isSafeInteger(number) && number > 0 ? number : 0;
}

/** The quantities that one tap sets; the last is all there is. */
export const quickQuantities = (available: number) =>
  [...new Set([1, 5, 10, 25, available])].filter((units) => units > 0 && units <= available);
