/** Rows of the finance tables. Money is a plain number, a date "YYYY-MM-DD", an instant ISO-8601 text. */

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
