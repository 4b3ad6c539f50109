import { toCents } from '@/ui/amounts/money';

/** One decimal, halves away from zero. */
export const percentText = (percent: number) =>
  (Math.sign(percent) * toCents(Math.abs(percent) / 10) * 10).toFixed(1);

export const raised = (amount: number, percent: number) => amount * (1 + percent / 100);

/** In percent of what is marked up. */
export const markupOn = (base: number, price: number) => ((price - base) / base) * 100;

/** In percent of the price. */
export const marginIn = (price: number, cost: number) => ((price - cost) / price) * 100;

/** Null without a cost, and where the discount leaves nothing of the price. */
export function marginAfterDiscount(cost: number, selling: number, discount: number): number | null {
  const lowest = raised(selling, -discount);
  return cost > 0 && lowest > 0 ? marginIn(lowest, cost) : null;
}
