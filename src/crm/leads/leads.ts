import { getCurrentUserId, supabase } from '@/app/backend/client';
import { differing } from '@/app/backend/commit/edits';
import { isNoRow } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import { confirmOwnChange, isOwnChange, ownChangeTime } from '@/app/backend/writing/changeTime';
import { conditionalUpdate } from '@/app/backend/writing/conditionalUpdate';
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

/**
 * Changes an open lead. One that was closed meanwhile is left alone, and that is a failure unless it stands as wanted or this phone
 * left it so, unheard.
 */
export async function updateLead(leadId: string, changes: LeadChanges, companyId: string): Promise<void> {
  await conditionalUpdate<LeadRecord>({
    table: 'crm_leads',
    match: { id: leadId, company_id: companyId },
    guard: ['status', 'updated_at'],
    change(stored) {
      if (isClosed(stored.status) && differing(stored, changes).length && !isOwnChange(stored))
        throw closedMeanwhile(stored.status);
      return { ...changes, updated_by: getCurrentUserId(), updated_at: ownChangeTime(leadId) };
    },
  }).catch((error) => {
    throw isNoRow(error) ? new Error(NOT_FOUND) : error;
  });
  confirmOwnChange(leadId);
}

export const updateLeadStatus = (leadId: string, status: LeadStatus, companyId: string) =>
  updateLead(leadId, { status }, companyId);
