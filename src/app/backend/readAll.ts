/** The backend answers no more rows at once. */
const BATCH = 1000;
/** Rows that colleagues add or remove between two batches shift the rest. A shift by up to so many loses none. */
const OVERLAP = 10;
/** Batches under way at the same time: as many as a phone keeps connections to one server. */
const SIDE_BY_SIDE = 5;

interface Query {
  order(column: string): Query;
  range(from: number, to: number): { throwOnError(): PromiseLike<{ data: unknown }> };
}

/**
 * Reads every row of a query, however many there are, in batches:
 *
 *     const rows = await readAll<Amount>(() =>
 *       supabase.from('transactions').select('id, amount').eq('company_id', companyId).order('transaction_date'),
 *     );
 *
 * Builds the query anew for each batch and orders it last by `id`, without which batches miss rows. For a table without `id`, name the
 * columns that tell its rows apart. The first batch goes alone, since it is mostly the only one; the others go side by side. Throws when
 * any batch fails: a part of the rows is never taken for all of them.
 */
export function readAll<Row extends { id: string }>(query: () => Query): Promise<Row[]>;
export function readAll<Row extends object>(
  query: () => Query,
  key: readonly (keyof Row & string)[],
): Promise<Row[]>;
export async function readAll(query: () => Query, key: readonly string[] = ['id']): Promise<unknown[]> {
  async function readBatch(number: number) {
    const from = number * (BATCH - OVERLAP);
    const { data } = await key
      .reduce((ordered, column) => ordered.order(column), query())
      .range(from, from + BATCH - 1)
      .throwOnError();
    return data as Record<string, unknown>[];
  }

  const rows = new Map<string, unknown>();
  for (let read = 0; ; ) {
    const length = read ? SIDE_BY_SIDE : 1;
    const batches = await Promise.all(Array.from({ length }, (_, place) => readBatch(read + place)));
    for (const row of batches.flat()) rows.set(key.map((column) => row[column]).join(), row);
    if (batches.some((batch) => batch.length < BATCH)) return [...rows.values()];
    read += length;
  }
}
