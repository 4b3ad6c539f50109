import { toCents } from '@/ui/amounts/money';

/** Adds amounts up, to the cent; a missing one counts as nothing. */
export const sumOf = <Row>(rows: readonly Row[], amount: (row: Row) => number | null | undefined) =>
  toCents(rows.reduce((sum, row) => sum + Number(amount(row) ?? 0), 0));
