/** Without the traces that binary arithmetic leaves: 2.3 less 2 metres are 0.3. */
export const exact = (quantity: number) => Number(quantity.toFixed(6));

export const sumOf = <Row>(rows: readonly Row[], amount: (row: Row) => number | null | undefined) =>
  rows.reduce((sum, row) => sum + (amount(row) ?? 0), 0);

export const quantityOf = <Row>(rows: readonly Row[], quantity: (row: Row) => number | null | undefined) =>
  exact(sumOf(rows, quantity));

/** What is left of a quantity, never below 0. */
export const less = (quantity: number, part: number) => Math.max(0, exact(quantity - part));

export const within = (quantity: number, most: number) => Math.min(Math.max(exact(quantity), 0), most);
