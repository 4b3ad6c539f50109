import { usersOf } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { readCustomersByName } from '@/customers/service/customerChoices';
import { digitsOf } from './phoneNumbers';

export interface Choice {
  id: string;
  name: string;
  /** Tells people of the same name apart. */
  phone?: string | null;
}

/** This list also has the leads that a salesperson may not open, so of a phone it tells the last four digits only. */
export async function fetchLeadsForDropdown(companyId: string): Promise<Choice[]> {
  const leads = await readAll<Choice>(() =>
    supabase
      .from('crm_leads')
      .select('id, name, phone')
      .match({ company_id: companyId, is_deleted: false })
      .order('name'),
  );
  return leads.map(({ id, name, phone }) => {
    const end = digitsOf(phone).slice(-4);
    return { id, name, phone: end && `…${end}` };
  });
}

export const fetchCustomersForDropdown = (companyId: string) =>
  readCustomersByName<Choice>(companyId, 'id, name, phone');

/** Whoever has no name yet is offered by e-mail address. */
export async function fetchUsersForAssignment(companyId: string): Promise<Choice[]> {
  const users = await readAll<Choice & { email: string }>(() =>
    usersOf(companyId, 'id, name, email').match({ status: 'active', is_deleted: false }).order('name'),
  );
  return users.map(({ id, name, email }) => ({ id, name: name || email }));
}
