import { roundToCents } from './money';

/** By how many percent the price lies above the base. */
export const markupOn = (base: number, price: number) => ((price - base) / base) * 100;

/** With one decimal, such as "23.5". A half is rounded away from zero. */
export const percentText = (percent: number) =>
  (Math.sign(percent) * roundToCents(Math.abs(percent) / 10) * 10).toFixed(1);

/** What a factor on a cost does to it: "+15%" for 1.15, "-10%" for 0.9, and nothing for none or 1. */
export function surchargeText(factor: number | null | undefined): string | null {
  if (!factor || factor === 1) return null;
  return `${factor > 1 ? '+' : ''}${Math.round((factor - 1) * 100)}%`;
}
