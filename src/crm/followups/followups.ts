import { supabase } from '@/app/backend/client';
import { isOutcomeUnknown } from '@/app/backend/failures';

/** Stamps a follow-up completed; without notes the stored ones stay. Afterwards "crm" and the mission are out of date. */
export async function completeFollowup(
  followupId: string,
  notes?: string,
  companyId?: string,
): Promise<void> {
  const followup = { id: followupId, ...(companyId && { company_id: companyId }) };
  const now = new Date().toISOString();
  const { data, error } = await supabase
    .from('crm_followups')
    .update({ status: 'completed', completed_at: now, updated_at: now, ...(notes && { notes }) })
    .match(followup)
    .select('id');
  if (error) {
    if (isOutcomeUnknown(error) && (await exists({ ...followup, completed_at: now }))) return;
    throw error;
  }
  if (data.length === 0) throw new Error('Follow-up not found in this company.');
}

async function exists(columns: Record<string, string>): Promise<boolean> {
  const { data } = await supabase.from('crm_followups').select('id').match(columns);
  return !!data?.length;
}
