/** The rows of a customer's history, with the columns that the page shows. */
export interface ReceiptEntry {
  id: string;
  transaction_number: string | null;
  amount: number | null;
  transaction_date: string;
  payment_method: string | null;
}

export interface SessionActivityEntry {
  id: string;
  session_number: string;
  outcome: string | null;
  products_scanned: number | null;
  products_added_to_bucket: number | null;
  total_enquiry_value: number | null;
  started_at: string;
  ended_at: string | null;
  location_type: string | null;
  is_revisit: boolean | null;
  visit_number: number | null;
  days_since_last_visit: number | null;
}

export interface ShownProduct {
  name: string | null;
  sku: string | null;
  image_url: string | null;
}

export interface EnquiryLog {
  action: string;
  product_id: string | null;
  session_id: string | null;
  unit_price_at_enquiry: number | string | null;
  products: ShownProduct | null;
}

export interface BoughtLine extends ShownProduct {
  id: string;
  product_id: string | null;
  quantity: number | null;
  final_price: number | null;
}

export interface ActiveCartLine {
  id: string;
  product_name: string | null;
  quantity: number | null;
  unit_price: number | null;
  discount_percent: number | null;
  line_total: number | null;
  expires_at: string | null;
}

export interface DeliveryEntry {
  id: string;
  dn_number: string | null;
  status: string | null;
  delivery_date: string | null;
  receiver_name: string | null;
  cod_amount: number | null;
  cod_collected: boolean | null;
}

export interface QuoteEntry {
  id: string;
  quote_number: string | null;
  status: string | null;
  final_price: number | null;
  valid_until: string | null;
  sent_via: string | null;
  created_at: string;
}

export interface InteractionEntry {
  id: string;
  interaction_type: string | null;
  subject: string | null;
  outcome: string | null;
  interaction_date: string;
  follow_up_required: boolean | null;
  follow_up_date: string | null;
}
