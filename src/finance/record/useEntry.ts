/*
 * Holds the state of the payment form and derives the rest from it: the chosen account, the
 * business unit, the open orders and the journal preview. Changes go through `change`, or through
 * `settle` when they must also outdate a default account that is still being read. Submitting is
 * handed to `useSubmit`, which gets the form as of the current render and calls `startAnother`
 * when the user wants a further entry.
 */
import { useRef, useState } from 'react';
import { useRead } from '@/ui/read/useRead';
import type { PaymentPurpose } from '../routes';
import type { PaymentCategory } from './categories';
import { getDefaultAccountsForTransaction } from './defaultAccounts';
import {
  emptyForm,
  type RecordPaymentForm,
  strayedFrom,
  withChosenCategory,
  withMethod,
  withPurpose,
} from './form';
import { nextAccount, openingAccount, type PaymentMethod } from './methods';
import { fetchSalesOrdersForPayment, receivablesOf } from './openOrders';
import { getPostingRuleAccounts } from './postingRules';
import type { ReferenceData } from './useReferences';
import { useSubmit } from './useSubmit';

export type EntryState = ReturnType<typeof useEntry>;

/** The receipt or payment being entered, with the customer's open orders and the preview of its journal. */
export function useEntry(companyId: string, reference: ReferenceData, openedFor: PaymentPurpose) {
  const { accounts, businessUnits, suggestedAccountId } = reference;
  // Gives undefined for an id that isn't among the loaded accounts, so a suggested account missing
  // from the list falls back to the opening one.
  const loaded = (accountId?: string) => accounts.find(({ id }) => id === accountId);
  /** The invoice or bill that the form was opened for. "Record Another" begins an entry without one. */
  const [purpose, setPurpose] = useState(openedFor);
  // The initial form is worked out on the first render only. Later changes of `reference` or
  // `openedFor` leave what the user has entered alone.
  const [form, setForm] = useState(() =>
    withPurpose(purpose, emptyForm((loaded(suggestedAccountId) ?? openingAccount(accounts))?.id)),
  );
  const unit = businessUnits.find(({ is_default }) => is_default) ?? businessUnits[0];
  const [ownUnitId, setOwnUnitId] = useState(unit?.id);
  const { category, customerId, expenseCategoryId } = form;
  // The form's issuer goes before the unit chosen here: with own unit A and issuer B the result is
  // B. Without any unit of its own the hook gives none, even if an issuer is set.
  const businessUnitId = ownUnitId && (form.issuerId || ownUnitId);
  const account = loaded(form.accountId);
  // Merges into the latest form and not into the one of this render, so a change made after an
  // await doesn't undo what was typed meanwhile.
  const change = (values: Partial<RecordPaymentForm>) => setForm((before) => ({ ...before, ...values }));

  const offersOrders = !!category?.requiresSalesOrder && !!customerId;
  // Customer and company are part of the question, so another customer's orders are read as a
  // different question.
  const orders = useRead({
    question: ['open orders', companyId, offersOrders && customerId],
    read: async () =>
      (await fetchSalesOrdersForPayment(companyId, customerId)).flatMap((order) =>
        receivablesOf(order, businessUnits),
      ),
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

  /**
   * Counts the taps that choose a category, method or account. The default account of a category is read after the tap; when the user
   * has chosen something else by then, it is dropped.
   */
  const taps = useRef(0);
  const settle = (values: Partial<RecordPaymentForm>) => {
    taps.current += 1;
    change(values);
  };
  const startAnother = () => {
    // The purpose is emptied together with the form, because `unpaid` compares the two.
    setPurpose({});
    settle(emptyForm(nextAccount(accounts)?.id));
  };
  const { handleSubmit, ...submission } = useSubmit(
    { companyId, form, account, businessUnitId },
    businessUnits.find(({ id }) => id === businessUnitId)?.name,
    startAnother,
  );

  return {
    ...submission,
    form,
    setForm,
    unpaid: strayedFrom(purpose, form),
    change,
    account,
    accounts,
    businessUnits,
    businessUnitId,
    setBusinessUnitId(id: string) {
      setOwnUnitId(id);
      // The issuer would otherwise still win over the unit just chosen. This isn't counted as a
      // tap, so a default account on its way is still accepted.
      change({ issuerId: '' });
    },
    offersOrders,
    orders,
    preview,
    clearCategory: () => settle({ category: null }),
    selectAccount: (accountId: string) => settle({ accountId }),
    selectMethod(method: PaymentMethod) {
      // Counted by hand, since `withMethod` needs the form before the change and `settle` takes
      // only ready values.
      taps.current += 1;
      setForm((before) => withMethod(before, method, accounts));
    },

    async handleCategorySelect(chosen: PaymentCategory) {
      // Remembers which tap this read belongs to. If this is tap 3 and the user picks an account
      // during the read, the count is 4 when the answer comes, and the suggestion is dropped.
      const tap = ++taps.current;
      setForm((before) => withChosenCategory(before, chosen, purpose));
      // The default is only a convenience: when reading it fails, the account already in the form
      // stays.
      const suggested = await getDefaultAccountsForTransaction(companyId, chosen.id).catch(() => null);
      const accountId = loaded(suggested?.accountId)?.id;
      if (accountId && tap === taps.current) change({ accountId });
    },

    handleSubmit() {
      // From here on a late default account must not change the form that is being recorded.
      taps.current += 1;
      void handleSubmit();
    },
  };
}
