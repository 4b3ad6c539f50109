import { toCents } from '@/ui/amounts/money';

/** One decimal, halves away from zero. */
export const percentText = (percent: number) =>
  (Math.sign(percent) * toCents(Math.abs(percent) / 10) * 10).toFixed(1);

export const raised = (amount: number, percent: number) => amount * (1 + percent / 100);

/** By how many percent the price lies above the base. */
export const markupOn = (base: number, price: number) => ((price - base) / base) * 100;

/** The profit in percent of the price. */
export const marginIn = (price: number, cost: number) => ((price - cost) / price) * 100;

/** The margin that is left when the largest discount is given. Null without a cost, or when the discount takes the whole price. */
export function marginAfterDiscount(cost: number, selling: number, discount: number): number | null {
  const lowest = raised(selling, -discount);
  return cost > 0 && lowest > 0 ? marginIn(lowest, cost) : null;
}
