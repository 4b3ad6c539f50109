/** Rows of the payables tables. Money is a plain number, a date "YYYY-MM-DD", an instant ISO-8601 text. */

export type VendorBillStatus = 'unpaid' | 'partial' | 'paid' | 'overdue' | 'cancelled' | 'pending_approval';

/** A row of `vendor_bills`. */
export interface VendorBillRecord {
  id: string;
  company_id: string;
  bill_number: string;
  supplier_id: string | null;
  supplier_invoice_number: string | null;
  supplier_invoice_date: string | null;
  purchase_order_id: string | null;
  goods_receipt_id: string | null;
  document_id: string | null;
  bill_date: string;
  due_date: string | null;
  payment_terms_days: number;
  subtotal: number;
  tax_amount: number;
  total_amount: number;
  amount_paid: number;
  currency: string | null;
  status: VendorBillStatus;
  payment_status: 'unpaid' | 'partial' | 'paid';
  /** Empty for a bill that never needed approval. */
  approval_status: 'pending' | 'approved' | 'rejected' | null;
  approved_by: string | null;
  approved_at: string | null;
  match_status: 'pending' | 'matched' | 'partial' | 'mismatch';
  source: 'grn' | 'document_ai' | 'po' | 'manual';
  notes: string | null;
  created_by: string | null;
  updated_by: string | null;
  created_at: string;
  updated_at: string;
}

/** A row of `vendor_bill_items`; it belongs to its company through its bill. */
export interface VendorBillItemRecord {
  id: string;
  vendor_bill_id: string;
  purchase_order_item_id: string | null;
  product_id: string | null;
  description: string;
  sku: string | null;
  quantity: number;
  unit: string;
  unit_price: number;
  tax_percent: number;
  /** Before tax. */
  line_total: number;
}

export type DocumentStatus =
  'pending' | 'processing' | 'extracted' | 'validated' | 'review' | 'posted' | 'rejected' | 'failed';

export interface ExtractedLine {
  description?: string;
  sku?: string;
  quantity?: number;
  unit?: string;
  unit_price?: number;
  tax_percent?: number;
  /** The line's amount comes under any of these three names. */
  line_total?: number;
  total?: number;
  amount?: number;
}

/** What was read from a document. It may hold further keys, which an edit must keep. */
export interface ExtractedDocumentData {
  vendor_name?: string;
  document_number?: string;
  invoice_number?: string;
  document_date?: string;
  invoice_date?: string;
  due_date?: string;
  /** The number of our order that the invoice names. */
  po_number?: string;
  payment_terms_days?: number;
  /** Null where a reviewer has emptied it. */
  subtotal?: number | null;
  tax_amount?: number | null;
  total_amount?: number | null;
  currency?: string;
  line_items?: ExtractedLine[];
  linkedPO?: string;
  linkedGRN?: string;
}

export interface DocumentValidationIssue {
  field: string;
  issue: string;
  /** "error" keeps the document from being approved; "warning" and any other value do not. */
  severity: string;
}

/** A row of `document_uploads`: a supplier's paper and what was read from it. */
export interface DocumentUploadRecord {
  id: string;
  company_id: string;
  file_name: string;
  file_path: string;
  file_size: number | null;
  mime_type: string | null;
  status: DocumentStatus;
  document_type: string | null;
  extracted_data: ExtractedDocumentData | null;
  normalized_data: unknown;
  validation_issues: DocumentValidationIssue[] | null;
  /** From 0 to 1. */
  confidence_score: number | null;
  ocr_text: string | null;
  processed_at: string | null;
  processing_time_ms: number | null;
  ocr_time_ms: number | null;
  llm_time_ms: number | null;
  safe_to_post: boolean;
  reviewed_at: string | null;
  review_notes: string | null;
  posted_to_table: string | null;
  posted_record_id: string | null;
  posted_at: string | null;
  created_at: string;
  updated_at: string;
}
