import { supabase } from '@/app/backend/client';
import { isNoRow } from '@/app/backend/failures';
import { oneOf } from '@/app/backend/joinedRow';
import { nowIso } from '@/app/backend/nowIso';
import { readAll } from '@/app/backend/readAll';
import { dataOf } from '@/app/backend/requests';
import { changeTime } from '@/app/backend/writing/changeTime';
import { conditionalUpdate } from '@/app/backend/writing/conditionalUpdate';
import { getArrivals, getCaughtUpLines } from '../receipts/arrivals';
import { linesOfReceipt } from '../receipts/receiptLines';
import { getGoodsReceipt, updateGoodsReceiptStatus } from '../receipts/receipts';
import type { GoodsReceiptItemRecord, GoodsReceiptRecord } from '../records';
import { attempt, NEWEST_FIRST, withSingle } from '../requests';
import {
  deriveGRNQAState,
  type GrnQaState,
  type Inspected,
  isPending,
  type LineForQA,
  type QAPayload,
} from './decisions';

type Head = Pick<GoodsReceiptRecord, 'id' | 'grn_number' | 'receipt_date' | 'status'>;
type QueueRow = Head & { supplier: { name: string } | null; lines: Inspected[]; bills: object[] };

export interface QAQueueEntry extends Head {
  supplier_name: string | null;
  total_items: number;
  pending_items: number;
  qa_state: GrnQaState;
  has_vendor_bill: boolean;
}

const entryOf = ({ supplier, lines, bills, ...head }: QueueRow): QAQueueEntry => ({
  ...head,
  supplier_name: oneOf(supplier)?.name ?? null,
  total_items: lines.length,
  pending_items: lines.filter(isPending).length,
  qa_state: deriveGRNQAState(lines, head.receipt_date),
  has_vendor_bill: bills.length > 0,
});

/** The newest hundred receipts, and every older one that still waits for its approval. */
export const getQAQueue = (companyId: string) =>
  attempt(companyId, 'QA queue', 'load the QA queue', async () => {
    const receipts = () =>
      supabase
        .from('goods_receipts')
        .select(
          `id, grn_number, receipt_date, status, supplier:suppliers!goods_receipts_supplier_id_fkey(name),
           lines:goods_receipt_items(id, qa_status), bills:vendor_bills!vendor_bills_goods_receipt_id_fkey(id)`,
        )
        .eq('company_id', companyId)
        .order('receipt_date', NEWEST_FIRST)
        .order('created_at', NEWEST_FIRST);
    const [newest, waiting] = await Promise.all([
      dataOf<QueueRow[]>(receipts().order('id').limit(100)),
      readAll<QueueRow>(() => receipts().in('status', ['partial', 'pending_qc'])),
    ]);
    return [...new Map([...newest, ...waiting].map((row) => [row.id, entryOf(row)])).values()];
  });

export const getGRNItemsForQA = (companyId: string, receiptId: string) =>
  attempt(companyId, 'GRN items for QA', 'load items for inspection', async () => {
    const columns = `*, ordered:purchase_order_items(purchase_order_id, quantity, received_quantity),
      receipt:goods_receipts(vendor_bill_id)`;
    const [lines, arrivals] = await Promise.all([
      readAll<LineForQA & { receipt: Pick<GoodsReceiptRecord, 'vendor_bill_id'> }>(() =>
        linesOfReceipt(companyId, receiptId, columns),
      ),
      getArrivals(companyId, { goods_receipt_id: receiptId }),
    ]);
    const arrived = arrivals?.map((one) => one.purchase_order_item_id);
    return lines.map(({ receipt, ...line }): LineForQA => {
      const { purchase_order_item_id: ordered } = line;
      return {
        ...withSingle(line, 'ordered'),
        isInStock: !arrived || !ordered || arrived.includes(ordered),
        isBilled: !!oneOf(receipt)?.vendor_bill_id,
      };
    });
  });

/**
 * Records the decision, while the line still has the counts that the inspector saw. It never moves stock. The backend has the
 * order and the customer's line follow in the same write.
 */
export async function completeGRNItemInspection(
  seen: LineForQA,
  payload: QAPayload,
  userId: string | null,
  notes: string,
): Promise<void> {
  const { id, company_id } = seen;
  if (payload.rejected_qty > 0 && !payload.rejection_reason) {
    throw new Error('A rejection reason is required when any quantity is rejected');
  }
  await attempt(company_id, 'Complete inspection', 'record the inspection', async () => {
    // The order can only follow from a count that it has.
    if (seen.ordered && payload.accepted_qty !== seen.accepted_qty)
      await getCaughtUpLines(company_id, seen.ordered.purchase_order_id);
    await conditionalUpdate<GoodsReceiptItemRecord>({
      table: 'goods_receipt_items',
      match: { id, company_id },
      guard: ['received_qty', 'accepted_qty'],
      change(row) {
        const { received_qty, accepted_qty } = row;
        // An earlier try may have landed unseen.
        const isAsSeen =
          received_qty === seen.received_qty &&
          [seen.accepted_qty, payload.accepted_qty].includes(accepted_qty);
        if (!isAsSeen)
          throw new Error(`its counts have changed to received ${received_qty}, accepted ${accepted_qty}`);
        return {
          ...payload,
          qa_notes: notes.trim() || null,
          inspected_by: userId,
          inspected_at: nowIso(),
          ...('updated_at' in row && { updated_at: changeTime() }),
        };
      },
    });
  });
}

/** Makes the receipt billable, unless its goods never entered stock or it has been billed. */
export async function approveGoodsReceipt(companyId: string, id: string): Promise<void> {
  try {
    await updateGoodsReceiptStatus(id, companyId, 'approved', {
      from: ['partial', 'pending_qc', 'approved', 'rejected'],
    });
  } catch (error) {
    const receipt = isNoRow((error as Error).cause) ? await getGoodsReceipt(companyId, id) : null;
    if (receipt?.status === 'billed') throw new Error('This receipt has already been billed.');
    if (receipt?.status !== 'draft') throw error;
    throw new Error('This receipt is still a draft: its goods have not entered stock. Submit it first.');
  }
}
