import { isPassing, messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { owe, type Work } from '@/app/backend/once/owedWork';
import { withTimeout } from '@/app/backend/requests';
import { changeTime } from '@/app/backend/writing/changeTime';
import { countArrival, getArrivals, syncOrderStatus } from '../receipts/arrivals';
import { receiveCustomProduct, receiveRegularProduct } from '../receipts/intoStock';
import { COUNTS, type Counts, getGoodsReceiptItems, updateGoodsReceiptItem } from '../receipts/receiptLines';
import { type GoodsReceipt, raiseReceiptEvent, updateGoodsReceiptNotes } from '../receipts/receipts';
import { markLinkedDocumentPosted } from '../receipts/scannedDocuments';
import type { GoodsReceiptStatus } from '../records';
import { LIMIT } from '../requests';
import { acceptedLines, countable, countsOf, inState, type ReceiveLine, receiptStatusOf } from './lines';
import { AlreadySubmitted, holdReceipt } from './receiptHold';

export interface Delivery {
  lines: readonly ReceiveLine[];
  note: string;
  linkedDocumentId?: string;
}

export interface RunOutcome {
  lines: readonly ReceiveLine[];
  /** Writes around the stock that have failed, in words for the user. */
  warnings: string[];
  /** One of them met a gap in the network rather than a refusal. */
  isCutOff: boolean;
  /** Only once it is written. */
  finalStatus: GoodsReceiptStatus | null;
}

/** A run that has begun and is not through. */
export interface OwedRun extends Work {
  receiptId: string;
  stamp: string;
}

interface RunSetting {
  draft: GoodsReceipt;
  userId: string | null;
  warehouseId: string;
  /** Of the run that this one goes on with. */
  stamp?: string;
  /** Hears of each line's state at once. */
  onLines?: (lines: readonly ReceiveLine[]) => void;
}

const NOTHING: Counts = { received_qty: 0, accepted_qty: 0, rejected_qty: 0, rejection_reason: null };

export type ReceiveRun = ReturnType<typeof receiveRun>;

/**
 * Takes one draft into stock, over as many tries as that needs. Each try ends by bringing receipt and order into line with what
 * has entered stock; every write of that can be repeated, and those that fail are the outcome's warnings.
 */
export function receiveRun({ draft, userId, warehouseId, stamp = changeTime(), onLines }: RunSetting) {
  const { id: receiptId, company_id: companyId } = draft;
  const orderId = draft.purchase_order_id as string;
  const hold = holdReceipt(draft, stamp);
  let delivery: Delivery = { lines: [], note: '' };
  /** Writes that are needed once, and have landed. */
  const done = new Set<string>();
  let writtenNote = (draft.notes ?? '').trim();
  let release: Awaited<ReturnType<typeof owe>> | null = null;
  let lastTry: Promise<unknown> = Promise.resolve();

  function mark(
    { poItem }: ReceiveLine,
    receiveState: ReceiveLine['receiveState'],
    receiveError: string | null = null,
  ) {
    const lines = delivery.lines.map((line) =>
      line.poItem === poItem ? { ...line, receiveState, receiveError } : line,
    );
    delivery = { ...delivery, lines };
    onLines?.(lines);
  }

  /** Another phone may have counted the same draft, so the rows are compared rather than trusted. */
  async function writeCounts(wanted: (line: ReceiveLine) => Counts) {
    const rows = await getGoodsReceiptItems(companyId, receiptId);
    for (const line of countable(delivery.lines)) {
      const row = rows.find((item) => item.purchase_order_item_id === line.poItem.id);
      const counts = wanted(line);
      // An inspector's decision stands.
      if (!row || (row.inspected_at && line.receiveState !== 'failed')) continue;
      if (COUNTS.some((column) => row[column] !== counts[column]))
        await updateGoodsReceiptItem(companyId, row.id, counts);
    }
  }

  function callProcedure({ poItem, accepted, receiveState }: ReceiveLine) {
    const { custom_product_id, sales_order_item: sold } = poItem;
    const goods = {
      isResent: receiveState === 'unanswered',
      goods_receipt_id: receiptId,
      purchase_order_item_id: poItem.id,
      warehouse_id: warehouseId,
      accepted_qty: accepted,
      unit_cost: poItem.unit_price || 0,
    };
    if (!custom_product_id)
      return receiveRegularProduct(companyId, userId, { ...goods, product_id: poItem.product_id as string });
    return receiveCustomProduct(companyId, userId, {
      ...goods,
      custom_product_id,
      sales_order_item_id: poItem.sales_order_item_id as string,
      sales_order_id: sold?.order_id ?? sold?.sales_order?.id ?? '',
    });
  }

  async function countOrderLine({ poItem, accepted }: ReceiveLine) {
    if (done.has(poItem.id)) return;
    await countArrival({
      goods_receipt_id: receiptId,
      purchase_order_item_id: poItem.id,
      quantity: accepted,
    });
    done.add(poItem.id);
  }

  async function writeNote() {
    const note = delivery.note.trim();
    if (note === writtenNote) return;
    await updateGoodsReceiptNotes(companyId, receiptId, note || null);
    writtenNote = note;
  }

  /** Throws when the receipt can't be taken hold of; nothing has been sent then. */
  async function send(lines: readonly ReceiveLine[]): Promise<RunOutcome> {
    await hold.moveTo('partial');
    // Before the goods, since only this screen has it. Tried again, and told, when the run settles.
    await writeNote().catch(() => {});
    try {
      const isSent = (line: ReceiveLine) => lines.some(({ poItem }) => poItem === line.poItem);
      await writeCounts((line) =>
        line.receiveState === 'failed' && !isSent(line) ? NOTHING : countsOf(line),
      );
    } catch (error) {
      for (const line of lines)
        if (line.receiveState !== 'unanswered') mark(line, 'failed', messageOf(error));
      return settle();
    }
    for (const line of lines) {
      mark(line, 'receiving');
      const { success, error, unanswered } = await callProcedure(line);
      if (!success) {
        mark(line, unanswered ? 'unanswered' : 'failed', error || 'Receive failed with no error message');
        continue;
      }
      mark(line, 'success');
      // Tried again, and told, when the run settles.
      await countOrderLine(line).catch(() => {});
    }
    return settle();
  }

  async function settle(): Promise<RunOutcome> {
    const { lines, linkedDocumentId } = delivery;
    const warnings: string[] = [];
    let isCutOff = false;
    const tried = (what: string, write: Promise<unknown>) =>
      write.then(
        () => true,
        (error) => {
          console.error(`${what}:`, error);
          warnings.push(`${what}: ${messageOf(error)}`);
          isCutOff ||= isPassing(error);
          return false;
        },
      );
    const once = async (what: string, write: () => Promise<unknown>) => {
      if (!done.has(what) && (await tried(what, write()))) done.add(what);
    };
    const inStock = inState(lines, 'success');
    const status = receiptStatusOf(lines);

    await tried('GRN notes update failed', writeNote());
    for (const line of inStock) {
      await tried(`${line.name}: Stock received, but the PO line sync failed`, countOrderLine(line));
    }
    // A bill is made from the lines: what was refused must not stand on a submitted receipt.
    await tried(
      'GRN lines update failed',
      writeCounts((line) =>
        line.receiveState === 'failed' && status !== 'draft' ? NOTHING : countsOf(line),
      ),
    );
    if (inStock.length) await tried('PO status sync failed', syncOrderStatus(companyId, orderId));
    const isWritten = await tried('GRN status transition failed', hold.moveTo(status));
    if (isWritten && inStock.length) {
      await tried(
        'Trigger evaluation error',
        withTimeout(raiseReceiptEvent(hold.receipt()), LIMIT, 'Task triggers'),
      );
      if (linkedDocumentId) {
        await once('Linked document posting failed', () =>
          markLinkedDocumentPosted(companyId, linkedDocumentId, receiptId),
        );
      }
    }
    return { lines, warnings, isCutOff, finalStatus: isWritten ? status : null };
  }

  /** Counted as received without being in stock, the goods could never be received again. */
  async function takeAsInStock(line: ReceiveLine) {
    await hold.keep();
    try {
      const arrivals = await getArrivals(companyId, { goods_receipt_id: receiptId });
      const isThere = arrivals?.some((one) => one.purchase_order_item_id === line.poItem.id);
      if (isThere === false) mark(line, 'unanswered', 'These goods have not entered stock. Send them again.');
      else mark(line, 'success');
    } catch (error) {
      mark(line, 'unanswered', messageOf(error));
    }
    return settle();
  }

  async function letGo(isDone: boolean) {
    const owed = release;
    release = null;
    await owed?.(isDone);
  }

  /** The run stands written down on the phone for as long as anything of it is open; `brokenRun.ts` ends what is left so. */
  function owing(tryOnce: () => Promise<RunOutcome>) {
    const whole = async () => {
      release ??= await owe<OwedRun>({ kind: 'receipt', id: newId(), companyId, receiptId, stamp });
      const outcome = await tryOnce().catch(async (error) => {
        // What its goods still owe to the order is finished without this screen.
        if (error instanceof AlreadySubmitted) await letGo(false);
        throw error;
      });
      if (!outcome.warnings.length && !inState(outcome.lines, 'unanswered').length) await letGo(true);
      return outcome;
    };
    const running = whole();
    lastTry = running.catch(() => {});
    return running;
  }

  return {
    submit(counted: Delivery) {
      delivery = counted;
      return owing(() => send(acceptedLines(counted.lines)));
    },
    retryFailed: () => owing(() => send(inState(delivery.lines, 'failed'))),
    /** Repeats the writes behind the warnings, and sends no goods. */
    retryWarnings: () => owing(() => hold.keep().then(settle)),
    /** The user's two answers about a line whose own answer got lost. */
    sendAgain: (line: ReceiveLine) => owing(() => send([line])),
    takeAsInStock: (line: ReceiveLine) => owing(() => takeAsInStock(line)),
    /** The screen has closed: once the present try has ended, what is still open is finished without it. */
    leave: () => lastTry.then(() => letGo(false)),
    /** For lines whose states are known already. */
    settleAs(found: Delivery) {
      delivery = found;
      return settle();
    },
  };
}
