import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { updateAll } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { trying } from '@/app/backend/requests';
import type { CustomerRecord, CustomerWithRep } from '../records';
import { readCustomersByName } from './customerChoices';

export const WITH_SALES_REP = '*, sales_rep:users!customers_assigned_sales_rep_id_fkey(id, name)';

type NewCustomer = Partial<CustomerRecord> & Pick<CustomerRecord, 'company_id' | 'name'>;

/** One customer of the company, deleted or not; null when there is none. */
export async function readCustomer(
  id: string,
  companyId = requireCompanyId(),
): Promise<CustomerWithRep | null> {
  const { data } = await trying(
    'fetch customer',
    () =>
      supabase
        .from('customers')
        .select(WITH_SALES_REP)
        .match({ id, company_id: companyId })
        .maybeSingle()
        .throwOnError(),
    'Error fetching customer:',
  );
  return data as CustomerWithRep | null;
}

/** No screen uses it yet. */
export async function fetchAllCustomers(companyId: string): Promise<CustomerRecord[]> {
  const customers = await trying(
    'fetch customers',
    () => readCustomersByName<CustomerRecord>(companyId),
    'Error fetching all customers:',
  );
  console.log('Fetched all customers:', customers.length);
  return customers;
}

/** Saves these columns of a customer and no others. Throws the backend's refusal unchanged, also when the customer was deleted. */
export const writeCustomer = async (
  id: string,
  edits: Partial<CustomerRecord>,
  stamps: Partial<CustomerRecord> = {},
  known?: CustomerRecord,
) =>
  commitEdits<CustomerRecord>({
    table: 'customers',
    match: { id, company_id: requireCompanyId() },
    edits,
    stamps,
    known,
  });

const OPTIONAL_TEXTS = [
  'email',
  'phone',
  'alternate_phone',
  'address',
  'address_line2',
  'city',
  'state',
  'postal_code',
  'country',
  'floor',
  'tax_id',
  'notes',
  'assigned_sales_rep_id',
] as const;

const CHANGEABLE = [
  ...OPTIONAL_TEXTS,
  'name',
  'status',
  'source',
  'tags',
  'credit_limit',
  'payment_terms_days',
  'updated_by',
] as const;

/** No screen uses it yet. */
export const createCustomer = (input: NewCustomer): Promise<CustomerRecord> =>
  trying(
    'create customer',
    async () => {
      const id = input.id ?? newId();
      const customer = {
        ...Object.fromEntries(OPTIONAL_TEXTS.map((column) => [column, input[column] || null])),
        id,
        company_id: input.company_id,
        name: input.name,
        created_by: input.created_by || null,
        source: input.source || 'direct',
        tags: input.tags ?? [],
        credit_limit: input.credit_limit || 0,
        payment_terms_days: input.payment_terms_days || 30,
      };
      const entry = { table: 'customers', entered: customer, subject: ['name'] };
      return (await commitRecord<CustomerRecord>(entry)).row;
    },
    'Error creating customer:',
  );

/** No screen uses it yet. Null clears a column; one that is left out stays as stored. */
export function updateCustomer(id: string, changes: Partial<CustomerRecord>): Promise<CustomerRecord> {
  const given = CHANGEABLE.filter((column) => changes[column] !== undefined);
  const columns = Object.fromEntries(given.map((column) => [column, changes[column]]));
  return trying('update customer', () => writeCustomer(id, columns), 'Error updating customer:');
}

/** No screen uses it yet. Marks the customer as deleted. The row stays, since orders and invoices name it. */
export async function deleteCustomer(id: string, userId?: string): Promise<void> {
  const deleted = { is_deleted: true, updated_at: nowIso(), updated_by: userId || null };
  await trying(
    'delete customer',
    async () =>
      commit({ on: ['customers', id], typed: 'delete' }, [
        updateAll('customers', { id, company_id: requireCompanyId() }, deleted),
      ]),
    'Error deleting customer:',
  );
}
