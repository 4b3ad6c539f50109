/*
 * Holds the fixed vocabulary of the chart of accounts: labels for types and subtypes, and the
 * rules that lead from a subtype to its account type and from there to the side on which it
 * normally grows. The keys of the label table define the subtype union, and the lists per type are
 * searched to classify a subtype.
 */
import type { AccountType } from '../records';

/** No screen uses it yet. How account types show: a label and the style classes of its badge. */
export const coaTypeConfig: Readonly<Record<AccountType, { label: string; color: string; bgColor: string }>> =
  {
    asset: { label: 'Asset', color: 'text-blue-600', bgColor: 'bg-blue-100' },
    liability: { label: 'Liability', color: 'text-red-600', bgColor: 'bg-red-100' },
    equity: { label: 'Equity', color: 'text-purple-600', bgColor: 'bg-purple-100' },
    revenue: { label: 'Revenue', color: 'text-green-600', bgColor: 'bg-green-100' },
    expense: { label: 'Expense', color: 'text-orange-600', bgColor: 'bg-orange-100' },
  };

/**
 * A key added here widens ChartSubtype at once. Unless it is an expense, it also has to go into
 * SUBTYPES, because the compiler doesn't notice its absence there.
 */
const coaSubtypeLabels = {
  cash: 'Cash',
  bank: 'Bank',
  receivable: 'Receivable',
  inventory: 'Inventory',
  fixed_asset: 'Fixed Asset',
  other_asset: 'Other Asset',
  payable: 'Payable',
  loan: 'Loan',
  credit_card: 'Credit Card',
  accrued_liability: 'Accrued Liability',
  other_liability: 'Other Liability',
  capital: 'Capital',
  retained_earnings: 'Retained Earnings',
  drawings: 'Drawings',
  sales_revenue: 'Sales Revenue',
  service_revenue: 'Service Revenue',
  other_revenue: 'Other Revenue',
  cost_of_goods: 'Cost of Goods',
  operating_expense: 'Operating Expense',
  salary_expense: 'Salary Expense',
  interest_expense: 'Interest Expense',
  depreciation: 'Depreciation',
  other_expense: 'Other Expense',
} as const;

export type ChartSubtype = keyof typeof coaSubtypeLabels;

const SUBTYPES: Readonly<Record<Exclude<AccountType, 'expense'>, readonly ChartSubtype[]>> = {
  asset: ['cash', 'bank', 'receivable', 'inventory', 'fixed_asset', 'other_asset'],
  liability: ['payable', 'loan', 'credit_card', 'accrued_liability', 'other_liability'],
  equity: ['capital', 'retained_earnings', 'drawings'],
  revenue: ['sales_revenue', 'service_revenue', 'other_revenue'],
};

/** The account type with which the default chart uses a subtype. */
export function typeOfSubtype(subtype: ChartSubtype): AccountType {
  // Expense subtypes are in none of the lists, so 'loan' finds 'liability' while 'depreciation'
  // finds nothing and falls through to 'expense'.
  const found = Object.entries(SUBTYPES).find(([, subtypes]) => subtypes.includes(subtype));
  return (found?.[0] as AccountType | undefined) ?? 'expense';
}

export const normalBalanceOf = (type: AccountType) =>
  type === 'asset' || type === 'expense' ? 'debit' : 'credit';
