import { formatCurrency } from '@/ui/amounts/money';
import { withoutTraces } from '@/ui/amounts/sums';
import { LARGEST_AMOUNT, typedAmount } from '@/ui/fields/typedNumber';
import type { ExpenseCategoryRecord } from '../records';
import type { BillPrefill, PaymentPurpose, ReceiptPrefill } from '../routes';
import { CUSTOMER_RECEIPT, type PaymentCategory, SUPPLIER_PAYMENT } from './categories';
import { accountOfMethod, PAYMENT_METHODS, type PaymentMethod } from './methods';
import type { Receivable } from './openOrders';
import type { Employee, Party, PaymentAccount } from './references';

/** Joins the texts that aren't empty, with `between` between them. */
export const joined = (between: string, ...texts: (string | null | undefined | false)[]) =>
  texts.filter(Boolean).join(between);

/** The values of the form. An empty id means that nothing is chosen. */
export interface RecordPaymentForm {
  category: PaymentCategory | null;
  accountId: string;
  customerId: string;
  supplierId: string;
  employeeId: string;
  salesOrderId: string;
  /** The invoice to collect: the one that the form was opened for, or the chosen order's. */
  invoiceId: string;
  /** The legal entity that issued it. */
  issuerId: string;
  /** The bill that the form was opened to pay. Another supplier or category drops it. */
  vendorBillId: string;
  expenseCategoryId: string;
  /** What tells the entry from others of the same amount: the bill, or the customer, supplier, employee or expense category chosen last. */
  party: string;
  /** As typed. */
  amount: string;
  paymentMethod: string;
  reference: string;
  description: string;
  /** What the last choice has filled in. The next one takes it back, and what the user has typed stays. */
  suggested: Suggested;
}

type Form = RecordPaymentForm;
type Suggested = Pick<Form, 'amount' | 'reference' | 'description'>;

const NOBODY = {
  customerId: '',
  supplierId: '',
  employeeId: '',
  salesOrderId: '',
  invoiceId: '',
  issuerId: '',
  vendorBillId: '',
  expenseCategoryId: '',
  party: '',
};

export const emptyForm = (accountId = ''): Form => ({
  ...NOBODY,
  category: null,
  accountId,
  amount: '',
  paymentMethod: 'cash',
  reference: '',
  description: '',
  suggested: { amount: '', reference: '', description: '' },
});

/** The fields as a choice fills them in, such as an order with its balance and number. */
const fieldsWithSuggestion = (
  form: Form,
  { amount = '', reference = '', description }: Partial<Suggested> & Pick<Suggested, 'description'>,
) => ({
  amount: amount || typedAmountIn(form),
  reference: reference || reworded('reference', form, ''),
  description: reworded('description', form, description),
  suggested: { amount, reference, description },
});

/** The amount that the user has typed. It is empty while the field holds what a choice has filled in. */
const typedAmountIn = ({ amount, suggested }: Form) => (amount === suggested.amount ? '' : amount);

/** Replaces the suggested words, and keeps what the user has added after them. */
function reworded(field: 'reference' | 'description', form: Form, words: string): string {
  const text = form[field];
  const suggested = form.suggested[field];
  if (!text) return words;
  const added = text.slice(suggested.length);
  // "Rental van" is the user's own, also where "Rent" was suggested.
  const isSuggested = text.startsWith(suggested) && /^($|[\s,.;:])/.test(added);
  // Without words, the user's own number loses the comma that stood before it.
  return isSuggested ? (words + added).replace(/^[\s,.;:]+/, '') : text;
}

export const withPurpose = ({ prefill, ...bill }: PaymentPurpose, form: Form): Form =>
  withBill(withPrefill(form, prefill), bill);

/**
 * Names the invoice or bill that the form was opened for when it no longer pays that one, since the user has chosen another party or order.
 * The form warns of it. Null otherwise.
 */
export function strayedFrom(purpose: PaymentPurpose, form: Form): string | null {
  const { invoiceId, vendorBillId, reference } = withPurpose(purpose, emptyForm());
  if (invoiceId && form.invoiceId !== invoiceId) return `Invoice ${reference}`;
  if (vendorBillId && form.vendorBillId !== vendorBillId) return joined(' ', 'Bill', purpose.billNumber);
  return null;
}

/** What an invoice or bill still asks for goes into the field as it is: 13.125 Omani rials aren't 13.13. */
const amountOwed = (owed = 0) => (owed > 0 ? String(withoutTraces(owed)) : '');

function withPrefill(form: Form, prefill?: ReceiptPrefill): Form {
  if (!prefill?.customerId && !prefill?.invoiceId) return form;
  return {
    ...withCategory(form, CUSTOMER_RECEIPT),
    customerId: prefill.customerId ?? '',
    salesOrderId: prefill.salesOrderId ?? '',
    invoiceId: prefill.invoiceId ?? '',
    issuerId: prefill.businessUnitId ?? '',
    ...fieldsWithSuggestion(form, {
      amount: amountOwed(prefill.amount),
      reference: prefill.reference,
      description: prefill.description || CUSTOMER_RECEIPT.label,
    }),
  };
}

