/*
 * Holds the fixed tables of receipt and payment kinds and turns their rows into the category
 * objects that the grid and the form's fields read. A row gives seven values by position and,
 * optionally, a bundle of needs that says which party or expense fields to ask for. `category`
 * takes the mode first, so the result can be handed straight to `map`. The exported lists and the
 * two single categories are built once, when the module loads.
 */
import type { FeatherName } from '@/ui/iconName';

export type Mode = 'receipt' | 'payment';

export interface PaymentCategory {
  /** Written as the transaction's subtype. */
  id: string;
  label: string;
  shortLabel: string;
  /**
   * Not part of a row: it follows from the table that the row stands in.
   */
  type: Mode;
  icon: FeatherName;
  color: string;
  bgColor: string;
  /** The event whose posting rule names the accounts. */
  eventType: string;
  isExpense?: boolean;
  requiresCustomer?: boolean;
  /** Offers the customer's open orders. Choosing one is optional, whatever the name says. */
  requiresSalesOrder?: boolean;
  requiresSupplier?: boolean;
  requiresEmployee?: boolean;
  requiresExpenseCategory?: boolean;
  /**
   * The party field's title is this plus " *", so a category that asks for a customer, supplier or
   * employee has to set it.
   */
  partyLabel?: string;
  /** Stands in the party's field until one is chosen, where people often mean another form. */
  partyHint?: string;
}

/**
 * The order counts: the neighbouring labels and colours are plain strings, so the type checker
 * won't notice two that are swapped.
 */
type Row = [
  id: string,
  eventType: string,
  label: string,
  shortLabel: string,
  icon: FeatherName,
  color: string,
  bgColor: string,
  needs?: Partial<PaymentCategory>,
];

/**
 * `needs` is spread last and would win over a value from the row. Where a row has none, spreading
 * undefined adds nothing.
 */
const category =
  (type: Mode) =>
  ([id, eventType, label, shortLabel, icon, color, bgColor, needs]: Row): PaymentCategory => ({
    id,
    eventType,
    label,
    shortLabel,
    type,
    icon,
    color,
    bgColor,
    ...needs,
  });

const CUSTOMER = { requiresCustomer: true, partyLabel: 'Customer' };
/**
 * The hint quotes the short label of `customer_payment`, so the two have to be changed together.
 */
const ADVANCE = { ...CUSTOMER, partyHint: 'For an order, take “Receipt” instead' };
const ORDER = { requiresCustomer: true, requiresSalesOrder: true, partyLabel: 'Customer / Order' };
const SUPPLIER = { requiresSupplier: true, partyLabel: 'Supplier' };
const PAID_SUPPLIER = { ...SUPPLIER, partyHint: 'Bills are paid in Vendor Bills' };
const IS_EXPENSE = { isExpense: true };
const STAFF = { ...IS_EXPENSE, requiresEmployee: true, partyLabel: 'Employee' };
const EXPENSE = { ...IS_EXPENSE, requiresExpenseCategory: true };

// biome-ignore format: a table
const RECEIPTS: [Row, ...Row[]] = [
  ['customer_payment', 'payment_received', 'Customer Receipt', 'Receipt', 'arrow-down-left', '#10B981', '#D1FAE5', ORDER],
  ['advance_receipt', 'advance_receipt', 'Advance Receipt', 'Advance', 'dollar-sign', '#059669', '#D1FAE5', ADVANCE],
  ['investment_received', 'capital_contribution', 'Capital Contribution', 'Capital', 'plus', '#3B82F6', '#DBEAFE'],
  ['refund_received', 'refund_received', 'Refund Received', 'Refund In', 'rotate-ccw', '#14B8A6', '#CCFBF1', SUPPLIER],
  ['other_receipt', 'other_receipt', 'Other Receipt', 'Other', 'file-text', '#64748B', '#F1F5F9'],
];

// biome-ignore format: a table
const PAYMENTS: [Row, ...Row[]] = [
  ['vendor_payment', 'payment_made', 'Supplier Payment', 'Supplier', 'arrow-up-right', '#EF4444', '#FEE2E2', PAID_SUPPLIER],
  ['expense_paid', 'expense_paid', 'Expense', 'Expense', 'shopping-cart', '#F97316', '#FFEDD5', EXPENSE],
  ['salary_payment', 'salary_paid', 'Salary Payment', 'Salary', 'user', '#8B5CF6', '#EDE9FE', STAFF],
  ['withdrawal', 'owner_withdrawal', "Owner's Drawing", 'Drawing', 'briefcase', '#EC4899', '#FCE7F3'],
  ['loan_interest', 'loan_interest_paid', 'Bank Charges', 'Bank Fee', 'home', '#6B7280', '#F3F4F6', IS_EXPENSE],
  ['refund_given', 'refund_given', 'Refund Given', 'Refund Out', 'rotate-cw', '#F59E0B', '#FEF3C7', CUSTOMER],
  ['petty_cash', 'petty_cash', 'Petty Cash', 'Petty', 'pocket', '#EAB308', '#FEF9C3', EXPENSE],
];

export const RECEIPT_CATEGORIES = RECEIPTS.map(category('receipt'));
export const PAYMENT_CATEGORIES = PAYMENTS.map(category('payment'));
/**
 * Relies on `vendor_payment` being the first row; the tuple type guarantees that there is a first
 * row, not which one. This is a separate object from the one in `PAYMENT_CATEGORIES`, so compare
 * them by id.
 */
export const SUPPLIER_PAYMENT = category('payment')(PAYMENTS[0]);
/**
 * Likewise relies on `customer_payment` staying first among the receipts.
 */
export const CUSTOMER_RECEIPT = category('receipt')(RECEIPTS[0]);
