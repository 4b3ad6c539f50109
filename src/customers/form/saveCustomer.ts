import { getCurrentUserId } from '@/app/backend/client';
import { derivedId } from '@/app/backend/ids';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { logVisit } from '@/frontoffice/visits/visitLog';
import type { CustomerRecord } from '../records';
import { insertCustomer, writeCustomer } from '../service/customers';
import { type CustomerFormValues, columnsOf, stampOf } from './formValues';

export interface WalkInVisit {
  visit_date: string;
  purpose: string;
}

export const saveEditedCustomer = (stored: CustomerRecord, values: CustomerFormValues) =>
  writeCustomer(stored.id, { ...columnsOf(values, stored), ...stampOf(values, getCurrentUserId()) });

/** Can be sent again under the same id: an earlier try that landed unheard is brought up to what the form holds now. */
export async function saveNewCustomer(
  id: string,
  values: CustomerFormValues,
  visit: WalkInVisit | null,
): Promise<CustomerRecord> {
  const [company_id, userId] = [requireCompanyId(), getCurrentUserId()];
  const columns = { ...columnsOf(values), source: values.source };
  const stamped = { ...columns, ...stampOf(values, userId) };
  let customer = await insertCustomer({ ...stamped, id, company_id, created_by: userId });

  const differing = Object.entries(columns)
    .filter(
      ([name, value]) => JSON.stringify(value) !== JSON.stringify(customer[name as keyof CustomerRecord]),
    )
    .map(([name]) => name);
  // Name and number typed over: this is the next customer, who must not take the place of the one that landed.
  if (differing.includes('name') && differing.includes('phone'))
    return saveNewCustomer(derivedId(id, 'next customer'), values, visit);
  if (differing.length) customer = await writeCustomer(id, stamped, company_id);

  if (visit) {
    const row = {
      ...visit,
      id: derivedId(id, 'first visit'),
      company_id,
      customer_id: id,
      logged_by: userId,
    };
    await logVisit(row).catch((error) => console.warn('Visit log failed (non-blocking):', error));
  }
  return customer;
}
