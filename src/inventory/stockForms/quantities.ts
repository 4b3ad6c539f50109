import { readTypedNumber } from '@/ui/fields/typedNumber';

/** Reads a typed quantity. Answers 0 for anything but a whole number above zero. */
export function typedUnits(text: string): number {
  const number = readTypedNumber(text) ?? 0;
  return Number.isSafeInteger(number) && number > 0 ? number : 0;
}

/** The quantities offered as buttons. The last one is all that the warehouse holds. */
export const quickQuantities = (available: number) =>
  [...new Set([1, 5, 10, 25, available])].filter((units) => units > 0 && units <= available);
