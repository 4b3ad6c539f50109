import { getCurrentUserId } from '@/app/backend/client';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { derivedId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { insertFromForm } from '@/app/backend/writing/insertFromForm';
import { tenantToday } from '@/app/company/tenantClock';
import { logVisit } from '@/frontoffice/visits/visitLog';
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

/** Can be sent again under the same id, as `insertFromForm` can. */
export async function saveNewCustomer(
  id: string,
  values: CustomerFormValues,
  visit: WalkInVisit | null,
): Promise<CustomerRecord> {
  const whose = { company_id: requireCompanyId(), created_by: getCurrentUserId() };
  const columns = { ...columnsOf(values), source: values.source };
  async function logFirstVisit() {
    if (!visit) return;
    const row = {
      ...visit,
      id: derivedId(id, 'first visit'),
      company_id: whose.company_id,
      customer_id: id,
      logged_by: whose.created_by,
    };
    await logVisit(row).catch((error) => console.warn('Visit log failed (non-blocking):', error));
  }
  const customer = await insertFromForm<CustomerRecord>(
    'customers',
    { id, ...whose, ...columns, ...stampsOf(columns) },
    {
      subject: ['name', 'phone', 'email'],
      stamps: ['geocoded_at', 'customer_visit_date', 'updated_by'],
    },
  ).catch(async (error) => {
    // Whoever was recorded unheard has come too.
    if (error instanceof AlreadyRecorded) await logFirstVisit();
    throw error;
  });
  await logFirstVisit();
  return customer;
}
