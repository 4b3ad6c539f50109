import { supabase } from '@/app/backend/client';
import { isMissingTable } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { readAll } from '@/app/backend/readAll';
import { quantityOf } from '../quantities';
import { attempt, NEWEST_FIRST } from '../requests';
import {
  getPurchaseOrderItemsForGRN,
  updatePurchaseOrderItemReceived,
  updatePurchaseOrderReceiptStatus,
} from './receivableOrders';

/** What one receipt has brought into stock of one order line, as the receive procedures have noted it. */
export interface Arrival {
  goods_receipt_id: string;
  purchase_order_item_id: string;
  quantity: number;
  /** What its inspection has taken off the count since. */
  turned_away: number;
}

type Of = { goods_receipt_id: string } | { 'receipt.purchase_order_id': string };

/** Those of one receipt or order, newest first. Null on a backend that keeps no such notes. */
export const getArrivals = (companyId: string, of: Of) =>
  attempt(companyId, 'Received goods', 'load received goods', () =>
    readAll<Arrival & { id: string }>(() =>
      supabase
        .from('received_goods')
        .select(
          'id, goods_receipt_id, purchase_order_item_id, quantity, turned_away, receipt:goods_receipts!inner(id)',
        )
        .match({ ...of, 'receipt.company_id': companyId })
        .order('created_at', NEWEST_FIRST),
    ).catch((error) => {
      if (isMissingTable(error)) return null;
      throw error;
    }),
  );

/** Adds it to its order line: once, whichever phone asks. */
export const countArrival = ({
  goods_receipt_id,
  purchase_order_item_id: lineId,
  quantity,
}: Omit<Arrival, 'turned_away'>) =>
  updatePurchaseOrderItemReceived(lineId, quantity, derivedId(goods_receipt_id, `received ${lineId}`));

/** From the lines as they are now: another receipt may have brought the rest. */
export async function syncOrderStatus(companyId: string, orderId: string) {
  const ordered = await getPurchaseOrderItemsForGRN(companyId, orderId);
  const isComplete = ordered.every((line) => line.received_quantity >= line.quantity);
  await updatePurchaseOrderReceiptStatus(orderId, companyId, isComplete, true);
}

/**
 * The order's lines, after counting what another phone has put into stock and not counted: shown as still due, those goods would
 * be received a second time.
 */
export async function getCaughtUpLines(companyId: string, orderId: string) {
  const readLines = () => getPurchaseOrderItemsForGRN(companyId, orderId);
  const arrivals = (await getArrivals(companyId, { 'receipt.purchase_order_id': orderId })) ?? [];
  let lines = await readLines();
  let hasCounted = false;
  for (const arrival of arrivals) {
    const lineId = arrival.purchase_order_item_id;
    const ofLine = arrivals.filter((one) => one.purchase_order_item_id === lineId);
    const accepted = quantityOf(ofLine, (one) => one.quantity - one.turned_away);
    // Older ones may have been counted by the office, which leaves no change to know them by.
    if (!lines.some((line) => line.id === lineId && line.received_quantity < accepted)) continue;
    await countArrival(arrival);
    lines = await readLines();
    hasCounted = true;
  }
  if (hasCounted) await syncOrderStatus(companyId, orderId);
  return lines;
}
