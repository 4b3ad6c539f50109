import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { dataOf } from '@/app/backend/requests';

const living = (companyId: string, columns: string) =>
  supabase.from('customers').select(columns).match({ company_id: companyId, is_deleted: false });

/** These columns of every customer who is not deleted, by name: what a picker offers. */
export const readCustomersByName = <Row extends { id: string }>(companyId: string, columns = '*') =>
  readAll<Row>(() => living(companyId, columns).order('name'));

/** The first customer that was made of the lead. */
export async function findCustomerOfLead(companyId: string, leadId: string): Promise<string | undefined> {
  const { data, error } = await living(companyId, 'id')
    .eq('lead_id', leadId)
    .order('created_at')
    .limit(1)
    .maybeSingle<{ id: string }>();
  if (error) throw error;
  return data?.id;
}

/** The customers with this e-mail, which is stored in small letters. */
export const findCustomersByEmail = (companyId: string, email: string) =>
  dataOf<{ id: string; name: string }[]>(living(companyId, 'id, name').match({ email }));
