/** One answer of the backend ends here. */
const BATCH = 1000;

interface Query {
  order(column: string): {
    range(from: number, to: number): { throwOnError(): PromiseLike<{ data: unknown }> };
  };
}

/**
 * Reads every row of a query, however many there are, in batches:
 *
 *     const rows = await readAll<Amount>(() =>
 *       supabase.from('transactions').select('id, amount').eq('company_id', companyId).order('transaction_date'),
 *     );
 *
 * Builds the query anew for each batch and adds `id` as its last order key, without which batches overlap. Throws when any
 * batch fails: a part of the rows is never taken for all of them.
 */
export async function readAll<Row extends { id: string }>(query: () => Query): Promise<Row[]> {
  // A row inserted meanwhile shifts the rest, so that a row can come twice.
  const rows = new Map<string, Row>();
  for (let from = 0; ; from += BATCH) {
    const { data } = await query()
      .order('id')
      .range(from, from + BATCH - 1)
      .throwOnError();
    const batch = data as Row[];
    for (const row of batch) rows.set(row.id, row);
    if (batch.length < BATCH) return [...rows.values()];
  }
}
