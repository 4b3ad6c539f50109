/** Rows of the purchasing tables. Money is a plain number, a date "YYYY-MM-DD", an instant ISO-8601 text. */

export type PurchaseOrderStatus =
  | 'draft'
  | 'sent'
  | 'confirmed'
  | 'partial'
  | 'approved'
  | 'pending'
  | 'ordered'
  | 'received'
  | 'cancelled'
  | 'closed'
  | 'rejected';

export const RECEIVABLE_PO_STATUSES: readonly PurchaseOrderStatus[] = [
  'draft',
  'sent',
  'confirmed',
  'partial',
  'approved',
  'pending',
  'ordered',
];

/** A row of `purchase_orders`. */
export interface PurchaseOrderRecord {
  id: string;
  company_id: string;
  po_number: string;
  supplier_id: string;
  warehouse_id: string | null;
  operating_company_id: string | null;
  order_date: string;
  expected_date: string | null;
  received_date: string | null;
  status: PurchaseOrderStatus;
  payment_status: string;
  currency: string | null;
  exchange_rate: number;
  subtotal: number;
  discount_amount: number;
  tax_amount: number;
  shipping_cost: number;
  total_amount: number;
  amount_paid: number;
  payment_terms_days: number;
  notes: string | null;
  internal_notes: string | null;
  shipping_address: string | null;
  billing_address: string | null;
  approved_by: string | null;
  approved_at: string | null;
  created_by: string | null;
  updated_by: string | null;
  created_at: string;
  updated_at: string;
}

/** A row of `purchase_order_items`; it belongs to its company through its order. */
export interface PurchaseOrderItemRecord {
  id: string;
  purchase_order_id: string;
  product_id: string | null;
  custom_product_id: string | null;
  /** The sold line that this one buys for. */
  sales_order_item_id: string | null;
  description: string | null;
  sku: string | null;
  quantity: number;
  unit: string;
  unit_price: number;
  actual_unit_price: number | null;
  discount_percent: number;
  tax_percent: number;
  /** After discount and before tax. The backend works it out and refuses a written one. */
  line_total: number;
  /** Accepted into stock over all receipts. */
  received_quantity: number;
  status: 'pending' | 'partial' | 'received';
  notes: string | null;
  category: string | null;
  subcategory: string | null;
  category_id: string | null;
  created_at: string;
}

export type GoodsReceiptStatus = 'draft' | 'partial' | 'pending_qc' | 'approved' | 'rejected' | 'billed';

/** A row of `goods_receipts`. */
export interface GoodsReceiptRecord {
  id: string;
  company_id: string;
  grn_number: string;
  purchase_order_id: string | null;
  supplier_id: string | null;
  warehouse_id: string | null;
  receipt_date: string;
  status: GoodsReceiptStatus;
  notes: string | null;
  /** The supplier's scanned document. */
  linked_document_id: string | null;
  /** Empty until the receipt is billed. */
  vendor_bill_id: string | null;
  created_by: string | null;
  created_at: string;
}

export type QaStatus = 'pending' | 'passed' | 'failed' | 'partial' | 'not_required';

/** A line in one of these has been inspected. */
export const QA_TERMINAL_STATUSES: readonly QaStatus[] = ['passed', 'failed', 'partial', 'not_required'];

/** A row of `goods_receipt_items`. */
export interface GoodsReceiptItemRecord {
  id: string;
  company_id: string;
  goods_receipt_id: string;
  purchase_order_item_id: string | null;
  product_id: string | null;
  custom_product_id: string | null;
  sales_order_item_id: string | null;
  description: string | null;
  ordered_qty: number;
  received_qty: number;
  accepted_qty: number;
  rejected_qty: number;
  rejection_reason: string | null;
  batch_number: string | null;
  expiry_date: string | null;
  unit: string;
  /** The cost with which the line entered stock. */
  unit_cost: number;
  warehouse_id: string | null;
  qa_status: QaStatus;
  qa_notes: string | null;
  inspected_by: string | null;
  inspected_at: string | null;
  sku: string | null;
  unit_price: number | null;
  tax_percent: number | null;
  line_total: number | null;
  created_at: string;
}

export type GrnDocumentType =
  | 'delivery_slip'
  | 'packing_list'
  | 'invoice'
  | 'quality_certificate'
  | 'photo'
  | 'inspection_report'
  | 'other';

/** A row of `grn_documents`: a photo or paper that came with the goods. */
export interface GrnDocumentRecord {
  id: string;
  company_id: string;
  goods_receipt_id: string;
  goods_receipt_item_id: string | null;
  document_type: GrnDocumentType;
  file_name: string;
  /** A path in the bucket "documents"; an address is signed when the file is shown. */
  file_url: string;
  file_size: number | null;
  mime_type: string | null;
  description: string | null;
  uploaded_by: string | null;
  uploaded_at: string;
}

/** An order that goods can still arrive for, with the sums of its lines. */
export interface ReceivablePurchaseOrder
  extends Pick<
    PurchaseOrderRecord,
    'id' | 'po_number' | 'supplier_id' | 'warehouse_id' | 'order_date' | 'expected_date' | 'status'
  > {
  supplier_name: string | null;
  item_count: number;
  expected_qty: number;
  received_qty: number;
  pending_qty: number;
}

export interface GoodsReceiptListEntry
  extends Pick<GoodsReceiptRecord, 'id' | 'grn_number' | 'status' | 'receipt_date' | 'created_at'> {
  po_number: string | null;
  supplier_name: string | null;
  /** Whether goods of its order can still be received. */
  is_due: boolean;
}
