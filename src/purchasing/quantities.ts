import { sumBy, withoutTraces } from '@/ui/amounts/sums';

/** The sum of the rows' quantities, without the traces that adding fractions leaves (0.1 + 0.2). */
export const quantityOf = <Row>(rows: readonly Row[], quantity: (row: Row) => number | null | undefined) =>
  withoutTraces(sumBy(rows, quantity));

/** What is left of a quantity, never below 0. */
export const leftOver = (quantity: number, part: number) => Math.max(0, withoutTraces(quantity - part));

/** The quantity, but at least 0 and at most `most`. */
export const clamp = (quantity: number, most: number) => Math.min(Math.max(withoutTraces(quantity), 0), most);
