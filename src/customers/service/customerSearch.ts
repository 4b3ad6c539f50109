import { supabase } from '@/app/backend/client';
import { failedTo } from '@/app/backend/failures';
import { trying } from '@/app/backend/requests';
import { holdsText } from '@/app/backend/searchText';
import type { CustomerRecord, PhoneMatch } from '../records';
import { SEARCHED_COLUMNS } from '../records';

/** A customer as a picker lists them. */
type CustomerOption = Pick<
  CustomerRecord,
  'id' | 'name' | 'phone' | 'email' | 'city' | 'assigned_sales_rep_id'
>;

const options = (companyId: string) =>
  supabase
    .from('customers')
    .select('id, name, phone, email, city, assigned_sales_rep_id')
    .eq('company_id', companyId);

export async function readRecentCustomers(companyId: string): Promise<CustomerOption[]> {
  const reading = options(companyId).order('updated_at', { ascending: false }).limit(10).throwOnError();
  return (await trying('load recent customers', () => reading, 'Error loading recent customers:')).data;
}

/** Customers whose name, phone or e-mail contains the text, which must be clean search text. Who came last stands first. */
export async function searchCustomers(companyId: string, text: string): Promise<CustomerOption[]> {
  const reading = options(companyId)
    .or(holdsText(SEARCHED_COLUMNS, text))
    .order('last_visit_date', { ascending: false, nullsFirst: false })
    .limit(20)
    .throwOnError();
  return (await trying('search customers', () => reading, 'Error searching customers:')).data;
}

type CustomerMatch = Pick<CustomerRecord, 'id' | 'name' | 'phone' | 'email' | 'code'>;

export interface CustomerQuestion {
  columns: readonly ('name' | 'phone' | 'email' | 'code')[];
  limit: number;
  deletedToo?: boolean;
}

/** The first customers, by name, in whose given columns the clean text stands. */
export async function matchCustomers(
  companyId: string,
  text: string,
  { columns, limit, deletedToo }: CustomerQuestion,
): Promise<CustomerMatch[]> {
  let query = supabase.from('customers').select('id, name, phone, email, code').eq('company_id', companyId);
  if (!deletedToo) query = query.eq('is_deleted', false);
  const { data, error } = await query.or(holdsText(columns, text)).order('name').order('id').limit(limit);
  if (error) throw failedTo('search customers', error);
  return data;
}

/** Customers that are not deleted, by name. An empty text finds the first ones. */
export async function searchCustomersByName(companyId: string, text: string, limit: number) {
  let query = supabase
    .from('customers')
    .select('id, name, phone')
    .match({ company_id: companyId, is_deleted: false });
  if (text) query = query.ilike('name', `%${text}%`);
  const { data, error } = await query.order('name').limit(limit);
  if (error) throw failedTo('search customers', error);
  return data as Pick<CustomerRecord, 'id' | 'name' | 'phone'>[];
}

/** The most ids that fit into one request. A search for a single letter would match more customers than that. */
const MOST_IDS = 170;

/**
 * The ids of customers whose given columns contain the text, for a search of quotes (or orders, or invoices) by their customer. Where
 * many customers match, they are those with the newest quotes.
 */
export async function findCustomerIds(
  companyId: string,
  having: 'quotes' | 'sales_orders' | 'invoices',
  columns: readonly string[],
  text: string,
) {
  const { data, error } = await supabase
    .from(having)
    .select('customer_id, customer:customers!customer_id!inner(id)')
    .eq('company_id', companyId)
    .or(holdsText(columns, text), { referencedTable: 'customer' })
    .order('created_at', { ascending: false })
    .limit(1000)
    .overrideTypes<{ customer_id: string }[], { merge: false }>();
  if (error) throw failedTo('search customers', error);
  return [...new Set(data.map(({ customer_id }) => customer_id))].slice(0, MOST_IDS);
}

/**
 * The last nine digits of a phone number, by which numbers are compared: they are the same with and without a country code. Empty when
 * there are fewer than six.
 */
export function comparableDigits(phone: string | null): string {
  const digits = (phone ?? '').replace(/\D/g, '').slice(-9);
  return digits.length < 6 ? '' : digits;
}

/** Up to five customers who have this number, as their first or second, however it was spaced. Throws when it fails. */
export async function findCustomersByPhone(companyId: string, phone: string): Promise<PhoneMatch[]> {
  const digits = comparableDigits(phone);
  if (!digits) return [];
  const { data, error } = await supabase
    .from('customers')
    .select(
      'id, name, phone, alternate_phone, last_visit_date, total_visit_count, assigned_sales_rep_worker_id',
    )
    .match({ company_id: companyId, is_deleted: false })
    // The pattern allows any characters between two digits, since numbers are stored with spaces and dashes. It also finds numbers with
    // other digits in between, which are removed below.
    .or(holdsText(['phone', 'alternate_phone'], [...digits].join('%')))
    .limit(50);
  if (error) throw failedTo('look up the phone number', error);
  const holds = (number: string | null) => (number ?? '').replace(/\D/g, '').includes(digits);
  return data.filter((customer) => holds(customer.phone) || holds(customer.alternate_phone)).slice(0, 5);
}
