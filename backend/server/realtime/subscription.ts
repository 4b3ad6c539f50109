/** What a client asks to be told of. */
export interface Subscription {
  id: number;
  event: string;
  schema: string;
  table: string;
  /** Such as "user_id=eq.5". */
  filter?: string;
}

export interface RowChange {
  schema: string;
  table: string;
  type: 'INSERT' | 'UPDATE';
  record: Record<string, unknown>;
}

/**
 * "user_id=eq.5" gives the column "user_id" and the value "5". The s flag lets a value contain
 * line breaks.
 */
const filterPattern = /^(\w+)=eq\.(.*)$/s;

export const isUnderstood = ({ filter }: Subscription) => !filter || filterPattern.test(filter);

export function concerns(subscription: Subscription, change: RowChange): boolean {
  const { event, schema, table, filter } = subscription;
  if (schema !== change.schema || table !== change.table) return false;
  if (event !== '*' && event !== change.type) return false;
  if (!filter) return true;
  // A filter that doesn't fit the pattern leaves the value undefined, which equals no string, so
  // nothing matches.
  const [, column = '', value] = filterPattern.exec(filter) ?? [];
  // Compared as text: a numeric 5 matches "5".
  return String(change.record[column]) === value;
}
