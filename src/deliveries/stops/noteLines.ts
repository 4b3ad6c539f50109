/*
 * Reads the lines of one delivery note with the names behind them, and writes back how much of a
 * line was handed over. The name and SKU helpers work on the rows the query returns.
 */
import { supabase } from '@/app/backend/client';
import { Refusal } from '@/app/waiting/refusal';
import type { DeliveryNoteItemRecord } from '../records';
import { ask, askAll } from '../requests';

type Goods = { name: string | null; sku: string | null; image_url?: string | null } | null;

export interface NoteLine extends DeliveryNoteItemRecord {
  product: Goods;
  custom_product: Goods;
  sales_order_item: { delivery_status: string | null } | null;
}

/**
 * The company belongs to the note and not to the line, so the filter goes through the joined note.
 * `!inner` is what drops a line whose note fails it; a plain embed would keep the line with an
 * empty note.
 */
export const fetchNoteLines = (noteId: string, companyId: string) =>
  askAll<NoteLine>('fetchDeliveryItems', () =>
    supabase
      .from('delivery_note_items')
      .select(`*, delivery_note:delivery_notes!inner(company_id), product:products(name, sku, image_url),
        custom_product:custom_products(name, sku), sales_order_item:sales_order_items(delivery_status)`)
      .eq('delivery_note_id', noteId)
      .eq('delivery_note.company_id', companyId)
      .order('created_at'),
  );

/**
 * `||` lets an empty name fall through like a missing one, down to the line's own description.
 */
export const lineName = (line: NoteLine) =>
  line.product?.name || line.custom_product?.name || line.description;
export const lineSku = (line: NoteLine) => line.product?.sku || line.custom_product?.sku;

export async function writeDeliveredQuantity(noteId: string, lineId: string, quantity: number) {
  const changed = await ask<unknown[]>(
    'updateDeliveryItem',
    supabase
      .from('delivery_note_items')
      .update({ delivered_quantity: quantity })
      .match({ id: lineId, delivery_note_id: noteId })
      .select('id'),
  );
  // An update that matches no row is no error to Supabase, so the returned ids are what tells
  // whether the line was still there.
  if (!changed.length) throw new Refusal('This item is no longer on the delivery');
}
