/** Rows of the delivery tables. Money is a plain number, a date "YYYY-MM-DD", an instant ISO-8601 text. */

export type DeliveryNoteStatus =
  | 'draft'
  | 'pending'
  | 'ready'
  | 'assigned'
  | 'in_transit'
  | 'delivered'
  | 'partial'
  | 'failed'
  | 'cancelled'
  | 'returned';

/** A row of `delivery_notes`. */
export interface DeliveryNoteRecord {
  id: string;
  company_id: string;
  dn_number: string | null;
  customer_id: string | null;
  sales_order_id: string | null;
  invoice_id: string | null;
  invoice_number: string | null;
  driver_id: string | null;
  status: DeliveryNoteStatus;
  delivery_date: string | null;
  /** The place in the driver's day. */
  route_sequence: number | null;
  shipping_address: string | null;
  customer_lat: number | null;
  customer_lng: number | null;
  estimated_duration_minutes: number | null;
  estimated_time: string | null;
  package_count: number | null;
  /** Instructions for the driver. */
  notes: string | null;
  started_at: string | null;
  started_by: string | null;
  start_location_lat: number | null;
  start_location_lng: number | null;
  delivered_at: string | null;
  receiver_name: string | null;
  signature_url: string | null;
  photo_urls: string[] | null;
  delivery_location_lat: number | null;
  delivery_location_lng: number | null;
  signature_captured: boolean;
  photo_proof: boolean;
  failure_reason: string | null;
  failed_at: string | null;
  failed_by: string | null;
  failure_photo_url: string | null;
  cod_required: boolean;
  /** What the driver is to collect. */
  cod_amount: number;
  cod_collected: boolean;
  cod_collected_amount: number | null;
  cod_collected_at: string | null;
  cod_collected_by: string | null;
  cod_payment_method: string | null;
  /** A cashier has taken the cash over. */
  cod_settled: boolean;
  cod_settled_at: string | null;
  cod_settled_by: string | null;
  cod_settlement_reference: string | null;
  created_at: string;
}

/** A row of `delivery_note_items`; it belongs to its company through its note. */
export interface DeliveryNoteItemRecord {
  id: string;
  delivery_note_id: string;
  sales_order_item_id: string | null;
  product_id: string | null;
  custom_product_id: string | null;
  description: string | null;
  ordered_quantity: number;
  delivered_quantity: number;
  unit: string;
}

/** A row of `driver_routes`: one for each driver and day. */
export interface DriverRouteRecord {
  id: string;
  company_id: string;
  driver_id: string;
  /** The day in UTC, not the company's. */
  route_date: string;
  status: string;
  started_at: string | null;
  start_location_lat: number | null;
  start_location_lng: number | null;
  created_by: string | null;
}

/** A row of `cod_settlements`; the notes that it covers carry its reference. */
export interface CodSettlementRecord {
  id: string;
  company_id: string;
  driver_id: string;
  settled_amount: number;
  collections_count: number;
  reference_number: string;
  settled_by: string | null;
  notes: string | null;
  settled_at: string;
}
