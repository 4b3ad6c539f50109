import { supabase } from '@/app/backend/client';
import { given } from '@/app/backend/columns';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { requireCompany } from '@/app/backend/ownCompany';
import { dataOf } from '@/app/backend/requests';
import { insertFromForm } from '@/app/backend/writing/insertFromForm';
import { sumBy } from '@/ui/amounts/sums';
import { linesOfCompany } from '../receipts/receivableOrders';
import type { PurchaseOrderItemRecord as Line } from '../records';
import { getPurchaseOrder } from './orders';

const TABLE = 'purchase_order_items';

/** Tax is taken on each line, before the order's discount. Nothing is rounded. */
export async function recalculatePOTotals(orderId: string): Promise<void> {
  const { items, discount_amount, shipping_cost, company_id } = await getPurchaseOrder(orderId);
  const subtotal = sumBy(items, (line) => line.line_total);
  const tax_amount = sumBy(items, (line) => (line.line_total * line.tax_percent) / 100);
  const total_amount = subtotal - discount_amount + tax_amount + shipping_cost;
  await supabase
    .from('purchase_orders')
    .update({ subtotal, tax_amount, total_amount, updated_at: nowIso() })
    .match({ id: orderId, company_id })
    .throwOnError();
}

/** The line's change stands either way, and must not be sent again for the totals' sake. */
const recalculate = (orderId: string) =>
  recalculatePOTotals(orderId).catch((error) => console.error('PO totals update failed:', error));

const ownLine = (id: string) => linesOfCompany(requireCompany(), 'purchase_order_id').eq('id', id);

export async function addPurchaseOrderItem(orderId: string, line: Partial<Line> & { quantity: number }) {
  await getPurchaseOrder(orderId);
  const row = {
    ...given(line, ['product_id', 'description', 'sku', 'quantity', 'unit_price', 'notes']),
    id: line.id ?? newId(),
    purchase_order_id: orderId,
    unit: line.unit || 'pcs',
    discount_percent: line.discount_percent ?? 0,
    tax_percent: line.tax_percent ?? 0,
  };
  const added = await insertFromForm<Line>(TABLE, row, { subject: ['product_id', 'description'] });
  await recalculate(orderId);
  return added;
}

export async function updatePurchaseOrderItem(id: string, changes: Partial<Line>) {
  const { purchase_order_id } = await dataOf<Line>(ownLine(id).single());
  const line = await dataOf<Line>(
    supabase
      .from(TABLE)
      .update({ ...changes, purchase_order_id })
      .eq('id', id)
      .select()
      .single(),
  );
  await recalculate(purchase_order_id);
  return line;
}

export async function removePurchaseOrderItem(id: string): Promise<void> {
  const line = await dataOf<Line | null>(ownLine(id).maybeSingle());
  if (!line) return;
  await supabase.from(TABLE).delete().eq('id', id).throwOnError();
  await recalculate(line.purchase_order_id);
}
