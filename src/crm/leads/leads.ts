import { getCurrentUserId, supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { update } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { dataOf, withTimeout } from '@/app/backend/requests';
import { insertCrmRow, type NewRow } from '../insertCrmRow';
import type { ActivityRecord, FollowupRecord, LeadRecord, LeadStatus } from '../records';

export interface LeadDetail {
  lead: LeadRecord;
  activities: ActivityRecord[];
  followups: FollowupRecord[];
}

export const isClosed = (status: string) => status === 'converted' || status === 'lost';

export const closedMeanwhile = (status: string) =>
  new Error(`This lead has already been ${status === 'lost' ? 'marked lost' : 'converted'}.`);

/** Finds a deleted lead too. Throws when the company has none with this id. */
export async function readLead(companyId: string, leadId: string): Promise<LeadRecord> {
  const lead = await dataOf<LeadRecord | null>(
    supabase.from('crm_leads').select().match({ company_id: companyId, id: leadId }).maybeSingle(),
  );
  if (!lead) throw new Error('Lead not found in this company.');
  return lead;
}

/** The lead with its 25 newest activities and its 25 earliest follow-ups. */
export async function fetchLeadDetail(companyId: string, leadId: string): Promise<LeadDetail> {
  const rowsOf = (table: string, order: string, ascending: boolean) =>
    supabase
      .from(table)
      .select()
      .match({ company_id: companyId, lead_id: leadId })
      .order(order, { ascending })
      .order('id')
      .limit(25);
  const [lead, activities, followups] = await withTimeout(
    Promise.all([
      readLead(companyId, leadId),
      rowsOf('crm_activities', 'created_at', false),
      rowsOf('crm_followups', 'scheduled_date', true),
    ]),
    15_000,
    'fetchLeadDetail',
  );
  if (activities.error) throw activities.error;
  if (followups.error) throw followups.error;
  return { lead, activities: activities.data, followups: followups.data };
}

export type NewLead = NewRow<LeadRecord, 'name' | 'source' | 'status' | 'priority'>;

export const createLead = (companyId: string, lead: NewLead) =>
  insertCrmRow<LeadRecord>(
    {
      table: 'crm_leads',
      subject: ['name', 'phone', 'email'],
      optional: [
        'email',
        'phone',
        'company_name',
        'estimated_value',
        'notes',
        'assigned_to',
        'address',
        'project_type',
        'requirement_details',
      ],
    },
    companyId,
    lead,
    { stamps: { is_deleted: false } },
  );

/** The write that changes a lead. Where a column of `was` holds something else by now, nothing of the commit is written. */
export const leadChange = (id: string, changes: Partial<LeadRecord>, was: Partial<LeadRecord> = {}) =>
  update(
    'crm_leads',
    { id },
    { set: { ...changes, updated_by: getCurrentUserId(), updated_at: nowIso() }, was },
  );

/** Changes an open lead. Throws when a colleague has closed it meanwhile. The user can correct why it was lost until an answer has come. */
export async function updateLead(
  leadId: string,
  changes: Partial<Pick<LeadRecord, 'status' | 'rejection_reason'>>,
  companyId: string,
): Promise<void> {
  await commit({ on: ['crm_leads', leadId], typed: changes }, async ({ earlier }) => {
    const stored = await readLead(companyId, leadId);
    const before = earlier?.typed as typeof changes | undefined;
    const isCorrection = stored.status === changes.status && before?.status === changes.status;
    if (isClosed(stored.status) && !isCorrection) throw closedMeanwhile(stored.status);
    return [leadChange(leadId, changes, { status: stored.status })];
  });
}

export const updateLeadStatus = (leadId: string, status: LeadStatus, companyId: string) =>
  updateLead(leadId, { status }, companyId);
