import { supabase } from '@/app/backend/client';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { beforeWriting } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { oneOf } from '@/app/backend/joinedRow';
import { requireCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { dataOf } from '@/app/backend/requests';
import type { Entered } from '@/app/backend/writing/insertRenumbering';
import { tenantToday } from '@/app/company/tenantClock';
import { evaluateTaskTriggers } from '@/operations/tasks/taskTriggers';
import { generateGRNNumber, insertNumbered } from '../numbers';
import type { GoodsReceiptListEntry, GoodsReceiptRecord, GoodsReceiptStatus } from '../records';
import { attempt, type Named, NEWEST_FIRST, withSingle } from '../requests';

export interface GoodsReceipt extends GoodsReceiptRecord {
  purchase_order: { id: string; po_number: string } | null;
  supplier: Named | null;
  warehouse: Named | null;
}

const PARTIES = `purchase_order:purchase_orders!goods_receipts_purchase_order_id_fkey(id, po_number),
  supplier:suppliers!goods_receipts_supplier_id_fkey(id, name)`;
const WHOLE = `*, ${PARTIES}, warehouse:warehouses!goods_receipts_warehouse_id_fkey(id, name)`;
const LISTED = `id, grn_number, status, receipt_date, created_at, ${PARTIES}`;

const receipts = () => supabase.from('goods_receipts');
const reduced = (row: GoodsReceipt) => withSingle(row, 'purchase_order', 'supplier', 'warehouse');
const newest = (companyId: string, columns: string) =>
  receipts().select(columns).eq('company_id', companyId).order('created_at', NEWEST_FIRST);

export const toGoodsReceiptListEntry = (row: GoodsReceipt): GoodsReceiptListEntry => ({
  id: row.id,
  grn_number: row.grn_number,
  status: row.status,
  receipt_date: row.receipt_date,
  created_at: row.created_at,
  po_number: oneOf(row.purchase_order)?.po_number ?? null,
  supplier_name: oneOf(row.supplier)?.name ?? null,
});

export const getGoodsReceipt = (companyId: string, id: string) =>
  attempt(companyId, 'Goods receipt', 'load goods receipt', async () => {
    const row = await dataOf<GoodsReceipt | null>(
      receipts().select(WHOLE).match({ id, company_id: companyId }).maybeSingle(),
    );
    return row && reduced(row);
  });

export const getGoodsReceipts = () => readAll<GoodsReceipt>(() => newest(requireCompany(), WHOLE));

export const getDraftGoodsReceipts = (companyId: string) =>
  attempt(companyId, 'Draft goods receipts', 'load draft goods receipts', async () =>
    (await readAll<GoodsReceipt>(() => newest(companyId, LISTED).eq('status', 'draft'))).map(
      toGoodsReceiptListEntry,
    ),
  );

export const getRecentSubmittedGoodsReceipts = (companyId: string, limit = 5) =>
  attempt(companyId, 'Recent goods receipts', 'load recent goods receipts', async () => {
    const query = newest(companyId, LISTED).neq('status', 'draft').order('id').limit(limit);
    return (await dataOf<GoodsReceipt[]>(query)).map(toGoodsReceiptListEntry);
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
  const draw = () => generateGRNNumber(companyId);
  const number = input.grn_number || (await draw().catch(beforeWriting));
  const row = {
    ...input,
    id: input.id ?? newId(),
    company_id: companyId,
    receipt_date: input.receipt_date || tenantToday(),
    status: 'draft',
    created_by: userId,
  };
  return attempt(companyId, 'Create goods receipt', 'create goods receipt', async () => {
    const entered: Entered<GoodsReceiptRecord> = { subject: ['purchase_order_id'], stamps: ['receipt_date'] };
    await insertNumbered('goods_receipts', row, entered, number, input.grn_number ? undefined : draw);
    const receipt = reduced(
      await dataOf(receipts().select(WHOLE).match({ id: row.id, company_id: companyId }).single()),
    );
    if (receipt.status !== 'draft')
      throw new AlreadyRecorded(
        `${receipt.grn_number} was started by an earlier try, and has been submitted since.`,
      );
    return receipt;
  });
}

export const updateGoodsReceiptNotes = (companyId: string, id: string, notes: string | null) =>
  attempt(companyId, 'Update goods receipt notes', 'update goods receipt notes', async () => {
    await receipts().update({ notes }).match({ id, company_id: companyId }).throwOnError();
  });

interface StatusOptions {
  /** Raises the tasks of a submitted receipt. */
  emitReceiptEvent?: boolean;
  /** Writes only while the receipt is in one of these; otherwise the failure's cause `isNoRow`. */
  from?: readonly GoodsReceiptStatus[];
  /** The same for the time of its last change. */
  since?: string;
  /** A `changeTime()`, by which the write is known again when its answer gets lost. */
  at?: string;
}

export async function updateGoodsReceiptStatus(
  id: string,
  companyId: string,
  status: GoodsReceiptStatus,
  { emitReceiptEvent, from, since, at }: StatusOptions = {},
) {
  const receipt = await attempt(
    companyId,
    'Update goods receipt status',
    'update goods receipt status',
    async () => {
      const write = receipts()
        .update({ status, updated_at: at })
        .match({ id, company_id: companyId, ...(since && { updated_at: since }) });
      return reduced(await dataOf((from ? write.in('status', from) : write).select(WHOLE).single()));
    },
  );
  if (emitReceiptEvent) {
    raiseReceiptEvent(receipt).catch((error) => console.error('Trigger evaluation error:', error));
  }
  return receipt;
}

export const raiseReceiptEvent = (receipt: GoodsReceipt) =>
  evaluateTaskTriggers(receipt.company_id, 'goods_receipt.created', 'goods_receipt', receipt.id, {
    receipt_number: receipt.grn_number,
    po_number: receipt.purchase_order?.po_number ?? null,
    warehouse_name: receipt.warehouse?.name ?? 'Unknown',
    status: receipt.status,
  });
