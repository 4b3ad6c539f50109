import { usersOf } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { readCustomersByName } from '@/customers/service/customerChoices';

export interface Choice {
  id: string;
  name: string;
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
  readCustomersByName<Choice>(companyId, 'id, name');

export const fetchUsersForAssignment = (companyId: string) =>
  readAll<Choice>(() => usersOf(companyId, 'id, name, email').eq('is_deleted', false).order('name'));
