export const raised = (amount: number, percent: number) => amount * (1 + percent / 100);

/** The profit in percent of the price. */
export const marginIn = (price: number, cost: number) => ((price - cost) / price) * 100;

/** The margin that is left when the largest discount is given. Null without a cost, or when the discount takes the whole price. */
export function marginAfterDiscount(cost: number, selling: number, discount: number): number | null {
  const lowest = raised(selling, -discount);
  return cost > 0 && lowest > 0 ? marginIn(lowest, cost) : null;
}
