/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { sql } from '../../testing/rows';
import { demoId } from '../ids';

/**
 * Runs the query with the Oasis company id as $1 and keeps the first selected value of each row,
 * so queries passed here should select a single column.
 */
const column = async (query: string) =>
  (await sql(query, [demoId('company:oasis')])).map((row) => Object.values(row)[0]);

test('the demo company has orders and receipts in every state, and lines still to order', async () => {
  expect(await column('select distinct status from purchase_orders where company_id = $1')).toHaveLength(11);
  expect(await column('select distinct status from goods_receipts where company_id = $1')).toHaveLength(6);
  expect(
    await column(`select id from sales_order_items where company_id = $1 and custom_product_id is not null
      and not purchase_order_created and delivery_status <> 'cancelled'`),
  ).not.toEqual([]);
});

// Both halves of the query return only the ids that disagree, in either company, so an empty list
// means agreement. An order line for stock has no sold line, and the coalesce then compares its
// quantity with itself. Draft receipts don't count, and a rejected one adds 0 because nothing in
// it was accepted.
test('receipts, order lines, sold lines and shelves agree', async () => {
  expect(
    await sql(`select line.id from purchase_order_items line left join sales_order_items sold on sold.id = sales_order_item_id
      where received_quantity <> coalesce(sold.received_qty, received_quantity) or received_quantity <> (
        select coalesce(sum(accepted_qty), 0) from goods_receipt_items item join goods_receipts receipt on receipt.id = goods_receipt_id
        where item.purchase_order_item_id = line.id and receipt.status <> 'draft')
      union all
      select id from warehouse_stock shelf where quantity_on_hand <> (
        select coalesce(sum(quantity), 0) from inventory_movements where (product_id, warehouse_id) = (shelf.product_id, shelf.warehouse_id))`),
  ).toEqual([]);
});

// Compares distinct pairs of receipt state and capability, not the number of tasks. An open task
// on a receipt in another state, such as a draft, would add a row and fail the test.
test('each receipt has the tasks of its state', async () => {
  expect(
    await column(`select distinct receipt.status || ': ' || (metadata ->> 'capability') from tasks
      join goods_receipts receipt on receipt.id = entity_id where tasks.company_id = $1 and tasks.status = 'todo' order by 1`),
  ).toEqual([
    'approved: create_vendor_bill',
    'partial: inspect_goods',
    'partial: receive_goods',
    'pending_qc: inspect_goods',
  ]);
});
