/** A name of a table, column or procedure for use in SQL text. Values never go there: they travel as parameters. */
export function identifier(name: string): string {
  return `"${name.replaceAll('\0', '').replaceAll('"', '""')}"`;
}
