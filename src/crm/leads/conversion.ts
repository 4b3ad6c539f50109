import { getCurrentUserId, supabase } from '@/app/backend/client';
import { emptyAsNull } from '@/app/backend/columns';
import { isDuplicate, messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { findCustomerOfLead } from '@/customers/service/customerChoices';
import { insertCustomer } from '@/customers/service/customers';
import type { LeadRecord } from '../records';
import { closedMeanwhile, readLead, updateLeadStatus } from './leads';

const COPIED = [
  'phone',
  'alternate_phone',
  'whatsapp_number',
  'company_name',
  'address',
  'city',
  'state',
  'postal_code',
  'country',
  'notes',
] as const;
const CUSTOMER_SOURCES = [
  'walk_in',
  'direct',
  'online',
  'referral',
  'phone',
  'exhibition',
  'social_media',
  'marketplace',
];
const HISTORY = { crm_visits: 'visits', crm_activities: 'activities', crm_followups: 'follow-ups' };

export function normalizeConvertSource(source: string | null): string {
  const word = (source ?? '').trim().toLowerCase();
  if (word === 'walk-in') return 'walk_in';
  if (word === 'social') return 'social_media';
  return CUSTOMER_SOURCES.includes(word) ? word : 'crm';
}

/**
 * Makes the lead a customer, hands its history over and closes it; answers the customer's id. There is no transaction around
 * the steps: a conversion that broke off, or that a colleague runs at the same time, goes on with the same customer.
 */
export async function convertLeadToCustomer({
  companyId,
  lead,
}: {
  companyId: string;
  lead: Pick<LeadRecord, 'id'>;
}): Promise<string> {
  // One after the other: a lead that is read as converted has its customer by the time of the second read.
  const stored = await readLead(companyId, lead.id);
  const begun = await findCustomerOfLead(stored.company_id, stored.id);
  if (stored.status === 'lost' || (stored.status === 'converted' && !begun))
    throw closedMeanwhile(stored.status);
  const customerId = begun ?? (await makeCustomerOf(stored));

  for (const [table, what] of Object.entries(HISTORY)) {
    const { error } = await supabase
      .from(table)
      .update({ customer_id: customerId })
      .match({ company_id: companyId, lead_id: lead.id })
      .is('customer_id', null);
    if (error) console.error(`Error linking ${what}:`, error);
  }
  await updateLeadStatus(lead.id, 'converted', companyId);
  return customerId;
}

async function makeCustomerOf(lead: LeadRecord): Promise<string> {
  try {
    const customer = await insertCustomer({
      ...emptyAsNull(lead, COPIED),
      id: newId(),
      company_id: lead.company_id,
      name: lead.name,
      email: lead.email?.trim().toLowerCase() || null,
      source: normalizeConvertSource(lead.source),
      lead_id: lead.id,
      is_deleted: false,
      // Whoever sees only their own customers could not find it otherwise: who had the lead, and who converts it.
      assigned_sales_rep_id: lead.assigned_to,
      created_by: getCurrentUserId(),
    });
    return customer.id;
  } catch (error) {
    if (!isDuplicate(error)) throw error;
    const colleagues = await findCustomerOfLead(lead.company_id, lead.id);
    if (colleagues) return colleagues;
    throw messageOf(error).includes('email') ? new Error('A customer with this email already exists') : error;
  }
}
