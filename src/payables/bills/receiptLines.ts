/*
 * Reads the lines of one goods receipt in the order they were created, with the prices that
 * `receiptAmounts` needs and the ids that link them to order and product.
 */
import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import type { PricedLine } from './amounts';

interface ReceiptLine extends PricedLine {
  id: string;
  purchase_order_item_id: string | null;
  product_id: string | null;
  description: string | null;
  sku: string | null;
  unit: string | null;
}

export const readReceiptLines = (company_id: string, goods_receipt_id: string) =>
  readAll<ReceiptLine>(() =>
    supabase.from('goods_receipt_items').select().match({ company_id, goods_receipt_id }).order('created_at'),
  );
