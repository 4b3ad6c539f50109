import { getCurrentUserId } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { insert, mayFail, remove, upsert } from '@/app/backend/commit/writes';
import { derivedId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { tenantToday } from '@/app/company/tenantClock';
import type { CustomerRecord } from '../records';
import { comparableDigits } from '../service/customerSearch';
import { writeCustomer } from '../service/customers';
import { type CustomerFormValues, columnsOf } from './formValues';

interface WalkInVisit {
  visit_date: string;
  purpose: string;
}

/** The columns that record when and by whom the customer was saved. */
const stampsOf = ({ latitude }: Pick<Partial<CustomerRecord>, 'latitude'>) => ({
  ...(latitude !== undefined && { geocoded_at: latitude ? nowIso() : null }),
  customer_visit_date: tenantToday(),
  updated_by: getCurrentUserId(),
});

/**
 * Saves only what was edited. Columns that colleagues have changed meanwhile stay as they are. No form shows the number for WhatsApp: where
 * a new phone leaves it neither the phone nor the alternate phone, it becomes the phone, or messages would go to whoever has the old number.
 */
export async function saveEditedCustomer(
  stored: CustomerRecord,
  edited: Partial<CustomerRecord>,
  known?: CustomerRecord,
) {
  if (!Object.keys(edited).length) return stored;
  const { whatsapp_number } = stored;
  const { phone, alternate_phone } = { ...stored, ...edited };
  const isForWhatsapp = (number: string | null) =>
    !!comparableDigits(number) && comparableDigits(number) === comparableDigits(whatsapp_number);
  const follows =
    edited.phone !== undefined && (isForWhatsapp(stored.phone) || isForWhatsapp(stored.alternate_phone));
  const digits = phone?.replace(/\D/g, '').replace(/^0+/, '');
  // The phone may only lack the country code.
  const isPhone = !!digits && whatsapp_number?.replace(/\D/g, '').endsWith(digits);
  // A number that stays is written all the same, since a wrong one may have been stored without an answer.
  const number = isPhone || isForWhatsapp(alternate_phone) ? whatsapp_number : phone;
  const columns = follows ? { ...edited, whatsapp_number: number } : edited;
  return writeCustomer(stored.id, columns, stampsOf(edited), known);
}

/** Creates the customer and logs their visit. Calling it again with the same id creates no second one. */
export async function saveNewCustomer(
  id: string,
  values: CustomerFormValues,
  visit: WalkInVisit | null,
): Promise<CustomerRecord> {
  const [company_id, userId] = [requireCompanyId(), getCurrentUserId()];
  const entered = { id, ...columnsOf(values), source: values.source };
  const customer = { ...entered, ...stampsOf(entered), company_id, created_by: userId };
  const visitId = derivedId(id, 'visit');
  const firstVisit = { ...visit, id: visitId, company_id, customer_id: id, logged_by: userId };
  const logging = visit
    ? upsert('customer_visits', firstVisit, ['id'])
    : remove('customer_visits', { id: visitId });
  // The customer is saved even if the visit can't be.
  const alongside = [mayFail([logging])];
  const entry = { table: 'customers', entered, subject: ['name'], alongside };
  const { row } = await commitRecord<CustomerRecord>(entry, [insert('customers', customer)]);
  return row;
}
