import type { QueryFilters } from '@tanstack/react-query';
import { queryClient } from '@/app/backend/queryCache';

/** What an answer depends on, the widest word first: `['order', 'invoices', companyId, orderId]`. */
export type Question = readonly unknown[];

/**
 * After a write: every question that begins with these words is read again, those on a screen now, the others when they
 * are next asked. Settles when the new answers are there, and never fails.
 *
 *     await readAgain(['me', 'mission']);
 */
export const readAgain = (prefix: Question) => restartReads({ queryKey: prefix });

/** An answer on its way may be older than the write. The cache's own invalidation would settle for it during a first load. */
export function restartReads(filters: QueryFilters): Promise<void> {
  void queryClient.cancelQueries({ ...filters, type: 'inactive' });
  // Silently, so that whoever waits for the dropped answer gets the new one.
  void queryClient.cancelQueries({ ...filters, type: 'active' }, { silent: true, revert: false });
  return queryClient.invalidateQueries(filters);
}
