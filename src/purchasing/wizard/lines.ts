import { clamp, leftOver, quantityOf } from '../quantities';
import type { Counts } from '../receipts/receiptLines';
import type { OrderLineForReceipt } from '../receipts/receivableOrders';
import type { GoodsReceiptItemRecord } from '../records';

/** A line of the purchase order while the storekeeper counts what has arrived of it. */
export interface ReceiveLine {
  poItem: OrderLineForReceipt;
  name: string;
  sku: string | null;
  unit: string;
  orderedQty: number;
  previouslyReceived: number;
  remaining: number;
  received: number;
  accepted: number;
  /** Whether the storekeeper has accepted less than was received. Until then everything that is received counts as accepted. */
  acceptedTouched: boolean;
  rejectionReason: string;
  /** Whether the line was counted on this phone. Until then it takes what is stored. */
  isCounted: boolean;
  /** The line's row in the draft receipt, as this phone last read or wrote it. Null before the first save. */
  row: GoodsReceiptItemRecord | null;
  /** Why the line can't be received on the phone. Such a line is shown, but neither counted nor saved. */
  deniedReason: string | null;
  receiveState: 'idle' | 'success' | 'failed';
  receiveError: string | null;
}

type Lines = readonly ReceiveLine[];

function deniedReasonOf({ product_id, custom_product_id, sales_order_item_id }: OrderLineForReceipt) {
  if (custom_product_id && !sales_order_item_id) {
    return 'Custom product missing its sales-order link — fix the purchase order on web before receiving this line';
  }
  if (product_id || custom_product_id) return null;
  return 'No product record linked — the web receiving flow auto-creates products for this line; receive it there';
}

/**
 * A made-to-order item is named as it was sold, since its own name may be older. An order made in this app adds the size to that name, by
 * which the storekeeper tells one customer's table from another's.
 */
function nameOfMade({ sales_order_item: sold, custom_product, description }: OrderLineForReceipt) {
  const name = sold?.name || custom_product?.name;
  return description?.startsWith(`${name}: `) ? description : name;
}

export function toReceiveLines(poItems: OrderLineForReceipt[], savedItems: GoodsReceiptItemRecord[]): Lines {
  const lines = poItems.map((poItem): ReceiveLine => {
    const orderedQty = poItem.quantity ?? 0;
    const previouslyReceived = poItem.received_quantity ?? 0;
    return {
      poItem,
      name: poItem.product?.name || nameOfMade(poItem) || poItem.description || 'Item',
      sku: poItem.product?.sku ?? poItem.sku,
      unit: poItem.unit,
      orderedQty,
      previouslyReceived,
      remaining: leftOver(orderedQty, previouslyReceived),
      received: 0,
      accepted: 0,
      acceptedTouched: false,
      rejectionReason: '',
      isCounted: false,
      row: null,
      deniedReason: deniedReasonOf(poItem),
      receiveState: 'idle',
      receiveError: null,
    };
  });
  return withRows(lines, savedItems);
}

/** The lines with what is stored of them by now: their rows, and the counts of those that weren't counted on this phone. */
export const withRows = (lines: Lines, rows: readonly GoodsReceiptItemRecord[]): Lines =>
  lines.map((line) => {
    const row = rows.find((saved) => saved.purchase_order_item_id === line.poItem.id) ?? null;
    if (line.isCounted) return { ...line, row };
    const stored = { ...line, row, rejectionReason: row?.rejection_reason ?? '' };
    const accepted = row?.accepted_qty ?? 0;
    // More than is left: another receipt has probably brought these goods since the draft was counted, and the rest has yet to arrive.
    const isOutdated = line.previouslyReceived > 0 && accepted > line.remaining;
    const counted = withReceived(stored, line.deniedReason || isOutdated ? 0 : (row?.received_qty ?? 0));
    return withAccepted(counted, accepted);
  });

/** The accepted quantity follows when the count is complete: while 12 is typed the field holds 1 for a moment. */
export const withReceived = (line: ReceiveLine, quantity: number): ReceiveLine => ({
  ...line,
  received: clamp(quantity, line.remaining),
});

export function withAccepted(line: ReceiveLine, quantity: number): ReceiveLine {
  const accepted = clamp(quantity, line.received);
  return { ...line, accepted, acceptedTouched: accepted < line.received };
}

export const acceptAllUnlessChanged = (line: ReceiveLine) =>
  withAccepted(line, line.acceptedTouched ? line.accepted : line.received);

export const rejectedOf = (line: ReceiveLine) => leftOver(line.received, line.accepted);
export const receivableHere = (lines: Lines) => lines.filter((line) => !line.deniedReason);
export const acceptedLines = (lines: Lines) => receivableHere(lines).filter((line) => line.accepted > 0);
export const inState = (lines: Lines, state: ReceiveLine['receiveState']) =>
  lines.filter((line) => line.receiveState === state);

export const lacksReason = (line: ReceiveLine) => rejectedOf(line) > 0 && !line.rejectionReason.trim();

export const countsOf = (line: ReceiveLine): Counts => ({
  received_qty: line.received,
  accepted_qty: line.accepted,
  rejected_qty: rejectedOf(line),
  rejection_reason: rejectedOf(line) > 0 ? line.rejectionReason.trim() : null,
});

export function totalsOf(all: Lines) {
  const lines = receivableHere(all);
  return {
    remaining: quantityOf(lines, (line) => line.remaining),
    received: quantityOf(lines, (line) => line.received),
    rejected: quantityOf(lines, rejectedOf),
    shortLines: lines.filter((line) => line.received < line.remaining).length,
  };
}

export function receiptStatusOf(lines: Lines) {
  const counted = quantityOf(inState(lines, 'success'), (line) => line.received);
  if (!counted) return 'draft';
  return counted < quantityOf(lines, (line) => line.remaining) ? 'partial' : 'pending_qc';
}
