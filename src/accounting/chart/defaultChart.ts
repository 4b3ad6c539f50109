/*
 * Builds the starting chart of accounts from a compact table. Each row gives only code, name,
 * subtype, parent and perhaps a description; the account type follows from the subtype, and the
 * normal balance from the type, turned round for the contra accounts. The result is sorted so that
 * a parent precedes its children, which lets a reader of the list handle the parent first. Parents
 * are named by code, not by a row id, and nothing here writes to the backend.
 */
import type { ChartAccountRecord } from '../records';
import { type ChartSubtype, normalBalanceOf, typeOfSubtype } from './chartVocabulary';

/**
 * A labelled tuple, so position decides the meaning of each value. A null parent marks a top-level
 * account. The subtype must be a known one, or the table doesn't compile, whereas a mistyped
 * parent code does compile, since it is a plain string.
 */
type Row = readonly [
  code: string,
  name: string,
  subtype: ChartSubtype,
  parent: string | null,
  description?: string,
];

/**
 * The sorting in defaultChart relies on two rules here: codes are unique, and a child's code is
 * greater than its parent's. The codes all have four digits, so comparing them as text gives the
 * same order as comparing them as numbers. The parent is always written out and never derived from
 * the code: 5510 belongs to 5300, and 2630 to 2600 although 2610 belongs to 2000. The position of
 * a row in this table has no effect on the result.
 */
