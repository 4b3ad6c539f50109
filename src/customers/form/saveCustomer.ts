import { getCurrentUserId } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { insert, mayFail } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { tenantToday } from '@/app/company/tenantClock';
import type { CustomerRecord } from '../records';
import { writeCustomer } from '../service/customers';
import { type CustomerFormValues, columnsOf } from './formValues';

export interface WalkInVisit {
  visit_date: string;
  purpose: string;
}

/** The columns that tell when and by whom these were saved. */
const stampsOf = ({ latitude }: Pick<Partial<CustomerRecord>, 'latitude'>) => ({
  ...(latitude !== undefined && { geocoded_at: latitude ? nowIso() : null }),
  customer_visit_date: tenantToday(),
  updated_by: getCurrentUserId(),
});

/** Writes what was edited, and leaves the rest as colleagues have it by now. */
export const saveEditedCustomer = async (
  stored: CustomerRecord,
  edited: Partial<CustomerRecord>,
  known?: CustomerRecord,
) => (Object.keys(edited).length ? writeCustomer(stored.id, edited, stampsOf(edited), known) : stored);

/** Records what was entered, once under the id, and the visit with which the customer came. */
export async function saveNewCustomer(
  id: string,
  values: CustomerFormValues,
  visit: WalkInVisit | null,
): Promise<CustomerRecord> {
  const [company_id, userId] = [requireCompanyId(), getCurrentUserId()];
  const entered = { id, ...columnsOf(values), source: values.source };
  const customer = { ...entered, ...stampsOf(entered), company_id, created_by: userId };
  const firstVisit = { ...visit, company_id, customer_id: id, logged_by: userId };
  const { row } = await commitRecord<CustomerRecord>(
    { table: 'customers', entered, subject: ['name', 'phone', 'email'], isCorrectable: true },
    [
      insert('customers', customer),
      // The customer is saved without it too.
      ...(visit ? [mayFail([insert('customer_visits', firstVisit)])] : []),
    ],
  );
  return row;
}