function withBill(form: Form, { vendorBillId, billNumber, supplierId, amount }: BillPrefill): Form {
  if (!vendorBillId) return form;
  return {
    ...withCategory(form, SUPPLIER_PAYMENT),
    vendorBillId,
    supplierId: supplierId ?? '',
    party: billNumber ?? '',
    ...fieldsWithSuggestion(form, {
      amount: amountOwed(amount),
      description: billNumber ? `Payment for Bill ${billNumber}` : SUPPLIER_PAYMENT.label,
    }),
  };
}

const withCategory = (form: Form, category: PaymentCategory): Form => ({
  ...form,
  ...NOBODY,
  category,
  ...fieldsWithSuggestion(form, { description: category.label }),
});

/** The form after a tap on a category. Going back to the category that the form was opened with also brings back its invoice or bill. */
export function withChosenCategory(form: Form, category: PaymentCategory, purpose: PaymentPurpose): Form {
  const opened = withPurpose(purpose, { ...form, category: null });
  return opened.category?.id === category.id
    ? {
        ...opened,
        amount: typedAmountIn(form) || opened.amount,
        reference: reworded('reference', form, opened.suggested.reference),
      }
    : withCategory(form, category);
}

const fieldsForParty = (form: Form, name: string, amount?: string) =>
  fieldsWithSuggestion(form, {
    amount,
    description: form.category ? `${form.category.label} - ${name}` : form.suggested.description,
  });

export const withCustomer = (form: Form, { id, name }: Pick<Party, 'id' | 'name'>): Form => ({
  ...form,
  customerId: id,
  party: name,
  salesOrderId: '',
  invoiceId: '',
  issuerId: '',
  ...fieldsForParty(form, name),
});

export function withSupplier(form: Form, { id, name }: Party): Form {
  // A bill without a supplier stays chosen when the user names one.
  if (form.vendorBillId && !form.supplierId) return { ...form, supplierId: id };
  return { ...form, supplierId: id, party: name, vendorBillId: '', ...fieldsForParty(form, name) };
}

export const employeeName = ({ first_name, last_name }: Employee) => joined(' ', first_name, last_name);

export const withEmployee = (form: Form, employee: Employee): Form => ({
  ...form,
  employeeId: employee.id,
  party: employeeName(employee),
  ...fieldsForParty(
    form,
    employeeName(employee),
    employee.basic_salary ? String(employee.basic_salary) : undefined,
  ),
});

export const withOrder = (form: Form, { order, invoice, number, balance_due }: Receivable): Form => ({
  ...form,
  salesOrderId: order.id,
  invoiceId: invoice?.id ?? '',
  issuerId: invoice?.operating_company_id ?? '',
  ...fieldsWithSuggestion(form, {
    amount: String(balance_due),
    reference: number ?? '',
    description: joined(' - ', joined(' ', 'Payment for Order', order.order_number), order.customer_name),
  }),
});

export const withExpenseCategory = (form: Form, { id, category_name }: ExpenseCategoryRecord): Form => ({
  ...form,
  expenseCategoryId: id,
  party: category_name,
  ...fieldsWithSuggestion(form, { description: category_name || form.suggested.description }),
});

/** Another method brings its own account. One that the user has chosen stays, if it is of a kind that suits the new method. */
export function withMethod(form: Form, method: PaymentMethod, accounts: PaymentAccount[]): Form {
  const last = PAYMENT_METHODS.find(({ id }) => id === form.paymentMethod);
  const isChosen = form.accountId !== (last && accountOfMethod(last, accounts)?.id);
  const chosen = isChosen && accounts.find(({ id }) => id === form.accountId);
  const stays = chosen && method.accountTypes.includes(chosen.account_type);
  const accountId = (!stays && accountOfMethod(method, accounts)?.id) || form.accountId;
  return { ...form, paymentMethod: method.id, accountId };
}

/** The typed amount, which the preview and the button show and which is booked; 0 when it isn't a number. */
export const amountOf = ({ amount }: Pick<Form, 'amount'>) => typedAmount(amount);

/** Describes the entry so that a question can name it: "the receipt of AED 5,000.00 (Noor Haddad, Cheque, 000102)". */
export function entryInWords(form: Form, businessUnit?: string): string {
  const method = PAYMENT_METHODS.find(({ id }) => id === form.paymentMethod)?.label;
  const marks = joined(', ', businessUnit, form.party || form.category?.label, method, form.reference);
  return `the ${form.category?.type} of ${formatCurrency(amountOf(form))} (${marks})`;
}

/**
 * Whether the form asks for a customer. It doesn't for the invoice of a walk-in, who has no customer record: the receipt would be credited
 * to somebody else.
 */
export const asksForCustomer = ({ category, invoiceId, customerId }: Form) =>
  !!category?.requiresCustomer && !(invoiceId && !customerId);

/** The first thing that keeps the form from being recorded, in words for the user. */
export function faultOf(form: Form): string | null {
  const { category } = form;
  if (!category || !form.amount) return 'Please fill in all required fields';
  const amount = amountOf(form);
  // The upper limit catches a card number that was typed into the amount field.
  if (amount <= 0 || amount > LARGEST_AMOUNT) return 'Please enter a valid amount';
  if (asksForCustomer(form) && !form.customerId) return 'Please select a customer';
  if (category.requiresSupplier && !form.supplierId) return 'Please select a supplier';
  if (category.requiresEmployee && !form.employeeId) return 'Please select an employee';
  if (category.requiresExpenseCategory && !form.expenseCategoryId) return 'Please select an expense category';
  return form.accountId ? null : 'Please select an account';
}
