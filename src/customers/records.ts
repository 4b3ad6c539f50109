/** Rows of the customer tables. Money is a plain number, a date "YYYY-MM-DD", an instant ISO-8601 text. */

export interface NamedUser {
  id: string;
  name: string | null;
}

/** A row of `customers`. */
export interface CustomerRecord {
  id: string;
  company_id: string;
  code: string;
  name: string;
  phone: string | null;
  alternate_phone: string | null;
  whatsapp_number: string | null;
  email: string | null;
  company_name: string | null;
  address: string | null;
  address_line2: string | null;
  floor: string | null;
  city: string | null;
  state: string | null;
  postal_code: string | null;
  country: string | null;
  latitude: number | null;
  longitude: number | null;
  formatted_address: string | null;
  geocoded_at: string | null;
  customer_visit_date: string | null;
  credit_limit: number | null;
  payment_terms_days: number | null;
  tax_id: string | null;
  currency: string | null;
  tags: string[] | null;
  source: string | null;
  status: string | null;
  notes: string | null;
  assigned_sales_rep_id: string | null;
  assigned_sales_rep_worker_id: string | null;
  lead_id: string | null;
  is_deleted: boolean;
  created_by: string | null;
  updated_by: string | null;
  created_at: string;
  updated_at: string;
  // The backend keeps these up to date.
  last_visit_date: string | null;
  total_visit_count: number;
  visit_count: number;
  total_orders: number;
  total_spent: number;
  last_order_date: string | null;
  is_vip: boolean;
  is_blacklisted: boolean;
}

export interface CustomerWithRep extends CustomerRecord {
  sales_rep?: NamedUser | null;
}

/** Here `total_orders` and `total_spent` are counted from the orders that are not cancelled. */
export interface CustomerWithStats extends CustomerWithRep {
  outstanding_balance: number;
}

/** A customer as a phone number finds them. */
export type PhoneMatch = Pick<
  CustomerRecord,
  | 'id'
  | 'name'
  | 'phone'
  | 'alternate_phone'
  | 'last_visit_date'
  | 'total_visit_count'
  | 'assigned_sales_rep_worker_id'
>;

export type CustomerSegment = 'new' | 'regular' | 'vip' | 'inactive' | 'blacklisted';

/** A row of `customer_tags`, as it is offered. */
export interface CustomerTagRecord {
  name: string;
  category: string | null;
  color: string | null;
  icon: string | null;
}

/** A row of `customer_sources`, as it is offered. */
export interface CustomerSourceRecord {
  key: string;
  label: string;
}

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

/** Where a typed text is looked for. */
export const SEARCHED_COLUMNS = ['name', 'email', 'phone'] as const;
