/** @jest-environment ./backend/testing/environment.ts */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import { supabase } from '@/app/backend/client';

const company_id = demoId('company');
const driver_id = demoId('driver');
const supplier_id = demoId('supplier');
const lead_id = demoId('lead');
const delivery_note_id = demoId('note');
const purchase_order_id = demoId('order');
const purchase_order_item_id = demoId('order line');
const goods_receipt_id = demoId('receipt');
const document_id = demoId('document');

const add = (table: string, row: object) => insert(table, [{ company_id, ...row }]);

beforeAll(async () => {
  await insert('companies', [{ id: company_id, company_name: 'Oasis' }]);
  await add('users', { id: driver_id, email: 'bilal@oasis.example' });
  await add('suppliers', { id: supplier_id, name: 'Teak House' });
  await add('crm_leads', { id: lead_id, name: 'Lina' });
  await add('delivery_notes', { id: delivery_note_id, dn_number: 'DN-1' });
  await add('purchase_orders', { id: purchase_order_id, po_number: 'PO-1', supplier_id });
  await insert('purchase_order_items', [
    { id: purchase_order_item_id, purchase_order_id, quantity: 3, unit_price: 19.9, discount_percent: 10 },
  ]);
  await add('goods_receipts', { id: goods_receipt_id, grn_number: 'GRN-1', purchase_order_id });
  await add('document_uploads', { id: document_id, file_name: 'a.jpg', file_path: 'documents/a.jpg' });
});

test.each([
  ['payments', { payment_type: 'received', amount: 1500, delivery_note_id }],
  ['driver_routes', { driver_id, route_date: '2026-03-01' }],
  ['customers', { name: 'Lina', lead_id }],
  ['goods_receipt_items', { goods_receipt_id, purchase_order_item_id }],
  ['delivery_notes', { dn_number: 'DN-2' }],
  ['purchase_orders', { po_number: 'PO-2', supplier_id }],
  ['goods_receipts', { grn_number: 'GRN-2' }],
  ['vendor_bills', { bill_number: 'BILL-1' }],
])('%s refuses a write that is sent again', async (table, row) => {
  await add(table, row);
  await expect(add(table, row)).rejects.toThrow(/duplicate key/);
});

test.each([
  ['receipt', { goods_receipt_id }],
  ['document', { document_id }],
])('a %s is billed again only after its bill was cancelled', async (source, link) => {
  const bill = (n: number) => add('vendor_bills', { bill_number: `${source}-${n}`, ...link });
  await bill(1);
  await expect(bill(2)).rejects.toThrow(`vendor_bills_one_per_${source}`);
  await sql("update vendor_bills set status = 'cancelled' where bill_number = $1", [`${source}-1`]);
  await bill(2);
});

test('order lines get their totals, and keep the order in which one request sent them', async () => {
  const lines = [4, 1, 5, 2].map((quantity) => ({ purchase_order_id, quantity, unit_price: 10 }));
  await supabase.from('purchase_order_items').insert(lines).throwOnError();
  const rows = await sql<{ line_total: number }>(
    'select line_total from purchase_order_items order by created_at, id',
  );
  expect(rows.map((row) => row.line_total)).toEqual([53.73, 40, 10, 50, 20]);
});

test.each([
  ['transactions', 'expense_categories!transactions_expense_category_id_fkey(id)'],
  ['account_mappings', 'chart_of_accounts!account_mappings_debit_account_id_fkey(id)'],
  [
    'delivery_notes',
    'customers(id), sales_orders(id), invoices(id), users!delivery_notes_driver_id_fkey(id), delivery_note_items(count)',
  ],
  [
    'delivery_note_items',
    'delivery_notes!inner(id), products(id), custom_products(id), sales_order_items(id)',
  ],
  ['crm_followups', 'crm_leads(id), customers(id)'],
  [
    'purchase_order_items',
    'purchase_orders!inner(id), sales_order_items!purchase_order_items_sales_order_item_id_fkey(id)',
  ],
  [
    'goods_receipts',
    'goods_receipt_items(id), vendor_bills!vendor_bills_goods_receipt_id_fkey(id), document_uploads!goods_receipts_linked_document_id_fkey(id)',
  ],
])('%s can be read with the rows that it is shown with', async (table, joins) => {
  const { error } = await supabase.from(table).select(joins);
  expect(error).toBeNull();
});