const ROWS: readonly Row[] = [
  ['1000', 'Current Assets', 'other_asset', null, 'Assets expected to be converted to cash within one year'],
  ['1010', 'Cash on Hand', 'cash', '1000'],
  ['1020', 'Petty Cash', 'cash', '1000'],
  ['1100', 'Bank Accounts', 'bank', '1000'],
  ['1110', 'Main Bank Account', 'bank', '1100'],
  ['1120', 'Savings Account', 'bank', '1100'],
  ['1200', 'Accounts Receivable', 'receivable', '1000'],
  ['1210', 'Trade Receivables', 'receivable', '1200'],
  ['1220', 'Other Receivables', 'receivable', '1200'],
  ['1230', 'Advances to Suppliers', 'receivable', '1200'],
  ['1300', 'Inventory', 'inventory', '1000'],
  ['1310', 'Work in Progress', 'inventory', '1000', 'Partially completed manufacturing/production work'],
  ['1350', 'CGST Input Credit', 'other_asset', '1000', 'Central GST paid on purchases (intra-state)'],
  ['1351', 'SGST Input Credit', 'other_asset', '1000', 'State GST paid on purchases (intra-state)'],
  ['1352', 'IGST Input Credit', 'other_asset', '1000', 'Integrated GST paid on purchases (inter-state)'],
  ['1360', 'TDS Receivable', 'other_asset', '1000', 'Tax Deducted at Source receivable from government'],
  ['1400', 'Prepaid Expenses', 'other_asset', '1000'],
  ['1500', 'Fixed Assets', 'fixed_asset', null, 'Long-term tangible assets'],
  ['1510', 'Land & Buildings', 'fixed_asset', '1500'],
  ['1520', 'Vehicles', 'fixed_asset', '1500'],
  ['1530', 'Equipment', 'fixed_asset', '1500'],
  ['1540', 'Furniture & Fixtures', 'fixed_asset', '1500'],
  ['1550', 'Computer Equipment', 'fixed_asset', '1500'],
  ['1600', 'Accumulated Depreciation', 'fixed_asset', '1500'],
  ['2000', 'Current Liabilities', 'other_liability', null, 'Obligations due within one year'],
  ['2100', 'Accounts Payable', 'payable', '2000'],
  ['2110', 'Trade Payables', 'payable', '2100'],
  ['2120', 'Other Payables', 'payable', '2100'],
  [
    '2150',
    'Vendor Credits Receivable',
    'other_liability',
    '2000',
    'Credits expected from vendors for returns and adjustments',
  ],
  ['2200', 'Accrued Expenses', 'accrued_liability', '2000'],
  ['2210', 'Salary Payable', 'accrued_liability', '2200', 'Net salary payable to employees after deductions'],
  ['2300', 'Short-term Loans', 'loan', '2000'],
  ['2400', 'Credit Card Payable', 'credit_card', '2000'],
  ['2500', 'VAT Payable', 'other_liability', '2000'],
  ['2510', 'CGST Output', 'other_liability', '2000', 'Central GST collected on intra-state sales'],
  ['2520', 'SGST Output', 'other_liability', '2000', 'State GST collected on intra-state sales'],
  ['2530', 'IGST Output', 'other_liability', '2000', 'Integrated GST collected on inter-state sales'],
  ['2600', 'Employee Benefits Payable', 'accrued_liability', '2000'],
  ['2610', 'TDS Payable', 'other_liability', '2000', 'Tax Deducted at Source payable to government'],
  ['2620', 'Income Tax Payable', 'other_liability', '2000', 'Corporate income tax payable to government'],
  [
    '2630',
    'PF Payable',
    'accrued_liability',
    '2600',
    'Provident Fund payable — employee + employer contributions',
  ],
  [
    '2640',
    'ESI Payable',
    'accrued_liability',
    '2600',
    'Employee State Insurance payable — employee + employer contributions',
  ],
  ['2700', 'Customer Deposits', 'other_liability', '2000'],
  ['2800', 'Long-term Liabilities', 'loan', null, 'Obligations due after one year'],
  ['2810', 'Long-term Loans', 'loan', '2800'],
  ['2820', 'Mortgage Payable', 'loan', '2800'],
  ['3000', 'Equity', 'capital', null, "Owner's equity and retained earnings"],
  ['3100', "Owner's Capital", 'capital', '3000'],
  ['3200', 'Partner Contributions', 'capital', '3000'],
  ['3300', 'Retained Earnings', 'retained_earnings', '3000'],
  ['3400', "Owner's Drawings", 'drawings', '3000'],
  [
    '3500',
    'Reserves & Surplus',
    'retained_earnings',
    '3000',
    'General reserves and surplus retained in the business',
  ],
  ['4000', 'Revenue', 'sales_revenue', null, 'Income from business operations'],
  ['4100', 'Sales Revenue', 'sales_revenue', '4000'],
  ['4150', 'Freight Revenue', 'other_revenue', '4000', 'Revenue from freight charges on sales'],
  ['4160', 'Insurance Recovery', 'other_revenue', '4000', 'Revenue from insurance charges on sales'],
  ['4200', 'Service Revenue', 'service_revenue', '4000'],
  ['4300', 'Rental Income', 'other_revenue', '4000'],
  ['4400', 'Interest Income', 'other_revenue', '4000'],
  ['4500', 'Other Income', 'other_revenue', '4000'],
  ['4600', 'Sales Returns & Allowances', 'sales_revenue', '4000', 'Contra revenue account'],
  ['4700', 'Sales Discounts', 'sales_revenue', '4000', 'Contra revenue account'],
  ['5000', 'Cost of Goods Sold', 'cost_of_goods', null, 'Direct costs of products sold'],
  ['5001', 'Cost of Goods Sold - General', 'cost_of_goods', '5000', 'General COGS for inventory sold'],
  ['5010', 'Purchases', 'cost_of_goods', '5000'],
  ['5020', 'Freight In', 'cost_of_goods', '5000'],
  ['5025', 'Insurance Inbound', 'cost_of_goods', '5000', 'Insurance on inbound goods from suppliers'],
  ['5030', 'Purchase Returns', 'cost_of_goods', '5000'],
  [
    '5040',
    'Purchase Discounts',
    'cost_of_goods',
    '5000',
    'Contra expense account for vendor discounts received',
  ],
  ['5100', 'Operating Expenses', 'operating_expense', null, 'Day-to-day business expenses'],
  ['5110', 'Salaries & Wages', 'salary_expense', '5100'],
  ['5113', 'Incentives Expense', 'salary_expense', '5100'],
  ['5114', 'Bonuses Expense', 'salary_expense', '5100'],
  ['5120', 'Employee Benefits', 'salary_expense', '5100'],
  ['5130', 'Rent Expense', 'operating_expense', '5100'],
  ['5140', 'Utilities', 'operating_expense', '5100'],
  ['5150', 'Office Supplies', 'operating_expense', '5100'],
  ['5160', 'Insurance', 'operating_expense', '5100'],
  ['5170', 'Marketing & Advertising', 'operating_expense', '5100'],
  ['5180', 'Professional Fees', 'operating_expense', '5100'],
  ['5190', 'Repairs & Maintenance', 'operating_expense', '5100'],
  ['5200', 'Travel & Transportation', 'operating_expense', '5100'],
  ['5210', 'Vehicle Expenses', 'operating_expense', '5200'],
  ['5220', 'Fuel Expenses', 'operating_expense', '5200'],
  ['5230', 'Travel Expenses', 'operating_expense', '5200'],
  ['5300', 'Other Expenses', 'other_expense', null, 'Non-operating expenses'],
  ['5310', 'Depreciation Expense', 'depreciation', '5300'],
  ['5320', 'Bank Charges', 'interest_expense', '5300'],
  ['5330', 'Interest Expense', 'interest_expense', '5300'],
  ['5340', 'Bad Debt Expense', 'other_expense', '5300'],
  ['5350', 'Penalties & Fines', 'other_expense', '5300'],
  ['5510', 'Inventory Write-off Expense', 'other_expense', '5300'],
  ['5999', 'Miscellaneous Expense', 'other_expense', '5300'],
];

