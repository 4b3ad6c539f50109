import { supabase } from '@/app/backend/client';

/** Any one letter matches most customers; more ids than this don't fit into a request. */
const MOST_IDS = 200;

/**
 * Customers in whose given columns the text stands, as far as they have quotes or orders to be found. The text must be clean; a
 * failed read finds none.
 */
export async function findCustomerIds(
  companyId: string,
  having: 'quotes' | 'sales_orders',
  columns: readonly string[],
  text: string,
) {
  const { data } = await supabase
    .from('customers')
    .select(`id, ${having}!${having}_customer_id_fkey!inner(id)`)
    .eq('company_id', companyId)
    .or(columns.map((column) => `${column}.ilike.%${text}%`).join(','))
    .limit(1, { referencedTable: having })
    .limit(MOST_IDS)
    .overrideTypes<{ id: string }[], { merge: false }>();
  return (data ?? []).map(({ id }) => id);
}

/** Rows of which a column holds the text, or which belong to one of the customers found. */
export const matchTextOrCustomer = (columns: readonly string[], text: string, customerIds: string[]) =>
  [
    ...columns.map((column) => `${column}.ilike.%${text}%`),
    ...(customerIds.length ? [`customer_id.in.(${customerIds.join(',')})`] : []),
  ].join(',');
