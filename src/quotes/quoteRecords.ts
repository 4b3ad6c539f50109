/**
 * One line of a quote. A discount percentage other than 0 alone decides the line's discount; only without it does the
 * amount count, and then per unit. The checkout writes both: its amount is the one off the whole line.
 */
export interface QuoteLine {
  product_id?: string | null;
  custom_product_id?: string | null;
  is_custom?: boolean | null;
  name: string;
  sku?: string | null;
  description?: string | null;
  quantity: number;
  unit_price: number;
  cost_price?: number | null;
  discount_percentage?: number | null;
  discount_amount?: number | null;
  tax_percentage?: number | null;
  tax_amount?: number | null;
  /** Gross less discount, plus tax. */
  total?: number | null;
  supplier_id?: string | null;
  supplier_name?: string | null;
  category_id?: string | null;
  subcategory_id?: string | null;
  material_id?: string | null;
  finish_id?: string | null;
  color?: string | null;
  dimensions?: string | null;
  specifications?: string | object | null;
  custom_instructions?: string | null;
  estimated_delivery_days?: number | null;
  /** Whether its discount needs an approval, as the cart or the form has found. Missing on lines from elsewhere. */
  requires_approval?: boolean;
}

/** How the goods of a quote reach the customer. */
export interface QuoteDelivery {
  delivery_type: string;
  delivery_address: string | null;
  delivery_floor: string | null;
  delivery_mobile: string | null;
  delivery_building_name: string | null;
  delivery_flat_no: string | null;
  delivery_landmark: string | null;
  delivery_area: string | null;
  delivery_city: string | null;
  delivery_pincode: string | null;
  delivery_latitude: number | null;
  delivery_longitude: number | null;
  expected_delivery_date: string | null;
  delivery_notes: string | null;
}

/** The sums of a quote, worked out by `deriveQuoteHeaderTotals`. */
export interface QuoteHeaderTotals {
  original_price: number;
  discount_amount: number;
  taxable_amount: number;
  tax_percentage: number;
  tax_amount: number;
  freight_charges: number;
  grand_total: number;
}

/** A row of `quotes`. The app rounds its sums to cents; older rows may hold fractions of a cent. */
export interface QuoteRecord extends QuoteDelivery, QuoteHeaderTotals {
  id: string;
  company_id: string;
  quote_number: string;
  quote_date: string;
  valid_until: string | null;
  customer_id: string | null;
  customer_name: string | null;
  /** The current lines. `quote_items` keeps them as the quote was created. */
  items: QuoteLine[];
  final_price: number;
  status: string;
  discount_approval_status: string | null;
  notes: string | null;
  created_by: string | null;
  opportunity_id: string | null;
  cancelled_at: string | null;
  cancelled_by: string | null;
  cancellation_reason: string | null;
  created_at: string;
  updated_at: string;
  customer?: { id: string; name: string; email: string | null; phone: string | null } | null;
  created_by_user?: { id: string; name: string | null } | null;
}

/** Values that the user has set for the whole quote. Those left out are worked out from the lines. */
export interface QuoteHeaderOptions {
  discount_amount?: number | null;
  tax_percentage?: number | null;
  freight_charges?: number | null;
}

export interface QuoteCreateInput extends QuoteHeaderOptions, Partial<QuoteDelivery> {
  /** An id made on the phone, so that sending the quote again after a lost answer does not write a second one. */
  id?: string;
  company_id: string;
  customer_id?: string | null;
  customer_name?: string | null;
  quote_date?: string | null;
  valid_until?: string | null;
  items?: QuoteLine[];
  notes?: string | null;
  created_by?: string | null;
  opportunity_id?: string | null;
  discount_approval_status?: string | null;
}

/** A column left out is not written; null clears it. */
export interface QuoteUpdateInput extends QuoteHeaderOptions {
  items?: QuoteLine[];
  customer_id?: string | null;
  customer_name?: string | null;
  valid_until?: string | null;
  status?: string;
  notes?: string | null;
  discount_approval_status?: string | null;
  delivery_type?: string;
  delivery_address?: string | null;
  delivery_mobile?: string | null;
}

/** Which rows of a company's list are wanted. */
export interface ListQuestion {
  companyId: string;
  page?: number;
  pageSize?: number;
  /** Where the answer begins, in place of a page number. */
  offset?: number;
  search?: string;
  /** A status; "all" or none for any. */
  status?: string;
  /** First and last day of the records' dates. */
  dateFrom?: string | null;
  dateTo?: string | null;
}

/** One page of a list, with the number of all rows that match. */
export interface ListPage<Row> {
  data: Row[];
  total: number;
  page: number;
  pageSize: number;
  totalPages: number;
}

/** A catalogue product as the quote form picks it. */
export interface ProductOption {
  id: string;
  name: string;
  sku: string | null;
  selling_price: number | null;
  mrp: number | null;
  tax_rate: number | null;
  category_id: string | null;
  supplier_id: string | null;
  max_discount_percent: number | null;
  cost_price: number | null;
  supplier_name: string | null;
}

/** A field that is null matches every line. */
export interface DiscountRule {
  product_id: string | null;
  category_id: string | null;
  supplier_id: string | null;
  max_discount_percent: number | null;
}

/** The rules that limit the discounts of the signed-in employee. */
export interface QuoteDiscountPolicy {
  rules: DiscountRule[];
  repLimitPercent: number | null;
}
