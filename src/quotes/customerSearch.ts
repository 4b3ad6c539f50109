import { supabase } from '@/app/backend';

/** Any one letter matches most customers; more ids than this don't fit into a request. */
const MOST_IDS = 200;

/** The customers in whose given columns the text stands. The text must be clean; a failed read finds none. */
export async function findCustomerIds(companyId: string, columns: readonly string[], text: string) {
  const { data } = await supabase
    .from('customers')
    .select('id')
    .eq('company_id', companyId)
    .or(columns.map((column) => `${column}.ilike.%${text}%`).join(','))
    .limit(MOST_IDS);
  return (data ?? []).map(({ id }) => id as string);
}

/** Rows of which a column holds the text, or which belong to one of the customers found. */
export const matchTextOrCustomer = (columns: readonly string[], text: string, customerIds: string[]) =>
  [
    ...columns.map((column) => `${column}.ilike.%${text}%`),
    ...(customerIds.length ? [`customer_id.in.(${customerIds.join(',')})`] : []),
  ].join(',');
