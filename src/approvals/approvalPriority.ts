export type ApprovalPriority = 'high' | 'medium' | 'low';

const HOUR = 3_600_000;
const LARGE_AMOUNT = 10_000;

/**
 * The priority shown with an approval. One that is due within three days is rated by its due time only, any other by its
 * amount.
 */
export function priorityOf(
  amount: number | null | undefined,
  dueAt: string | null,
  now = Date.now(),
): ApprovalPriority {
  const hoursLeft = dueAt ? (Date.parse(dueAt) - now) / HOUR : Number.POSITIVE_INFINITY;
  if (hoursLeft < 24) return 'high';
  if (hoursLeft < 72) return 'medium';
  return (amount ?? 0) > LARGE_AMOUNT ? 'high' : 'medium';
}
