/*
 * Books one payment or receipt as a completed transaction. The form becomes a draft row, and
 * `postTransaction` gets that draft with a callback that supplies the ledger side: the two
 * accounts of the posting rule, and whatever `recordBillPayment` returns for a bill. The caller
 * brings the id, so a repeated call with the same id speaks of the same transaction.
 */
import { postTransaction } from '@/accounting/posting/posting';
import { tenantToday } from '@/app/company/tenantClock';
import { recordBillPayment } from '@/payables/bills/billPayments';
import type { PaymentCategory } from './categories';
import { amountOf, type RecordPaymentForm } from './form';
import { getPostingRuleAccounts } from './postingRules';
import type { PaymentAccount } from './references';

/** What the form held when its button was pressed. */
export interface Entry {
  /** Of the transaction. The form keeps it through edits and failed saves, so that one entry is recorded once. */
  id: string;
  companyId: string;
  form: RecordPaymentForm;
  category: PaymentCategory;
  account?: PaymentAccount;
  businessUnitId?: string;
}

/**
 * A class of its own, so that `useSubmit` can find it among the causes of a failure and show its
 * message under its own title.
 */
export class NoPostingRule extends Error {
  constructor({ label }: PaymentCategory) {
    super(`Please configure posting rules for "${label}" in Settings > Finance > Posting Rules.`);
  }
}

/** Books the entry under the company's posting rule, and on the bill that it pays. Throws `NoPostingRule` when there is none. */
export function recordEntry({ id, companyId, form, category, account, businessUnitId }: Entry) {
  const amount = amountOf(form);
  // Any type other than 'receipt' counts as money out. A receipt of 600 has a deposit of 600 and a
  // withdrawal of 0, a payment of 600 the reverse.
  const isIn = category.type === 'receipt';
  const draft = {
    id,
    company_id: companyId,
    transaction_date: tenantToday(),
    transaction_type: category.type,
    transaction_subtype: category.id,
    amount,
    deposit_amount: isIn ? amount : 0,
    withdrawal_amount: isIn ? 0 : amount,
    account_id: form.accountId,
    customer_id: form.customerId || null,
    supplier_id: form.supplierId || null,
    employee_id: form.employeeId || null,
    expense_category_id: form.expenseCategoryId || null,
    sales_order_id: form.salesOrderId || null,
    invoice_id: form.invoiceId || undefined,
    vendor_bill_id: form.vendorBillId || null,
    is_expense: !!category.isExpense,
    payment_method: form.paymentMethod,
    reference_number: form.reference || null,
    description: form.description || category.label,
    narration: form.description || null,
    status: 'completed' as const,
    ...(businessUnitId && { operating_company_id: businessUnitId }),
  };
  return postTransaction(draft, async () => {
    const [sides, first] = await Promise.all([
      getPostingRuleAccounts(companyId, category, form.expenseCategoryId, account),
      form.vendorBillId ? recordBillPayment(form.vendorBillId, amount) : [],
    ]);
    if (!sides?.debitAccountId) throw new NoPostingRule(category);
    // The main account is the debit side for money in and the credit side for money out. A rule
    // that debits A and credits B gives A, B for a receipt and B, A for a payment.
    const [main, contra] = isIn
      ? [sides.debitAccountId, sides.creditAccountId]
      : [sides.creditAccountId, sides.debitAccountId];
    return { columns: { coa_id: main, contra_coa_id: contra }, first };
  });
}
