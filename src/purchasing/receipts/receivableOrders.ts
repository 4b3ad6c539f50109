/*
 * Loads what a receiving screen starts from: the orders that can still take goods, the lines of
 * one order and the warehouses to put them in. Joined rows are reduced to single ones on the way
 * out. Order lines are tied to a company through their order, which comes along on each line;
 * `checkOrder` and `countIntoOrder` later take the order's status from there.
 */
import { supabase } from '@/app/backend/client';
import { oneOf } from '@/app/backend/joinedRow';
import { readAll } from '@/app/backend/readAll';
import { listWarehouses } from '@/inventory/warehouses/warehouses';
import { leftOver, quantityOf } from '../quantities';
import {
  type PurchaseOrderItemRecord,
  type PurchaseOrderRecord,
  RECEIVABLE_PO_STATUSES,
  type ReceivablePurchaseOrder,
} from '../records';
import { attempt, type Named, NEWEST_FIRST, withSingle } from '../requests';

/**
 * The row as it is read, before its sums exist. The pattern leaves out every field that ends in
 * `_qty`, so a new sum needs no change here.
 */
type OrderRow = Omit<ReceivablePurchaseOrder, 'supplier_name' | 'item_count' | `${string}_qty`> & {
  supplier: Named | null;
  items: Pick<PurchaseOrderItemRecord, 'quantity' | 'received_quantity'>[];
};

/** Newest first; with an id, only that one. */
export const getReceivablePurchaseOrders = (companyId: string, id?: string) =>
  attempt(companyId, 'Receivable purchase orders', 'load receivable purchase orders', async () => {
    // An empty id adds no filter. The status filter holds with an id as well, so an order that is
    // received or cancelled gives an empty list.
    const orders = await readAll<OrderRow>(() =>
      supabase
        .from('purchase_orders')
        .select(
          `id, po_number, supplier_id, warehouse_id, order_date, expected_date, status,
           supplier:suppliers!purchase_orders_supplier_id_fkey(id, name),
           items:purchase_order_items(id, quantity, received_quantity)`,
        )
        .match({ company_id: companyId, ...(id && { id }) })
        .in('status', RECEIVABLE_PO_STATUSES)
        .order('created_at', NEWEST_FIRST),
    );
    return orders.map(({ supplier, items, ...order }): ReceivablePurchaseOrder => {
      // The sums run over all lines: 10 and 5 ordered with 10 and 2 received give 15 and 12, and
      // `leftOver` gets these totals rather than single lines.
      const expected_qty = quantityOf(items, (line) => line.quantity);
      const received_qty = quantityOf(items, (line) => line.received_quantity);
      return {
        ...order,
        supplier_name: oneOf(supplier)?.name ?? null,
        item_count: items.length,
        expected_qty,
        received_qty,
        pending_qty: leftOver(expected_qty, received_qty),
      };
    });
  });

export interface OrderLineForReceipt extends PurchaseOrderItemRecord {
  /**
   * `checkOrder` compares `status` and `updated_at` with the stored order, so both have to stay in
   * the select of `linesOfCompany`.
   */
  purchase_order: Pick<PurchaseOrderRecord, 'id' | 'company_id' | 'po_number' | 'status' | 'updated_at'>;
  product: (Named & { sku: string | null }) | null;
  custom_product: (Named & { cost_price: number | null; selling_price: number | null }) | null;
  sales_order_item: {
    id: string;
    name: string | null;
    order_id: string | null;
    received_qty: number;
    sales_order: { id: string; order_number: string } | null;
  } | null;
}

/** Order lines have no company of their own. */
export const linesOfCompany = (companyId: string, columns: string) =>
  supabase
    .from('purchase_order_items')
    .select(`${columns}, purchase_order:purchase_orders!inner(id, company_id, po_number, status, updated_at)`)
    .eq('purchase_order.company_id', companyId);

/**
 * Another company's order gives an empty list, because the inner join drops its lines; a plain
 * join would keep them with a null order. The counts are those of the moment, so read again after
 * counting goods in.
 */
export const getPurchaseOrderItemsForGRN = (companyId: string, orderId: string) =>
  attempt(companyId, 'PO items for GRN', 'load PO items for GRN', async () => {
    const lines = await readAll<OrderLineForReceipt>(() =>
      linesOfCompany(
        companyId,
        `*, product:products!purchase_order_items_product_id_fkey(id, name, sku),
         custom_product:custom_products(id, name, cost_price, selling_price),
         sales_order_item:sales_order_items!purchase_order_items_sales_order_item_id_fkey(
           id, name, order_id, quantity, delivery_status, goods_received, received_qty, sales_order:sales_orders(id, order_number))`,
      )
        .eq('purchase_order_id', orderId)
        .order('created_at'),
    );
    return lines.map((line): OrderLineForReceipt => {
      // The sold line has a joined row of its own, which is why it is reduced in a second step. It
      // stays empty for a line that buys for no customer.
      const sold = oneOf(line.sales_order_item);
      return {
        ...withSingle(line, 'purchase_order', 'product', 'custom_product'),
        sales_order_item: sold && withSingle(sold, 'sales_order'),
      };
    });
  });

/**
 * Inactive warehouses are left out. `filter` makes a new array, so sorting in place does not
 * reorder the one from `listWarehouses`.
 */
export const getWarehouseOptions = (companyId: string) =>
  attempt(companyId, 'Warehouses', 'load warehouses', async () =>
    (await listWarehouses())
      .filter(({ is_active }) => is_active)
      .sort((first, second) => first.name.localeCompare(second.name))
      .map(({ id, name, code, is_default }) => ({ id, name, code, is_default: is_default === true })),
  );
