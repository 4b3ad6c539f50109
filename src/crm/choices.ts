import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';

export interface Choice {
  id: string;
  name: string;
}

const choicesOf = (table: string, companyId: string, columns = 'id, name') =>
  readAll<Choice>(() =>
    supabase.from(table).select(columns).match({ company_id: companyId, is_deleted: false }).order('name'),
  );

export const fetchLeadsForDropdown = (companyId: string) => choicesOf('crm_leads', companyId);
export const fetchCustomersForDropdown = (companyId: string) => choicesOf('customers', companyId);
export const fetchUsersForAssignment = (companyId: string) =>
  choicesOf('users', companyId, 'id, name, email');
