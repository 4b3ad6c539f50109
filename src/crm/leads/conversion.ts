import { getCurrentUserId } from '@/app/backend/client';
import { emptyAsNull } from '@/app/backend/columns';
import { commit } from '@/app/backend/commit/commit';
import { check, insert, mayFail, updateAll } from '@/app/backend/commit/writes';
import { isDuplicate, messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { findCustomerOfLead, findCustomersByEmail } from '@/customers/service/customerChoices';
import { findCustomersByPhone } from '@/customers/service/customerSearch';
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

const comparableName = (name: string) => name.trim().replace(/\s+/g, ' ').toLowerCase();

/** The customer with the lead's name and phone number or e-mail: the front desk may have entered a visitor who is a lead already. */
async function findSamePerson(lead: LeadRecord): Promise<string | undefined> {
  const { company_id, phone, name } = lead;
  const email = emailOf(lead);
  const [byPhone, byEmail] = await Promise.all([
    findCustomersByPhone(company_id, phone ?? ''),
    email ? findCustomersByEmail(company_id, email) : [],
  ]);
  const people = [...byPhone, ...byEmail];
  const same = people.filter((customer) => comparableName(customer.name) === comparableName(name));
  // Always the same one of several, so that pressing again after a lost answer ends at the same customer.
  return same.map(({ id }) => id).sort()[0];
}

/**
 * Creates a customer from the lead, or takes the one that the company has for this person, links the lead's visits, activities and
 * follow-ups to it, and closes the lead. Answers the customer's id. Colleagues who convert the same lead at the same time get the same
 * customer.
 */
export async function convertLeadToCustomer({
  companyId,
  lead,
  ownerId,
}: {
  companyId: string;
  lead: Pick<LeadRecord, 'id'>;
  /** The user, if he sees only his own customers. */
  ownerId?: string;
}): Promise<string> {
  let customerId = newId();
  // Worked out again even if an earlier press has done it, since that reads who the customer is.
  const press = { on: ['crm_leads', lead.id], typed: 'convert', counts: () => false } as const;
  await commit(press, async () => {
    const [stored, ofLead] = await Promise.all([
      readLead(companyId, lead.id),
      findCustomerOfLead(companyId, lead.id),
    ]);
    const known = ofLead ?? (await findSamePerson(stored));
    customerId = known ?? customerId;
    if (stored.status === 'converted' && known) return [];
    if (isClosed(stored.status)) throw closedMeanwhile(stored.status);
    return [
      // Comes first, since it locks the lead: a colleague who converts it at the same time waits here, and then finds it converted.
      check('crm_leads', { id: stored.id }, { status: stored.status }),
      ...(known
        ? additionsTo(known, stored, ownerId)
        : [insert('customers', customerOf(stored, customerId))]),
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

const emailOf = (lead: LeadRecord) => lead.email?.trim().toLowerCase() || null;

/** Fills in what the customer lacks. Without a salesperson, whoever sees only their own customers wouldn't find this one. */
const additionsTo = (id: string, lead: LeadRecord, ownerId?: string) =>
  Object.entries({
    lead_id: lead.id,
    email: emailOf(lead),
    phone: lead.phone || null,
    assigned_sales_rep_id: lead.assigned_to ?? ownerId ?? null,
  }).map(([column, value]) => mayFail([updateAll('customers', { id, [column]: null }, { [column]: value })]));

const customerOf = (lead: LeadRecord, id: string) => ({
  ...emptyAsNull(lead, COPIED),
  id,
  company_id: lead.company_id,
  name: lead.name,
  email: emailOf(lead),
  source: normalizeConvertSource(lead.source),
  lead_id: lead.id,
  is_deleted: false,
  // Some roles see only their own customers. These columns let the lead's salesperson and whoever converts it find the customer.
  assigned_sales_rep_id: lead.assigned_to,
  created_by: getCurrentUserId(),
});
