/** Rows of the accounting tables. Money is a plain number, a date "YYYY-MM-DD", an instant ISO-8601 text. */

export type TransactionType = 'receipt' | 'payment' | 'transfer' | 'journal';
export type TransactionStatus = 'draft' | 'pending' | 'completed' | 'cancelled' | 'reversed' | 'amended';

export interface TransactionRecord {
  id: string;
  company_id: string;
  operating_company_id: string | null;
  transaction_number: string;
  transaction_date: string;
  transaction_type: TransactionType;
  transaction_subtype: string | null;
  amount: number;
  deposit_amount: number | null;
  withdrawal_amount: number | null;
  /** The cash or bank account that the money goes into or out of. */
  account_id: string | null;
  /** The receiving cash or bank account of a transfer. */
  to_account_id: string | null;
  /** The cash or bank side of a receipt or payment, the debit side of a journal. */
  coa_id: string | null;
  contra_coa_id: string | null;
  customer_id: string | null;
  supplier_id: string | null;
  /** A worker's id. */
  employee_id: string | null;
  expense_category_id: string | null;
  is_expense: boolean;
  sales_order_id: string | null;
  /** The invoice that a receipt was applied to. */
  invoice_id: string | null;
  purchase_order_id: string | null;
  vendor_bill_id: string | null;
  payment_method: string | null;
  reference_number: string | null;
  description: string | null;
  narration: string | null;
  notes: string | null;
  attachments: unknown[];
  status: TransactionStatus;
  is_posted: boolean;
  posted_at: string | null;
  posted_by: string | null;
  idempotency_key: string | null;
  created_by: string | null;
  created_at: string;
  updated_at: string;
}

export type AccountType = 'asset' | 'liability' | 'equity' | 'revenue' | 'expense';

export interface ChartAccountRecord {
  id: string;
  company_id: string;
  account_code: string;
  account_name: string;
  account_type: AccountType;
  account_subtype: string | null;
  parent_account_id: string | null;
  description: string | null;
  is_active: boolean;
  is_system_account: boolean;
  normal_balance: 'debit' | 'credit';
  current_balance: number | null;
  opening_balance: number;
  opening_balance_date: string | null;
  created_by: string | null;
  updated_at: string;
}

export interface CashBankAccountRecord {
  id: string;
  company_id: string;
  account_name: string;
  account_number: string | null;
  account_type: 'cash' | 'bank' | 'wallet' | 'credit_card' | 'loan' | 'investor' | 'other';
  bank_name: string | null;
  coa_id: string | null;
  current_balance: number | null;
  is_default: boolean;
  is_active: boolean;
  created_at: string;
  updated_at: string;
}

/** A legal entity of a company that runs several. */
export interface OperatingCompanyRecord {
  id: string;
  company_id: string;
  name: string;
  code: string;
  legal_name: string | null;
  gstin: string | null;
  pan: string | null;
  tan: string | null;
  tax_regime: string;
  /** Percent. */
  presumptive_tax_rate: number;
  annual_turnover_limit: number;
  /** Percent of the annual limit. */
  turnover_warning_threshold: number;
  bank_name: string | null;
  bank_account_number: string | null;
  bank_ifsc_code: string | null;
  bank_branch: string | null;
  address_line1: string | null;
  address_line2: string | null;
  city: string | null;
  state: string | null;
  state_code: string | null;
  postal_code: string | null;
  country: string;
  email: string | null;
  phone: string | null;
  invoice_prefix: string | null;
  invoice_sequence: number;
  current_fy_start: string | null;
  current_fy_turnover: number;
  is_active: boolean;
  is_default: boolean;
  created_by: string | null;
  updated_at: string;
}

export type InvoiceStatus = 'draft' | 'unpaid' | 'partial' | 'paid' | 'overdue' | 'cancelled' | 'refunded';

export interface InvoiceRecord {
  id: string;
  company_id: string;
  invoice_number: string;
  invoice_date: string | null;
  due_date: string | null;
  /** The order of a whole-order invoice. */
  sales_order_id: string | null;
  /** The order that a split invoice was cut from. */
  parent_sales_order_id: string | null;
  customer_id: string | null;
  customer_name: string | null;
  subtotal: number;
  discount_amount: number;
  tax_amount: number;
  total: number;
  paid_amount: number;
  waived_amount: number;
  /** Kept by the backend: what is neither paid nor waived. */
  readonly balance_due: number;
  status: InvoiceStatus;
  notes: string | null;
  operating_company_id: string | null;
  gstin: string | null;
  place_of_supply: string | null;
  invoice_type: string | null;
  created_by: string | null;
  created_at: string;
  updated_at: string;
}

export type JournalStatus = 'draft' | 'posted' | 'reversed';
export type Direction = 'debit' | 'credit';

/** The double entry of one completed transaction. */
export interface ShadowJournalRecord {
  id: string;
  company_id: string;
  operating_company_id: string | null;
  journal_number: string;
  journal_type: 'receipt' | 'payment' | 'contra' | 'adjustment' | 'general';
  description: string | null;
  transaction_date: string;
  posting_date: string;
  /** "YYYY-MM" */
  period: string;
  /** April to March, as in "2025-26". */
  fiscal_year: string;
  source: string;
  source_document_type: string | null;
  source_document_id: string | null;
  source_document_number: string | null;
  total_debit: number;
  total_credit: number;
  currency: string;
  status: JournalStatus;
  created_by: string | null;
  posted_at: string | null;
  posted_by: string | null;
}

/** One side of a journal. */
export interface ShadowLedgerEntryRecord {
  id: string;
  company_id: string;
  operating_company_id: string | null;
  journal_id: string;
  line_number: number;
  account_id: string;
  account_code: string;
  account_name: string;
  direction: Direction;
  amount: number;
  currency: string;
  exchange_rate: number;
  amount_base: number;
  transaction_date: string;
  posting_date: string;
  period: string;
  fiscal_year: string;
  source: string;
  party_type: 'customer' | 'supplier' | 'employee' | null;
  party_id: string | null;
  party_name: string | null;
  narration: string | null;
  status: JournalStatus;
  created_by: string | null;
  created_at: string;
}
