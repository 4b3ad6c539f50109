import { supabase } from '@/app/backend/client';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { remove } from '@/app/backend/commit/writes';
import { derivedId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { dataOf } from '@/app/backend/requests';
import { crmUpsert, insertCrmRow, type NewRow } from '../insertCrmRow';
import type { FollowupRecord, FollowupStatus } from '../records';

export interface ListedFollowup extends FollowupRecord {
  lead_name: string | null;
  customer_name: string | null;
}

/** Of the pending ones those due first, of the completed ones those completed last. */
export async function fetchFollowupsByStatus(
  companyId: string,
  status: FollowupStatus,
  limit = 100,
): Promise<ListedFollowup[]> {
  type Row = FollowupRecord & Record<'lead' | 'customer', { name: string } | null>;
  const all = supabase
    .from('crm_followups')
    .select('*, lead:crm_leads(name), customer:customers(name)')
    .match({ company_id: companyId, status });
  const ordered =
    status === 'completed'
      ? all.order('completed_at', { ascending: false, nullsFirst: false })
      : all.order('scheduled_date').order('scheduled_time', { nullsFirst: false });
  const rows = await dataOf<Row[]>(ordered.order('id').limit(limit), 'fetchFollowupsByStatus');
  return rows.map(({ lead, customer, ...followup }) => ({
    ...followup,
    lead_name: lead?.name ?? null,
    customer_name: customer?.name ?? null,
  }));
}

type NewFollowup = NewRow<FollowupRecord, 'subject' | 'scheduled_date' | 'priority' | 'status'>;

const FOLLOWUPS = {
  table: 'crm_followups',
  subject: ['subject', 'lead_id', 'customer_id', 'scheduled_date'],
  optional: ['lead_id', 'customer_id', 'description', 'scheduled_time', 'completed_at', 'notes'],
} as const;

/** No screen uses it yet. */
export const createFollowup = (companyId: string, followup: NewFollowup) =>
  insertCrmRow<FollowupRecord>(FOLLOWUPS, companyId, { ...followup, reminder_sent: false });

/** The write that has one follow-up remind of a visit, or none, for the commit that records the visit. */
export function reminderWrite(companyId: string, visitId: string, reminder: NewFollowup | null) {
  const id = derivedId(visitId, 'reminder');
  if (!reminder) return remove(FOLLOWUPS.table, { id });
  return crmUpsert<FollowupRecord>(FOLLOWUPS, companyId, { ...reminder, id, reminder_sent: false });
}

/**
 * Completes a pending follow-up. Without notes the stored ones stay. Throws when a colleague has completed it in another way or cancelled
 * it; nothing is changed then.
 */
export async function completeFollowup(
  followupId: string,
  notes?: string,
  companyId?: string,
): Promise<void> {
  await commitEdits<FollowupRecord>({
    table: 'crm_followups',
    match: { id: followupId, ...(companyId && { company_id: companyId }) },
    edits: { status: 'completed', ...(notes && { notes }) },
    stamps: { completed_at: nowIso() },
    known: { status: 'pending' },
  }).catch((error) => {
    if (!(error instanceof ChangedMeanwhile)) throw error;
    throw new Error(`This follow-up has already been ${(error.row as FollowupRecord).status}.`);
  });
}
