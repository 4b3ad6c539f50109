import { supabase } from '@/app/backend/client';
import { nowIso } from '@/app/backend/nowIso';
import { withTimeout } from '@/app/backend/requests';
import { confirmOwnChange, isOwnChange, ownChangeTime } from '@/app/backend/writing/changeTime';
import { conditionalUpdate } from '@/app/backend/writing/conditionalUpdate';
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
 * its outcome, and that is a failure unless it says the same or this phone left it so, unheard. Afterwards "crm" and the mission are out of date.
 */
export async function completeFollowup(
  followupId: string,
  notes?: string,
  companyId?: string,
): Promise<void> {
  await conditionalUpdate<FollowupRecord>({
    table: 'crm_followups',
    match: { id: followupId, ...(companyId && { company_id: companyId }) },
    guard: ['status', 'updated_at'],
    change(stored) {
      const saysTheSame = stored.status === 'completed' && (!notes || stored.notes === notes);
      if (stored.status !== 'pending' && !saysTheSame && !isOwnChange(stored))
        throw new Error(`This follow-up has already been ${stored.status}.`);
      return {
        status: 'completed',
        completed_at: stored.completed_at ?? nowIso(),
        ...(notes && { notes }),
        updated_at: ownChangeTime(stored.id),
      };
    },
  });
  confirmOwnChange(followupId);
}
