/*
 * Builds purchasing rows on top of the inventory test store, for tests that need goods on order.
 * openOffice makes one supplier, and sell and order both close over it, so a sale and the purchase
 * for it share that supplier. The two ids that sell returns carry the column names of an order
 * line and can be spread into one.
 */
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { openStore } from '@/inventory/testRows';

/** A store with a supplier, signed in, for tests. */
export async function openOffice() {
  const store = await openStore();
  const supplier = await store.own('suppliers', { name: 'Teak House' });

  /** A sales order with one made-to-order line that costs 100 a piece. */
  async function sell(name: string, quantity: number, sale: object = {}) {
    const order_id = await store.own('sales_orders', { order_number: `SO-${name}`, ...sale });
    const custom_product_id = await store.own('custom_products', { name, cost_price: 100 });
    const id = await store.own('sales_order_items', {
      order_id,
      custom_product_id,
      name,
      quantity,
      supplier_id: supplier,
    });
    return { custom_product_id, sales_order_item_id: id };
  }

  async function order(lines: object[] = [], head: object = {}) {
    const id = await store.own('purchase_orders', {
      po_number: `${newId()}x`,
      supplier_id: supplier,
      status: 'sent',
      ...head,
    });
    // One insert per line, awaited in turn, so the rows are created in the order of the array.
    for (const line of lines) await insert('purchase_order_items', [{ purchase_order_id: id, ...line }]);
    return id;
  }

  return { ...store, supplier, sell, order };
}

export type Office = Awaited<ReturnType<typeof openOffice>>;

/** The first column of each row. */
export const column = async (query: string, ...params: unknown[]) =>
  (await sql(query, params)).map((row) => Object.values(row)[0]);
