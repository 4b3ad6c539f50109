/** Those of the named columns that a change carries; null, 0 and an empty text count. */
export function pickDefined<Row extends object, Name extends keyof Row>(
  changes: Row,
  names: readonly Name[],
) {
  const carried = names.filter((name) => changes[name] !== undefined);
  return Object.fromEntries(carried.map((name) => [name, changes[name]])) as Partial<Pick<Row, Name>>;
}

/** The named columns, or all, with null for what is missing, 0 or an empty text. */
export const emptyAsNull = <Row extends object>(
  row: Row,
  names: readonly (keyof Row)[] = Object.keys(row) as (keyof Row)[],
): Record<string, unknown> => Object.fromEntries(names.map((name) => [name, row[name] || null]));
