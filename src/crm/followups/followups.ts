import { supabase } from '@/app/backend/client';
import { isOutcomeUnknown, RowBusy } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import { nowIso } from '@/app/backend/writing/changeTime';
import { insertCrmRow, type NewRow } from '../insertCrmRow';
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
  const all = supabase
    .from('crm_followups')
    .select('*, lead:crm_leads(name), customer:customers(name)')
    .match({ company_id: companyId, status });
  const ordered =
    status === 'completed'
      ? all.order('completed_at', { ascending: false, nullsFirst: false })
      : all.order('scheduled_date').order('scheduled_time', { nullsFirst: false });
  const { data, error } = await withTimeout(
    ordered.order('id').limit(limit),
    15_000,
    'fetchFollowupsByStatus',
  );
  if (error) throw error;
  return data.map(({ lead, customer, ...followup }) => ({
    ...followup,
    lead_name: lead?.name ?? null,
    customer_name: customer?.name ?? null,
  }));
}

export type NewFollowup = NewRow<FollowupRecord, 'subject' | 'scheduled_date' | 'priority' | 'status'>;

export const createFollowup = (companyId: string, followup: NewFollowup) =>
  insertCrmRow<FollowupRecord>(
    'crm_followups',
    companyId,
    { ...followup, reminder_sent: false },
    {
      subject: ['subject', 'lead_id', 'customer_id', 'scheduled_date'],
      optional: ['lead_id', 'customer_id', 'description', 'scheduled_time', 'completed_at', 'notes'],
    },
  );

/**
 * Stamps a pending follow-up completed; without notes the stored ones stay. One that has been settled meanwhile keeps its day and
 * its outcome, and that is a failure unless it says the same. Afterwards "crm" and the mission are out of date.
 */
export async function completeFollowup(
  followupId: string,
  notes?: string,
  companyId?: string,
): Promise<void> {
  const followup = { id: followupId, ...(companyId && { company_id: companyId }) };
  const now = nowIso();
  const { data, error } = await supabase
    .from('crm_followups')
    .update({ status: 'completed', completed_at: now, updated_at: now, ...(notes && { notes }) })
    .match(followup)
    .eq('status', 'pending')
    .select('id');
  if (data?.length) return;
  if (error && !isOutcomeUnknown(error)) throw error;
  // This write may have landed unseen, or an earlier one like it.
  const { data: stored } = await supabase
    .from('crm_followups')
    .select('status, notes')
    .match(followup)
    .maybeSingle()
    .throwOnError();
  if (!stored) throw new Error('Follow-up not found in this company.');
  if (stored.status === 'pending') throw error ?? new RowBusy();
  if (stored.status !== 'completed' || (notes && stored.notes !== notes))
    throw new Error(`This follow-up has already been ${stored.status}.`);
}
