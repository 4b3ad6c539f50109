import { supabase } from '@/app/backend/client';
import { emptyAsNull, pickDefined } from '@/app/backend/columns';
import {
  absent,
  type Changed,
  check,
  insert,
  mayFail,
  update,
  updateAll,
  type Write,
} from '@/app/backend/commit/writes';
import { readAll } from '@/app/backend/readAll';
import { withoutTraces } from '@/ui/amounts/sums';
import type { GoodsReceiptItemRecord as Line } from '../records';
import { attempt } from '../requests';

const COUNTS = ['received_qty', 'accepted_qty', 'rejected_qty', 'rejection_reason'] as const;
export type Counts = Pick<Line, (typeof COUNTS)[number]>;

const OPTIONAL = [
  'purchase_order_item_id',
  'product_id',
  'custom_product_id',
  'sales_order_item_id',
  'description',
  'rejection_reason',
  'batch_number',
  'expiry_date',
] as const;
const GIVEN = [
  'goods_receipt_id',
  'ordered_qty',
  'received_qty',
  'accepted_qty',
  'unit_cost',
  'warehouse_id',
] as const;

type LineInput = Pick<Line, (typeof GIVEN)[number]> &
  Partial<Pick<Line, (typeof OPTIONAL)[number] | 'rejected_qty' | 'unit'>>;

export const linesOfReceipt = (companyId: string, receiptId: string, columns = '*') =>
  supabase
    .from('goods_receipt_items')
    .select(columns)
    .match({ company_id: companyId, goods_receipt_id: receiptId });

export const getGoodsReceiptItems = (companyId: string, receiptId: string) =>
  attempt(companyId, 'Goods receipt items', 'load goods receipt items', () =>
    readAll<Line>(() => linesOfReceipt(companyId, receiptId).order('created_at')),
  );

const lineTable = 'goods_receipt_items';

/** Inserts the line, unless a colleague has counted it meanwhile. */
export function createGoodsReceiptItem(companyId: string, input: LineInput): Write[] {
  const { goods_receipt_id, purchase_order_item_id } = input;
  const row = {
    company_id: companyId,
    ...pickDefined(input, GIVEN),
    ...emptyAsNull(input, OPTIONAL),
    rejected_qty: input.rejected_qty ?? 0,
    ...(input.unit && { unit: input.unit }),
  };
  return [absent(lineTable, { goods_receipt_id, purchase_order_item_id }), insert(lineTable, row)];
}

/** Makes sure that the line's counts are as they were read. */
export const checkCounts = ({ id, company_id, received_qty, accepted_qty }: Line): Write =>
  check(lineTable, { id, company_id }, { received_qty, accepted_qty });

/**
 * Writes other counts, an inspector's decision with them. The supplier's bill is made from the line's stored total, which has to follow. It
 * is written first, so that a backend that works it out itself when it gets the counts has the last word.
 */
export function updateGoodsReceiptItem(
  line: Line,
  counts: Partial<Counts> & Pick<Line, 'accepted_qty'>,
): Write[] {
  const { id, company_id, accepted_qty, line_total, unit_price, unit_cost } = line;
  const price = accepted_qty && line_total ? line_total / accepted_qty : (unit_price ?? unit_cost);
  const total = withoutTraces(counts.accepted_qty * price);
  return [
    // Not `update`, which answers the row: `rowsIn` would take it for the one with the new counts.
    ...(line_total === null || counts.accepted_qty === accepted_qty
      ? []
      : [mayFail([updateAll(lineTable, { id, company_id }, { line_total: total })])]),
    update(lineTable, { id, company_id }, { set: counts }),
  ];
}

export const hasCounts = (row: Counts, known: Counts) =>
  row.received_qty === known.received_qty && row.accepted_qty === known.accepted_qty;

/** The receipt's lines among the answers of a commit, as it has left them. */
export function rowsIn(answers: unknown[]): Line[] {
  const rows = (answers as (Partial<Changed<object>> | null)[])
    .map((answer) => (answer?.after ?? answer) as Line | null)
    .filter((row) => !!row?.goods_receipt_id) as Line[];
  return [...new Map(rows.map((row) => [row.id, row])).values()];
}
