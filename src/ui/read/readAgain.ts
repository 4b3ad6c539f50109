import type { QueryFilters } from '@tanstack/react-query';
import { queryClient } from '@/app/backend/queryCache';

/** What an answer depends on, the widest word first: `['order', 'invoices', companyId, orderId]`. */
export type Question = readonly unknown[];

/**
 * After a write: every question that begins with these words is read again, those on a screen now, the others when they
 * are next asked. Settles when the new answers are on the screen, and never fails.
 *
 *     await readAgain(['me', 'mission']);
 */
export async function readAgain(prefix: Question): Promise<void> {
  await restartReads({ queryKey: prefix });
  // The cache tells the screens by a timer that was set just before.
  await new Promise((resolve) => setTimeout(resolve));
}

/** An answer on its way may be older than the write. The cache's own invalidation would settle for it during a first load. */
export function restartReads(filters: QueryFilters): Promise<void> {
  void queryClient.cancelQueries({ ...filters, type: 'inactive' });
  // Silently, so that whoever waits for the dropped answer gets the new one.
  void queryClient.cancelQueries({ ...filters, type: 'active' }, { silent: true, revert: false });
  return queryClient.invalidateQueries(filters);
}