/** Accounts that reduce others of their type, so that they grow on the other side. */
const CONTRA_ACCOUNTS = ['1600', '3400', '4600', '4700', '5030', '5040'];

/**
 * The name, type and normal balance keep the types of the stored record, while the subtype is
 * narrowed to the known ones, so a change to the record's fields shows up here when compiling.
 */
interface DefaultAccount
  extends Pick<ChartAccountRecord, 'account_code' | 'account_name' | 'account_type' | 'normal_balance'> {
  account_subtype: ChartSubtype;
  /**
   * The code of the parent account, or null at the top level. It has to be matched to the parent's
   * row by whoever stores the accounts, which works in one pass because the parent comes earlier
   * in the list.
   */
  parentCode: string | null;
  description?: string;
}

/** The chart that a new company starts with: parents before their children, each group by code. */
export function defaultChart(): DefaultAccount[] {
  // The mapping makes a new array with new objects at each call, so neither the sorting below nor
  // a caller who changes an account touches ROWS.
  const accounts = ROWS.map(([code, name, subtype, parentCode, description]): DefaultAccount => {
    // The type is never written in a row, so it can't contradict the subtype. Changing a row's
    // subtype may therefore change its type and its normal balance as well.
    const account_type = typeOfSubtype(subtype);
    const usual = normalBalanceOf(account_type);
    // For a contra account the usual side is swapped. 1600 is a fixed_asset, hence an asset with
    // the usual side debit, and gets credit; 3400 is equity, usually credit, and gets debit. The
    // type itself stays as it is, so 1600 is still listed among the assets.
    const opposite = usual === 'debit' ? 'credit' : 'debit';
    // The description is spread in only when there is one, so an account without it lacks the key
    // altogether instead of carrying undefined.
    return {
      account_code: code,
      account_name: name,
      account_type,
      account_subtype: subtype,
      normal_balance: CONTRA_ACCOUNTS.includes(code) ? opposite : usual,
      parentCode,
      ...(description && { description }),
    };
  });
  // The number is joined to the code as text, not added to it: 1500 without a parent ranks as
  // '01500' and 1010 under 1000 as '11010'. All top-level accounts thus come before all the
  // others, even 5300 before 1010. Among the others a grandchild follows its parent only because
  // its code is greater, as with '11100' before '11110'.
  const rank = ({ parentCode, account_code }: DefaultAccount) => (parentCode ? 1 : 0) + account_code;
  // The comparison never answers 0, which is sound only as long as no two accounts share a code.
  return accounts.sort((a, b) => (rank(a) < rank(b) ? -1 : 1));
}
