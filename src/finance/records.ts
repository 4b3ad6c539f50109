/** Rows of the finance tables. Money is a plain number, a date "YYYY-MM-DD", an instant ISO-8601 text. */

/** A row of `company_settings`; a company may have none. */
export interface CompanySettingsRecord {
  company_id: string;
  multi_entity_enabled: boolean;
  vendor_bill_approval_threshold: number | null;
}

/** A row of `account_mappings`: the chart accounts that an event posts to. */
export interface PostingRuleRecord {
  id: string;
  company_id: string;
  event_type: string;
  debit_account_id: string | null;
  credit_account_id: string | null;
  /** The payment form uses the event's rule with the highest priority, a stock adjustment the one with the lowest. */
  priority: number;
  is_active: boolean;
}

/** A row of `expense_categories`. */
export interface ExpenseCategoryRecord {
  id: string;
  company_id: string;
  category_name: string;
  category_code: string | null;
  parent_category_id: string | null;
  /** The chart account that an expense of this category debits. */
  coa_id: string | null;
  description: string | null;
  is_active: boolean;
  allocation_type: string | null;
  default_business_model_id: string | null;
  created_at: string;
  updated_at: string;
}
