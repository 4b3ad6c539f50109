/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { updateAll } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { insertRelation, type RelationRecord, updateOwn } from '../relations/relationRows';

/** A conversation with a supplier. The database keeps its counts. */
interface SupplierThreadRecord extends RelationRecord {
  subject: string;
  status: string;
  priority: string;
  message_count: number;
  unread_count: number;
  last_message_at: string | null;
  resolved_at: string | null;
}

/**
 * Shared by the reads and writes below, so that they name the same table.
 */
const table = 'supplier_threads';

/**
 * The latest conversation comes first. Postgres would put nulls first in descending order;
 * `nullsFirst: false` moves threads without a last message to the end.
 */
export const fetchSupplierThreads = (supplierId: string) =>
  readAll<SupplierThreadRecord>(() =>
    supabase
      .from(table)
      .select()
      .eq('supplier_id', supplierId)
      .order('last_message_at', { ascending: false, nullsFirst: false }),
  );

export async function createSupplierThread(
  { supplier_id, subject, priority }: { supplier_id: string; subject: string; priority?: string },
  id = newId(),
) {
  // Spread last into the new row; a caller can choose the priority but not the opening status or
  // counts.
  const opened = { status: 'open', message_count: 0, unread_count: 0 };
  return insertRelation<SupplierThreadRecord>(
    table,
    { id, supplier_id, subject: ['subject'] },
    { subject, priority: priority || 'normal', ...opened },
  );
}

export async function updateThreadStatus(id: string, status: string): Promise<void> {
  // Both final statuses stamp `resolved_at`. For any other, such as 'open', `ends` is false and no
  // time is passed on.
  const ends = status === 'resolved' || status === 'closed';
  await updateOwn(table, id, { status }, ends && { resolved_at: nowIso() });
}

export async function markThreadAsRead(id: string): Promise<void> {
  const { companyId: company_id } = getUserAndCompany();
  // One time is taken for the whole batch, so messages read together carry the same `read_at`.
  const read = { is_read: true, read_at: nowIso() };
  // The messages and the thread's counter change in one commit. The filter on `is_read: false`
  // leaves messages that were read earlier with their first `read_at`.
  await commit({ on: [table, id], typed: 'read' }, [
    updateAll('supplier_messages', { thread_id: id, company_id, is_read: false }, read),
    updateAll(table, { id, company_id }, { unread_count: 0 }),
  ]);
}
