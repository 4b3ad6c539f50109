import { readAll } from '@/app/backend/readAll';
import { linesOfReceipt } from '@/purchasing/receipts/receiptLines';
import type { PricedLine } from './amounts';

export interface ReceiptLine extends PricedLine {
  id: string;
  purchase_order_item_id: string | null;
  product_id: string | null;
  description: string | null;
  sku: string | null;
  unit: string | null;
}

export const readReceiptLines = (company_id: string, goods_receipt_id: string) =>
  readAll<ReceiptLine>(() => linesOfReceipt(company_id, goods_receipt_id).order('created_at'));
