import { useRead } from '@/ui/read/useRead';
import { fetchCustomersForDropdown, fetchLeadsForDropdown, fetchUsersForAssignment } from '../choices';

const LISTS = {
  'lead-options': fetchLeadsForDropdown,
  'customer-options': fetchCustomersForDropdown,
  'assignable-users': fetchUsersForAssignment,
};

/** The options of a picker, shared by every form that offers them. */
export const useChoices = (list: keyof typeof LISTS, companyId: string) =>
  useRead({
    question: ['crm', list, companyId],
    read: () => LISTS[list](companyId),
    staleTime: 300_000,
    retries: 2,
  });
