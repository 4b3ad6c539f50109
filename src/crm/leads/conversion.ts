import { getCurrentUserId } from '@/app/backend/client';
import { emptyAsNull } from '@/app/backend/columns';
import { commit } from '@/app/backend/commit/commit';
import { check, insert, mayFail, updateAll } from '@/app/backend/commit/writes';
import { isDuplicate, messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { findCustomerOfLead } from '@/customers/service/customerChoices';
import type { LeadRecord } from '../records';
import { closedMeanwhile, isClosed, leadChange, readLead } from './leads';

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

function normalizeConvertSource(source: string | null): string {
  const word = (source ?? '').trim().toLowerCase();
  if (word === 'walk-in') return 'walk_in';
  if (word === 'social') return 'social_media';
  return CUSTOMER_SOURCES.includes(word) ? word : 'crm';
}

/**
 * Creates a customer from the lead, links the lead's visits, activities and follow-ups to it, and closes the lead. Answers the customer's
 * id. Colleagues who convert the same lead at the same time get the same customer.
 */
export async function convertLeadToCustomer({
  companyId,
  lead,
}: {
  companyId: string;
  lead: Pick<LeadRecord, 'id'>;
}): Promise<string> {
  let customerId = newId();
  // Worked out again even if an earlier press has done it, since that reads who the customer is.
  const press = { on: ['crm_leads', lead.id], typed: 'convert', counts: () => false } as const;
  await commit(press, async () => {
    const [stored, known] = await Promise.all([
      readLead(companyId, lead.id),
      findCustomerOfLead(companyId, lead.id),
    ]);
    customerId = known ?? customerId;
    if (stored.status === 'converted' && known) return [];
    if (isClosed(stored.status)) throw closedMeanwhile(stored.status);
    return [
      // Comes first, since it locks the lead: a colleague who converts it at the same time waits here, and then finds it converted.
      check('crm_leads', { id: stored.id }, { status: stored.status }),
      ...(known ? [] : [insert('customers', customerOf(stored, customerId))]),
      // A lead whose customer is refused stays open. Compares nothing, since the backend may have marked the lead with its customer.
      leadChange(lead.id, { status: 'converted' }),
      ...['crm_visits', 'crm_activities', 'crm_followups'].map((table) =>
        mayFail([updateAll(table, { lead_id: lead.id, customer_id: null }, { customer_id: customerId })]),
      ),
    ];
  }).catch((error) => {
    const isTaken = isDuplicate(error) && messageOf(error).includes('email');
    throw isTaken ? new Error('A customer with this email already exists') : error;
  });
  return customerId;
}

const customerOf = (lead: LeadRecord, id: string) => ({
  ...emptyAsNull(lead, COPIED),
  id,
  company_id: lead.company_id,
  name: lead.name,
  email: lead.email?.trim().toLowerCase() || null,
  source: normalizeConvertSource(lead.source),
  lead_id: lead.id,
  is_deleted: false,
  // Some roles see only their own customers. These columns let the lead's salesperson and whoever converts it find the customer.
  assigned_sales_rep_id: lead.assigned_to,
  created_by: getCurrentUserId(),
});
