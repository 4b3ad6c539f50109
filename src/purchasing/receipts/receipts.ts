/*
 * Reads goods receipts, starts drafts and prepares the writes that move a receipt on. Each query
 * is bound to one company, and the lists start from `newest`. Creating a draft commits at once and
 * can be repeated with the same id, whereas `checkReceiptStatus` and `updateGoodsReceiptStatus`
 * hand back writes for the caller to commit. The update does not look at the former status itself,
 * so it relies on the check being committed with it.
 */
import { supabase } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { AlreadyRecorded } from '@/app/backend/commit/errors';
import { check, update, type Write } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { oneOf } from '@/app/backend/joinedRow';
import { requireCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { dataOf, readBack, trying } from '@/app/backend/requests';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { taskTriggers } from '@/operations/tasks/eventWrites';
import { generateGRNNumber, insertNumbered } from '../numbers';
import type { GoodsReceiptListEntry, GoodsReceiptRecord, GoodsReceiptStatus } from '../records';
import { attempt, type Named, NEWEST_FIRST, withSingle } from '../requests';
import { isReceived } from './orderProgress';

export interface GoodsReceipt extends GoodsReceiptRecord {
  purchase_order: { id: string; po_number: string } | null;
  supplier: Named | null;
  warehouse: Named | null;
}

/**
 * The name after the `!` is the foreign key to join by. Without it PostgREST refuses the join as
 * soon as two relationships link the same tables.
 */
const SUPPLIER = 'supplier:suppliers!goods_receipts_supplier_id_fkey(id, name)';
const ORDER = 'purchase_order:purchase_orders!goods_receipts_purchase_order_id_fkey';
const WHOLE = `*, ${ORDER}(id, po_number), ${SUPPLIER}, warehouse:warehouses!goods_receipts_warehouse_id_fkey(id, name)`;
/**
 * The order's status and line quantities are read just to work out `is_due`. A field added to
 * `ListedReceipt` has to be added here too, since the compiler does not compare the two.
 */
const LISTED = `id, grn_number, status, receipt_date, created_at, ${SUPPLIER},
  ${ORDER}(po_number, status, lines:purchase_order_items(quantity, received_quantity))`;

type ListedReceipt = Omit<GoodsReceipt, 'purchase_order'> & {
  purchase_order: { po_number: string; status: string; lines: Parameters<typeof isReceived>[0] } | null;
};

const receipts = () => supabase.from('goods_receipts');
const reduced = (row: GoodsReceipt) => withSingle(row, 'purchase_order', 'supplier', 'warehouse');
const newest = (companyId: string, columns: string) =>
  receipts().select(columns).eq('company_id', companyId).order('created_at', NEWEST_FIRST);

/**
 * Goods are due while any line of the order is short: lines of 10 and 5 with 10 and 3 received
 * give true, with 10 and 5 false. A cancelled or rejected order is never due, nor is one without
 * lines, as `isReceived` is true of an empty list. A receipt without an order counts as due.
 */
function toGoodsReceiptListEntry(row: ListedReceipt): GoodsReceiptListEntry {
  const order = oneOf(row.purchase_order);
  return {
    id: row.id,
    grn_number: row.grn_number,
    status: row.status,
    receipt_date: row.receipt_date,
    created_at: row.created_at,
    po_number: order?.po_number ?? null,
    supplier_name: oneOf(row.supplier)?.name ?? null,
    is_due: !order || (!['cancelled', 'rejected'].includes(order.status) && !isReceived(order.lines)),
  };
}

export const getGoodsReceipt = (companyId: string, id: string) =>
  attempt(companyId, 'Goods receipt', 'load goods receipt', async () => {
    // `maybeSingle` answers null when this company has no such receipt, where `single` would fail.
    const row = await dataOf<GoodsReceipt | null>(
      receipts().select(WHOLE).match({ id, company_id: companyId }).maybeSingle(),
    );
    return row && reduced(row);
  });

/** No screen uses it yet. */
export const getGoodsReceipts = () => readAll<GoodsReceipt>(() => newest(requireCompany(), WHOLE));

export const getDraftGoodsReceipts = (companyId: string) =>
  attempt(companyId, 'Draft goods receipts', 'load draft goods receipts', async () =>
    (await readAll<ListedReceipt>(() => newest(companyId, LISTED).eq('status', 'draft'))).map(
      toGoodsReceiptListEntry,
    ),
  );

/** An order's drafts, and what else was received of it yesterday and today. Newest first. */
export const getCurrentGoodsReceipts = (companyId: string, purchase_order_id: string) =>
  attempt(companyId, 'Recent goods receipts', 'load recent goods receipts', () =>
    dataOf<Pick<GoodsReceiptRecord, 'id' | 'grn_number' | 'status'>[]>(
      newest(companyId, 'id, grn_number, status')
        .match({ purchase_order_id })
        .neq('status', 'rejected')
        .or(`status.eq.draft,receipt_date.gte.${shiftIsoDate(tenantToday(), -1)}`),
    ),
  );

export const getRecentSubmittedGoodsReceipts = (companyId: string, limit = 5) =>
  attempt(companyId, 'Recent goods receipts', 'load recent goods receipts', async () => {
    // The id settles the order of receipts created at the same instant, so that the limit cuts off
    // the same ones each time. Rejected receipts are included here.
    const query = newest(companyId, LISTED).neq('status', 'draft').order('id').limit(limit);
    return (await dataOf<ListedReceipt[]>(query)).map(toGoodsReceiptListEntry);
  });

interface ReceiptInput {
  /** A screen keeps one for all its tries, so that a lost answer makes no second draft. */
  id?: string;
  purchase_order_id: string;
  warehouse_id: string;
  supplier_id?: string | null;
  receipt_date?: string;
  notes?: string;
  grn_number?: string;
}

export async function createGoodsReceipt(companyId: string, userId: string | null, input: ReceiptInput) {
  requireCompany(companyId);
  // The date and number are kept apart from what was entered because the insert fills them in: an
  // empty date becomes the tenant's today, an empty number a generated one.
  const { id = newId(), receipt_date, grn_number, ...entered } = input;
  return trying('create goods receipt', async () => {
    const { row } = await commitRecord<GoodsReceipt>(
      { table: 'goods_receipts', entered: { id, ...entered }, subject: ['purchase_order_id'] },
      async () =>
        insertNumbered('goods_receipts', grn_number || (await generateGRNNumber(companyId)), {
          ...{ id, ...entered, company_id: companyId },
          receipt_date: receipt_date || tenantToday(),
          status: 'draft',
          created_by: userId,
        }),
    );
    // The receipt is read again for its joined order, supplier and warehouse, and for its present
    // status, on which the check below depends.
    const receipt = reduced(
      await readBack(dataOf(receipts().select(WHOLE).match({ id, company_id: companyId }).single()), row),
    );
    // An earlier try has started it, and it has been submitted since.
    if (receipt.status !== 'draft') throw new AlreadyRecorded();
    return receipt;
  });
}

/** Makes sure that nobody has moved the receipt on since it was read. */
export const checkReceiptStatus = ({ id, company_id, status }: GoodsReceipt): Write =>
  check('goods_receipts', { id, company_id }, { status });

/** Moves the receipt on. With `emitReceiptEvent` its tasks are raised. */
export function updateGoodsReceiptStatus(
  receipt: GoodsReceipt,
  status: GoodsReceiptStatus,
  { notes = receipt.notes, emitReceiptEvent = false } = {},
): Write[] {
  // Notes are written every time: left out, they go back as they were read, and null clears them.
  const { id, company_id } = receipt;
  return [
    update('goods_receipts', { id, company_id }, { set: { status, notes } }),
    ...(emitReceiptEvent ? raiseReceiptEvent(receipt, status) : []),
  ];
}

/**
 * The event has the same name whatever the status; the payload carries the new status, not the one
 * in `receipt`.
 */
const raiseReceiptEvent = (receipt: GoodsReceipt, status: GoodsReceiptStatus): Write[] =>
  taskTriggers(receipt.company_id, 'goods_receipt.created', 'goods_receipt', receipt.id, {
    receipt_number: receipt.grn_number,
    po_number: receipt.purchase_order?.po_number ?? null,
    warehouse_name: receipt.warehouse?.name ?? 'Unknown',
    status,
  });
