/*
 * Turns the rows that the payment form offers into text. For one kind of row, a picker holds fixed
 * wording and three functions: one gives the strings to search, one the two lines of the form's
 * field, one the line in the sheet. The pickers are constants without state of their own, so
 * nothing has to be set up or called in order before they are used. Small formatters for balance,
 * salary and date are shared between field and sheet, so that an amount reads the same in both.
 */
import { formatCurrency } from '@/ui/amounts/money';
import type { FeatherName } from '@/ui/iconName';
import { formatPattern } from '@/ui/time/datePattern';
import { bulleted } from '@/ui/words';
import type { ExpenseCategoryRecord } from '../records';
import { employeeName } from './form';
import type { Receivable } from './openOrders';
import type { Employee, Party, PaymentAccount } from './references';

type Text = string | null | undefined;

export interface PickerLine {
  title: string;
  detail: string;
  icon?: FeatherName;
  badge?: { label: string; fill: string } | null;
  note?: string | null;
  /** In green, at the right of the note. */
  figure?: string;
}

/** How one kind of row is called on the form, in its sheet, and searched. */
export interface Picker<Row> {
  icon: FeatherName;
  title: string;
  placeholder: string;
  searchHint: string;
  empty: string;
  emptyDetail?: string;
  /** Shown in the field when there is nothing to choose from, in place of the placeholder. */
  noRows?: string;
  /** The field's two lines when the form holds an id that is not among the rows. */
  unlisted: [title: string, detail?: () => string];
  /**
   * Empty columns go in as they are, so whoever searches these has to cope with null and undefined
   * among them.
   */
  searched: (row: Row) => Text[];
  /**
   * The title may be empty here, whereas a sheet's line needs a string: ORDERS passes its number
   * on as it is for the field, but puts "No order number" in its place for the sheet.
   */
  inField: (row: Row) => { title: Text; detail: Text; icon?: FeatherName };
  inSheet: (row: Row) => PickerLine;
}

const balance = (amount: number | null) => `Balance: ${formatCurrency(amount)}`;
/**
 * A salary of 0 gives null just as an unknown one does, so that neither is shown as an amount.
 */
const salary = ({ basic_salary }: Employee) =>
  basic_salary ? `Salary: ${formatCurrency(basic_salary)}` : null;
const dated = ({ order }: Receivable) => formatPattern(order.order_date, 'd MMM yyyy');
const nameAndPhone = ({ name, phone }: Party) => ({ title: name, detail: phone });

export const CUSTOMERS: Picker<Party> = {
  icon: 'user',
  title: 'Select Customer',
  placeholder: 'Tap to select customer',
  searchHint: 'Search by name, phone, email...',
  empty: 'No customers found',
  unlisted: ['Select Customer'],
  searched: ({ name, phone, email }) => [name, phone, email],
  inField: nameAndPhone,
  // With || an empty string counts as missing too: a phone of "" gives way to the email, and the
  // fixed text appears when both are empty.
  inSheet: ({ name, phone, email, city }) => ({
    title: name,
    detail: bulleted(phone || email || 'No contact info', city),
  }),
};

export const SUPPLIERS: Picker<Party> = {
  icon: 'truck',
  title: 'Select Supplier',
  placeholder: 'Tap to select supplier',
  searchHint: 'Search by name, phone, contact...',
  empty: 'No suppliers found',
  unlisted: ['Select Supplier'],
  searched: ({ name, phone, contact_person }) => [name, phone, contact_person],
  inField: nameAndPhone,
  // The contact person takes precedence here, while the field shows the phone.
  inSheet: ({ name, phone, contact_person, city }) => ({
    title: name,
    detail: bulleted(contact_person || phone || 'No contact info', city),
  }),
};

