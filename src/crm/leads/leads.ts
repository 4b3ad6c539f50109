import { getCurrentUserId, supabase } from '@/app/backend/client';
import { isOutcomeUnknown } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import { nowIso } from '@/app/backend/writing/changeTime';
import { insertCrmRow, type NewRow } from '../insertCrmRow';
import type { ActivityRecord, FollowupRecord, LeadRecord, LeadStatus } from '../records';

export interface LeadDetail {
  lead: LeadRecord;
  activities: ActivityRecord[];
  followups: FollowupRecord[];
}

const NOT_FOUND = 'Lead not found in this company.';

export const isClosed = (status: string) => status === 'converted' || status === 'lost';

export const closedMeanwhile = (status: string) =>
  new Error(`This lead has already been ${status === 'lost' ? 'marked lost' : 'converted'}.`);

/** A deleted lead too. */
export async function readLead(companyId: string, leadId: string): Promise<LeadRecord> {
  const { data, error } = await supabase
    .from('crm_leads')
    .select()
    .match({ company_id: companyId, id: leadId })
    .maybeSingle();
  if (error) throw error;
  if (!data) throw new Error(NOT_FOUND);
  return data as LeadRecord;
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
    'crm_leads',
    companyId,
    { ...lead, is_deleted: false },
    {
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
  );

type LeadChanges = Partial<Pick<LeadRecord, 'status' | 'rejection_reason'>>;

/** Changes an open lead in one write. One that is closed is left alone, and that is a failure unless it stands as wanted. */
export async function updateLead(leadId: string, changes: LeadChanges, companyId: string): Promise<void> {
  const { data, error } = await supabase
    .from('crm_leads')
    .update({ ...changes, updated_by: getCurrentUserId(), updated_at: nowIso() })
    .match({ id: leadId, company_id: companyId })
    .neq('status', 'converted')
    .neq('status', 'lost')
    .select('id');
  if (data?.length) return;
  if (error && !isOutcomeUnknown(error)) throw error;
  // This write may have landed unseen, or an earlier one like it.
  const stored = await readLead(companyId, leadId);
  if (Object.entries(changes).every(([column, value]) => stored[column as keyof LeadChanges] === value))
    return;
  throw isClosed(stored.status) ? closedMeanwhile(stored.status) : error;
}

export const updateLeadStatus = (leadId: string, status: LeadStatus, companyId: string) =>
  updateLead(leadId, { status }, companyId);
