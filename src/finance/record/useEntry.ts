import { useRef, useState } from 'react';
import { useRead } from '@/ui/read/useRead';
import type { PaymentCategory } from './categories';
import { getDefaultAccountsForTransaction } from './defaultAccounts';
import { emptyForm, type RecordPaymentForm, withCategory } from './form';
import { accountOfMethod, nextAccount, openingAccount, type PaymentMethod } from './methods';
import { fetchSalesOrdersForPayment } from './openOrders';
import { getPostingRuleAccounts } from './postingRules';
import type { ReferenceData } from './useReferences';
import { useSubmit } from './useSubmit';

/** Fills the empty form with what it was opened for. */
export type Prefilled = (form: RecordPaymentForm) => RecordPaymentForm;

export type EntryState = ReturnType<typeof useEntry>;

/** The receipt or payment being entered. Its orders and its preview are read for the form as it stands, so neither can lag behind it. */
export function useEntry(companyId: string, reference: ReferenceData, prefilled: Prefilled) {
  const { accounts, businessUnits, suggestedAccountId } = reference;
  const loaded = (accountId?: string) => accounts.find(({ id }) => id === accountId);
  const [form, setForm] = useState(() =>
    prefilled(emptyForm((loaded(suggestedAccountId) ?? openingAccount(accounts))?.id)),
  );
  const [businessUnitId, setBusinessUnitId] = useState(
    (businessUnits.find(({ is_default }) => is_default) ?? businessUnits[0])?.id,
  );
  const { category, customerId, expenseCategoryId } = form;
  const account = loaded(form.accountId);
  const change = (values: Partial<RecordPaymentForm>) => setForm((before) => ({ ...before, ...values }));

  const offersOrders = !!category?.requiresSalesOrder && !!customerId;
  const orders = useRead({
    question: ['open orders', companyId, offersOrders && customerId],
    read: () => fetchSalesOrdersForPayment(companyId, customerId),
    enabled: offersOrders,
    fresh: true,
    logAs: 'Error loading sales orders:',
  });
  const preview = useRead({
    question: ['journal preview', companyId, category?.id, expenseCategoryId, form.accountId],
    read: async () => category && getPostingRuleAccounts(companyId, category, expenseCategoryId, account),
    enabled: !!category,
    fresh: true,
    logAs: 'Error loading journal preview:',
  });

  /** Counts the taps that settle category, method or account. A default account that arrives after a further one is dropped. */
  const taps = useRef(0);
  const settle = (values: Partial<RecordPaymentForm>) => {
    taps.current += 1;
    change(values);
  };
  const { handleSubmit, ...submission } = useSubmit({ companyId, form, account, businessUnitId }, () =>
    settle(emptyForm(nextAccount(accounts)?.id)),
  );

  return {
    ...submission,
    form,
    setForm,
    change,
    account,
    accounts,
    businessUnits,
    businessUnitId,
    setBusinessUnitId,
    offersOrders,
    orders,
    preview,
    clearCategory: () => settle({ category: null }),
    selectAccount: (accountId: string) => settle({ accountId }),
    selectMethod: (method: PaymentMethod) =>
      settle({
        paymentMethod: method.id,
        accountId: accountOfMethod(method, accounts)?.id ?? form.accountId,
      }),

    async handleCategorySelect(chosen: PaymentCategory) {
      const tap = ++taps.current;
      setForm((before) => withCategory(before, chosen));
      const suggested = await getDefaultAccountsForTransaction(companyId, chosen.id).catch(() => null);
      const accountId = loaded(suggested?.accountId)?.id;
      if (accountId && tap === taps.current) change({ accountId });
    },

    handleSubmit() {
      taps.current += 1;
      void handleSubmit();
    },
  };
}
