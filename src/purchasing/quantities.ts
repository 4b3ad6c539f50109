import { sumBy, withoutTraces } from '@/ui/amounts/sums';

export const quantityOf = <Row>(rows: readonly Row[], quantity: (row: Row) => number | null | undefined) =>
  withoutTraces(sumBy(rows, quantity));

/** What is left of a quantity, never below 0. */
export const less = (quantity: number, part: number) => Math.max(0, withoutTraces(quantity - part));

export const within = (quantity: number, most: number) =>
  Math.min(Math.max(withoutTraces(quantity), 0), most);
