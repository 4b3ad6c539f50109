import { supabase } from '@/app/backend/client';
import { nowIso } from '@/app/backend/nowIso';
import { readAll } from '@/app/backend/readAll';
import { linesOfCompany } from '../receipts/receivableOrders';
import type { PurchaseOrderItemRecord } from '../records';

export type BoughtLine = Pick<PurchaseOrderItemRecord, 'id' | 'purchase_order_id' | 'sales_order_item_id'>;

const soldLines = (companyId: string, change: object) =>
  supabase.from('sales_order_items').update(change).eq('company_id', companyId);

/** Takes the sold line out of the queue. */
export async function linkSoldLine(companyId: string, bought: BoughtLine): Promise<void> {
  const linked = {
    purchase_order_created: true,
    purchase_order_id: bought.purchase_order_id,
    purchase_order_item_id: bought.id,
    po_created_at: nowIso(),
  };
  await soldLines(companyId, linked).eq('id', bought.sales_order_item_id).throwOnError();
}

/** Gives the sold lines of which nothing has arrived back to the queue. */
export async function releaseSoldLines(companyId: string, orderId: string): Promise<void> {
  const unlinked = {
    purchase_order_created: false,
    purchase_order_id: null,
    purchase_order_item_id: null,
    po_created_at: null,
  };
  await soldLines(companyId, unlinked).match({ purchase_order_id: orderId, received_qty: 0 }).throwOnError();
}

/** As many ids as an address holds with ease. */
const IDS_AT_ONCE = 100;

/** The lines of living purchase orders that buy for these sold lines, linked or not. */
export async function findBoughtLines(companyId: string, soldIds: string[]): Promise<BoughtLine[]> {
  if (!soldIds.length) return [];
  const found = await readAll<BoughtLine>(() =>
    linesOfCompany(companyId, 'id, purchase_order_id, sales_order_item_id')
      .in('sales_order_item_id', soldIds.slice(0, IDS_AT_ONCE))
      .neq('purchase_order.status', 'cancelled')
      .neq('purchase_order.status', 'rejected'),
  );
  return [...found, ...(await findBoughtLines(companyId, soldIds.slice(IDS_AT_ONCE)))];
}