export const EMPLOYEES: Picker<Employee> = {
  icon: 'user',
  title: 'Select Employee',
  placeholder: 'Tap to select employee',
  searchHint: 'Search by name, code, position...',
  empty: 'No employees found',
  unlisted: ['Select Employee'],
  searched: (row) => [employeeName(row), row.employee_code, row.position, row.department],
  inField: (row) => ({
    title: employeeName(row),
    detail: bulleted(row.position || row.employee_code, salary(row)),
  }),
  // The code has its badge in the sheet, so the detail falls back from the position to the
  // department, not to the code as in the field.
  inSheet: (row) => ({
    title: employeeName(row),
    badge: row.employee_code ? { label: row.employee_code, fill: '#6366F1' } : null,
    detail: bulleted(row.position || row.department || 'No position', row.phone),
    note: salary(row),
  }),
};

/**
 * A status without an entry gets the red that ORDERS falls back to.
 */
const STATUS_FILLS: Partial<Record<string, string>> = { paid: '#10B981', partial: '#F59E0B' };

/**
 * The detail of unlisted is a function, so the zero balance is formatted when it is asked for, not
 * when this module loads.
 */
export const ORDERS: Picker<Receivable> = {
  icon: 'file-text',
  title: 'Select Sales Order',
  placeholder: 'Tap to select order',
  searchHint: 'Search by order number...',
  empty: 'No unpaid orders found',
  emptyDetail: 'This customer has no sales orders with outstanding balances',
  noRows: 'No unpaid orders found',
  unlisted: ['Select Order', () => balance(0)],
  // An invoice that is offered by itself has its own number, so its order's number is searched as
  // well: "SO-2" also finds invoice X-2 of that order.
  searched: ({ number, order }) => [number, order.order_number, order.customer_name],
  inField: (row) => ({ title: row.number, detail: bulleted(balance(row.balance_due), dated(row)) }),
  inSheet: (row) => ({
    title: row.number || 'No order number',
    badge: { label: row.status, fill: STATUS_FILLS[row.status] ?? '#EF4444' },
    detail: bulleted(row.detail, dated(row)),
    note: `Total: ${formatCurrency(row.total)}`,
    figure: balance(row.balance_due),
  }),
};

export const EXPENSE_CATEGORIES: Picker<ExpenseCategoryRecord> = {
  icon: 'tag',
  title: 'Select Expense Category',
  placeholder: 'Tap to select expense category',
  searchHint: 'Search by name, code...',
  empty: 'No expense categories found',
  unlisted: ['Select Category'],
  searched: ({ category_name, category_code }) => [category_name, category_code],
  inField: ({ category_name, category_code }) => ({ title: category_name, detail: category_code }),
  inSheet: (row) => ({
    title: row.category_name,
    detail: bulleted(row.category_code || 'No code', row.description),
  }),
};

/**
 * Other account types have no entry and so get no icon of their own in the sheet.
 */
const ACCOUNT_ICONS: Partial<Record<string, FeatherName>> = { cash: 'dollar-sign', bank: 'home' };

export const ACCOUNTS: Picker<PaymentAccount> = {
  icon: 'credit-card',
  title: 'Select Account',
  placeholder: 'Tap to select account',
  searchHint: 'Search by name, bank, type...',
  empty: 'No accounts found',
  unlisted: ['Select Account'],
  searched: (row) => [row.account_name, row.account_type, row.bank_name, row.account_number],
  // Cash alone changes the icon in the field. A bank account leaves it undefined here, although it
  // has one in the sheet.
  inField: ({ account_name, account_type, bank_name }) => ({
    title: account_name,
    detail: bulleted(account_type.toUpperCase(), bank_name),
    icon: account_type === 'cash' ? 'dollar-sign' : undefined,
  }),
  inSheet: (row) => ({
    title: row.account_name,
    icon: ACCOUNT_ICONS[row.account_type],
    badge: row.is_default ? { label: 'Default', fill: '#10B981' } : null,
    detail: bulleted(row.account_type.toUpperCase(), row.bank_name, row.account_number),
    note: balance(row.current_balance),
  }),
};
