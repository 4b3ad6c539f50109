/** Rows of which a column holds the text, or which belong to one of the customers found. */
export const matchTextOrCustomer = (columns: readonly string[], text: string, customerIds: string[]) =>
  [
    ...columns.map((column) => `${column}.ilike.%${text}%`),
    ...(customerIds.length ? [`customer_id.in.(${customerIds.join(',')})`] : []),
  ].join(',');
