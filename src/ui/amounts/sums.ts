import { roundToCoin } from './money';

/** Without the traces that binary arithmetic leaves: 2.3 less 2 metres are 0.3. */
export const withoutTraces = (figure: number) => Number(figure.toFixed(6));

/** Unrounded; a missing amount counts as nothing. */
export const sumBy = <Row>(rows: readonly Row[], amount: (row: Row) => number | null | undefined) =>
  rows.reduce((sum, row) => sum + (amount(row) ?? 0), 0);

/** The sum of amounts of money, rounded once, to the smallest coin. */
export const roundedSumBy: typeof sumBy = (rows, amount) => roundToCoin(sumBy(rows, amount));
