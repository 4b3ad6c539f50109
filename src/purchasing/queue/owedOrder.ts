import { supabase } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { withdrawChange } from '@/app/backend/once/landedChanges';
import { finishOwedWork, owe, type Work } from '@/app/backend/once/owedWork';
import { dataOf } from '@/app/backend/requests';
import type { PurchaseOrderRecord } from '../records';
import { type BoughtLine, linkSoldLine } from './soldLines';

/** An order from the queue on its way: its row, its lines, and their links to what was sold. */
export interface OwedOrder extends Work {
  /** Of the row's insert. */
  changeId: string;
}

export async function beginOrder(companyId: string, id: string) {
  const work: OwedOrder = { kind: 'purchaseOrder', id, companyId, changeId: newId() };
  return { work, end: await owe(work) };
}

export const isGivenUp = ({ status }: PurchaseOrderRecord) => status === 'cancelled' || status === 'rejected';

/** Answers the order if it stays: when it has its lines, or somebody has moved it on. Otherwise it is gone afterwards. */
export async function keepOrWithdraw({ id, companyId: company_id, changeId }: OwedOrder) {
  await withdrawChange(changeId);
  const order = await dataOf<(PurchaseOrderRecord & { lines: BoughtLine[] }) | null>(
    supabase
      .from('purchase_orders')
      .select('*, lines:purchase_order_items(id, purchase_order_id, sales_order_item_id)')
      .match({ id, company_id })
      .maybeSingle(),
  );
  if (!order || order.lines.length || order.status !== 'draft') return order;
  await supabase.from('purchase_orders').delete().match({ id, company_id, status: 'draft' }).throwOnError();
  return null;
}

/** Finishes an order that a gap in the network or the end of the app has broken off. */
export async function settleOrder(work: OwedOrder): Promise<boolean> {
  const order = await keepOrWithdraw(work);
  if (order && !isGivenUp(order)) for (const line of order.lines) await linkSoldLine(order.company_id, line);
  return true;
}

/** What an earlier try has left half-written must not be withdrawn from under the next one. */
export async function settleEarlierTries(id: string) {
  const isSettled = await finishOwedWork({ purchaseOrder: settleOrder }, (work) => work.id === id);
  if (!isSettled) throw new Error('The earlier try could not be checked yet. Please try again.');
}
