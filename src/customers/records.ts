/** Rows of the customer tables. Money is a plain number, a date "YYYY-MM-DD", an instant ISO-8601 text. */

/** A row of `returns`: goods that a customer brought back. */
export interface ReturnRecord {
  id: string;
  company_id: string;
  customer_id: string;
  return_number: string | null;
  return_type: string | null;
  reason: string | null;
  return_value: number;
  status: string;
  return_date: string;
  created_at: string;
  updated_at: string;
}
