import { useRead } from '@/ui/read/useRead';
import type { PaymentPurpose } from '../routes';
import { CUSTOMER_RECEIPT } from './categories';
import { getDefaultAccountsForTransaction } from './defaultAccounts';
import {
  fetchAccounts,
  fetchBusinessUnits,
  fetchCustomers,
  fetchEmployees,
  fetchExpenseCategories,
  fetchSuppliers,
} from './references';

/** What no entry can be booked without. The form waits for it. */
async function loadReferenceData(companyId: string, isPrefilled: boolean) {
  const [accounts, businessUnits, suggested] = await Promise.all([
    fetchAccounts(companyId),
    fetchBusinessUnits(companyId),
    isPrefilled ? getDefaultAccountsForTransaction(companyId, CUSTOMER_RECEIPT.id).catch(() => null) : null,
  ]);
  return { accounts, businessUnits, suggestedAccountId: suggested?.accountId };
}

export type ReferenceData = Awaited<ReturnType<typeof loadReferenceData>>;
export type PickerLists = ReturnType<typeof useReferences>['lists'];

/** Everything that the form offers, read side by side as it opens. A long list of customers holds up only its own sheet. */
export function useReferences(companyId: string, { prefill, supplierId }: PaymentPurpose) {
  const once = <Data>(what: string, read: (companyId: string) => Promise<Data>) => ({
    question: [what, companyId],
    read: () => read(companyId),
    enabled: !!companyId,
    fresh: true,
    logAs: `Error loading ${what}:`,
  });
  return {
    reference: useRead(once('reference data', (id) => loadReferenceData(id, !!prefill))),
    lists: {
      customers: useRead(once('customers', fetchCustomers)),
      suppliers: useRead(once('suppliers', (id) => fetchSuppliers(id, supplierId))),
      employees: useRead(once('employees', fetchEmployees)),
      expenseCategories: useRead(once('expense categories', fetchExpenseCategories)),
    },
  };
}
