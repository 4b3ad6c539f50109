import { cleanSearchText } from '@/app/backend/searchText';
import { type CustomerQuestion, matchCustomers } from '@/customers/service/customerSearch';
import { useSearch } from '@/ui/read/useSearch';

/** Customers as their name or number is typed, from the second character on. */
export function useCustomerSearch(companyId: string, typed: string, question: CustomerQuestion) {
  const text = cleanSearchText(typed);
  const search = useSearch({
    question: ['customers', 'matches', companyId, question],
    text,
    minLength: 2,
    search: (wanted) => matchCustomers(companyId, wanted, question),
  });
  return { search, none: text.length >= 2 && 'No customers found' };
}
