import { supabase } from '@/app/backend/client';
import { emptyAsNull, given } from '@/app/backend/columns';
import { derivedId, newId } from '@/app/backend/ids';
import { readAll } from '@/app/backend/readAll';
import { dataOf } from '@/app/backend/requests';
import { readRow } from '@/app/backend/writing/conditionalUpdate';
import { insertFromForm } from '@/app/backend/writing/insertFromForm';
import type { GoodsReceiptItemRecord as Line } from '../records';
import { attempt } from '../requests';

export const COUNTS = ['received_qty', 'accepted_qty', 'rejected_qty', 'rejection_reason'] as const;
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

/** The row's id follows from receipt and order line: sent again, or by another phone, it is the same row. */
export const createGoodsReceiptItem = (companyId: string, input: LineInput) =>
  attempt(companyId, 'Create goods receipt item', 'create goods receipt item', () =>
    insertFromForm<Line>(
      'goods_receipt_items',
      {
        id: input.purchase_order_item_id
          ? derivedId(input.goods_receipt_id, `line ${input.purchase_order_item_id}`)
          : newId(),
        company_id: companyId,
        ...given(input, GIVEN),
        ...emptyAsNull(input, OPTIONAL),
        rejected_qty: input.rejected_qty ?? 0,
        ...(input.unit && { unit: input.unit }),
      },
      { subject: ['purchase_order_item_id'] },
    ),
  );

/** Writes the counts while the line still has those that this phone knows of. Answers what is stored then. */
export const recountGoodsReceiptItem = (
  { id, company_id, received_qty, accepted_qty }: Line,
  counts: Counts,
) =>
  attempt(company_id, 'Update goods receipt item', 'update goods receipt item', async () => {
    const write = supabase
      .from('goods_receipt_items')
      .update(counts)
      .match({ id, company_id, received_qty, accepted_qty });
    const [written] = await dataOf<Line[]>(write.select());
    return written ?? readRow<Line>('goods_receipt_items', { id, company_id });
  });

export const updateGoodsReceiptItem = (companyId: string, id: string, changes: Partial<Counts>) =>
  attempt(companyId, 'Update goods receipt item', 'update goods receipt item', () =>
    dataOf<Line>(
      supabase
        .from('goods_receipt_items')
        .update(given(changes, COUNTS))
        .match({ id, company_id: companyId })
        .select()
        .single(),
    ),
  );
