import { usersOf } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { readCustomersByName } from '@/customers/service/customerChoices';

export interface Choice {
  id: string;
  name: string;
  /** Tells people of the same name apart. */
  phone?: string | null;
}

export const fetchLeadsForDropdown = (companyId: string) =>
  readAll<Choice>(() =>
    supabase
      .from('crm_leads')
      .select('id, name')
      .match({ company_id: companyId, is_deleted: false })
      .order('name'),
  );

export const fetchCustomersForDropdown = (companyId: string) =>
  readCustomersByName<Choice>(companyId, 'id, name, phone');

/** Whoever has no name yet is offered by e-mail address. */
export async function fetchUsersForAssignment(companyId: string): Promise<Choice[]> {
  const users = await readAll<Choice & { email: string }>(() =>
    usersOf(companyId, 'id, name, email').eq('is_deleted', false).order('name'),
  );
  return users.map(({ id, name, email }) => ({ id, name: name || email }));
}
