/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { supabase } from '@/app/backend/client';
import { send } from '@/app/backend/commit/send';
import { newId } from '@/app/backend/ids';
import { localDate } from '@/app/company/tenantClock';
import { executeInvoiceSplit, getInvoiceSplit, previewInvoiceSplit } from './entities/invoiceSplit';
import * as entities from './entities/operatingCompanies';
import * as figures from './figures/purchasingStats';
import { getQAQueue } from './inspection/inspection';
import { addPurchaseOrderItem, removePurchaseOrderItem, updatePurchaseOrderItem } from './orders/orderLines';
import {
  createPurchaseOrder,
  getPurchaseOrder,
  sendPurchaseOrder,
  updatePurchaseOrder,
} from './orders/orders';
import { getGRNDocumentUrl, uploadGRNDocument } from './receipts/evidence';
import * as scans from './receipts/scannedDocuments';
import { getVendorGroupSuggestions } from './suppliers/groupSuggestions';
import { getSupplierStats } from './suppliers/supplierStats';
import { createSupplier, deleteSupplier, updateSupplier } from './suppliers/suppliers';
import { type Office, openOffice } from './testRows';

// Jest hoists this above the imports, so the upload code gets these 7 bytes instead of reading a
// device file. The evidence test relies on both the length and the text.
jest.mock('@/platform/files/readFile', () => ({ readFile: async () => new TextEncoder().encode('picture') }));

let office: Office;
// `void` makes the hook return undefined, because Jest accepts only a promise or nothing from a
// hook.
beforeAll(() => void jest.spyOn(console, 'log').mockImplementation());
beforeEach(async () => {
  // Each test gets an office of its own, so counts and order numbers don't depend on the tests
  // before it.
  office = await openOffice();
});

test('an order follows its lines, and is closed to another company', async () => {
  const { id, po_number } = await createPurchaseOrder({ supplier_id: office.supplier });
  expect(po_number).toBe(`PO-${new Date().getFullYear()}-0001`);
  await updatePurchaseOrder(id, { discount_amount: 10, shipping_cost: 20 });
  const line = await addPurchaseOrderItem(id, { quantity: 1, unit_price: 50, tax_percent: 5 });
  const other = await addPurchaseOrderItem(id, { quantity: 1, unit_price: 7 });
  await updatePurchaseOrderItem(line.id, { quantity: 2 });
  await removePurchaseOrderItem(other.id);
  // The lines come to 2 × 50 = 100 with 5% tax, and the removed line of 7 no longer counts. The
  // total is 100 + 5 − 10 discount + 20 shipping = 115.
  expect(await getPurchaseOrder(id)).toMatchObject({ subtotal: 100, tax_amount: 5, total_amount: 115 });

  // From here on the requests come from another company, while `id` and `line` still belong to the
  // first one.
  await openOffice();
  // Functions rather than promises, so each write starts only when its own expectation is awaiting
  // the rejection.
  for (const write of [
    () => sendPurchaseOrder(id),
    () => addPurchaseOrderItem(id, { quantity: 1 }),
    () => updatePurchaseOrderItem(line.id, { quantity: 9 }),
  ]) {
    // PostgREST's code for a request that wanted one row and didn't get exactly one: to the other
    // company the order doesn't seem to exist.
    await expect(write()).rejects.toMatchObject({ code: 'PGRST116' });
  }
  // Removing a foreign line raises no error, so only the table can show that it had no effect. The
  // single row with quantity 2 also proves that nothing was added or changed to 9.
  await removePurchaseOrderItem(line.id);
  expect(await sql('select quantity from purchase_order_items where purchase_order_id = $1', [id])).toEqual([
    { quantity: 2 },
  ]);
});

test('evidence is stored with its type, and taken away when its row is refused', async () => {
  const upload = (goods_receipt_id: string) =>
    uploadGRNDocument(office.companyId, office.userId, {
      goods_receipt_id,
      document_type: 'photo',
      fileUri: 'file:///a/IMG_0012.HEIC',
    });
  const photo = await upload(await office.own('goods_receipts', { grn_number: 'GRN-1' }));
  // The name is the last part of the uri, and the type follows from the extension even in
  // capitals.
  expect(photo).toMatchObject({ file_name: 'IMG_0012.HEIC', mime_type: 'image/heic', file_size: 7 });
  expect(await (await fetch(await getGRNDocumentUrl(photo.file_url))).text()).toBe('picture');

  // `from` makes a new object on each call, so the spy goes on the shared prototype; on one
  // instance it would miss the call made by the upload code.
  const removed = jest.spyOn(Object.getPrototypeOf(supabase.storage.from('documents')), 'remove');
  // No receipt has this id, so the file is stored first and its row is then refused.
  const unknown = newId();
  await expect(upload(unknown)).rejects.toThrow('Failed to record GRN document');
  // The stored path contains the receipt's id, which ties the removal to this very upload.
  expect(removed).toHaveBeenCalledWith([expect.stringContaining(unknown)]);
});

test('a scan is known by its supplier and number, and can be linked until it is posted', async () => {
  const { companyId, own } = office;
  const receipt = await own('goods_receipts', { grn_number: 'GRN-1' });
  const extracted_data = { vendor_name: 'Teak House', invoice_number: 'TH-204' };
  const paper = { file_name: 'a', file_path: 'a', document_type: 'delivery_note', extracted_data };
  const scan = (status: string) => own('document_uploads', { ...paper, status });
  // Only the validated scan's id is kept. The pending one exists to show that it is not offered
  // for linking.
  const [id] = [await scan('validated'), await scan('pending')];
  expect(await scans.getGRNLinkedDocument(companyId, receipt)).toBeNull();
  await scans.linkScannedDocumentToGRN(companyId, receipt, id);
  const linkable = await scans.getLinkableScannedDocuments(companyId);
  // A linked scan stays in the list until it is posted, and both functions return it in the same
  // shape.
  expect(linkable).toEqual([await scans.getGRNLinkedDocument(companyId, receipt)]);
  expect(linkable.map(scans.sourceOf)).toEqual(['Teak House · TH-204']);
  // `markLinkedDocumentPosted` only describes the write; `send` carries it out, under a new id.
  await send(newId(), [scans.markLinkedDocumentPosted(companyId, id, receipt)]);
  expect(await scans.getLinkableScannedDocuments(companyId)).toEqual([]);
});

test('a linked scan that has become a bill meanwhile stays with its bill', async () => {
  const { companyId, own } = office;
  const receipt = await own('goods_receipts', { grn_number: 'GRN-2' });
  // The scan already points to a bill, as if someone had posted it after it was linked to the
  // receipt.
  const posted = { status: 'posted', posted_to_table: 'vendor_bills', posted_record_id: newId() };
  const id = await own('document_uploads', { file_name: 'a', file_path: 'a', ...posted });
  // This must go through without an error and still change nothing, which the row read below
  // confirms.
  await send(newId(), [scans.markLinkedDocumentPosted(companyId, id, receipt)]);
  expect(await sql('select * from document_uploads where id = $1', [id])).toMatchObject([posted]);
});

test('an old receipt that awaits inspection stands behind the newest hundred', async () => {
  // Receipt n is n days old. Numbers 3 and 120 await inspection, one inside the newest hundred and
  // one beyond it.
  await sql(
    `insert into goods_receipts (company_id, grn_number, receipt_date, status)
     select $1, n, current_date - n, case when n in (3, 120) then 'pending_qc' else 'approved' end from generate_series(1, 130) n`,
    [office.companyId],
  );
  const queue = await getQAQueue(office.companyId);
  // The newest hundred already include number 3, so only 120 is added: 101 in all, with the old
  // one last and none twice.
  expect([queue.length, queue.at(-1)?.grn_number]).toEqual([101, '120']);
});

test('a supplier is in the first group that takes it', async () => {
  const order_id = await office.own('sales_orders', { order_number: 'SO-1' });
  // Creates a supplier and one sold line for each pair of quantity and price, all in the same
  // sales order.
  const sells = async (name: string, lines: number[][], supplier_type?: string) => {
    const { id } = await createSupplier({ name, supplier_type });
    for (const [quantity, final_price] of lines)
      await office.own('sales_order_items', { order_id, name, quantity, final_price, supplier_id: id });
    return id;
  };
  await sells('Workshop', [[1, 9000]], 'internal_manufacturing');
  await sells('Big', [[1, 1500.4]]);
  await sells('Samples', [[50, 0]]);
  await sells('Fine', [[1, 700]]);
  await sells('Often', [
    [1, 10],
    [1, 10],
    [1, 10],
  ]);
  // 'Once' has a single small sale and fits no group. The foreign company id must be ignored: the
  // supplier is still counted in the totals below.
  await updateSupplier(await sells('Once', [[1, 5]]), { status: 'inactive', company_id: newId() });
  await deleteSupplier(await sells('Gone', []));
  // After Workshop is taken, four suppliers have sales, and 15% of four rounds up to one. So Big,
  // Samples and Fine each lead one ranking and leave the next to the others. The amounts contain
  // no-break spaces.
  expect(
    (await getVendorGroupSuggestions()).map(
      ({ criteria, vendors }) => `${criteria}: ${vendors.map(({ name }) => name)}`,
    ),
  ).toEqual([
    'Type: Internal Manufacturing: Workshop',
    'Sales > AED\u00A01,500.00: Big',
    'Qty > 50 items: Samples',
    'Avg Order > AED\u00A0700.00: Fine',
    '3+ orders: Often',
    'No sales recorded: Teak House',
  ]);
  // Six of the suppliers made here remain after the deletion, and the office's own Teak House
  // makes seven. Only 'Once' is inactive.
  expect(await getSupplierStats()).toMatchObject({
    totalSuppliers: 7,
    activeSuppliers: 6,
    internalSuppliers: 1,
  });
});

test('an order is split once, as its preview says', async () => {
  await entities.createOperatingCompany({ name: 'Old', code: 'O', is_default: true });
  const { id } = await entities.createOperatingCompany({
    name: 'New',
    code: 'N',
    is_default: true,
    annual_turnover_limit: 200,
  });
  const order_id = await office.own('sales_orders', { order_number: 'SO-1' });
  // Two lines belong to the new company and one to none, which gives shares of 2 × 105 = 210 and
  // 105.
  for (const operating_company_id of [id, null, id]) {
    await office.own('sales_order_items', {
      order_id,
      name: 'Rug',
      quantity: 1,
      taxable_amount: 100,
      tax_amount: 5,
      final_price: 105,
      operating_company_id,
    });
  }
  const shares = [
    { subtotal: 200, tax_amount: 10, total: 210 },
    { subtotal: 100, tax_amount: 5, total: 105 },
  ];
  expect(await previewInvoiceSplit(order_id)).toMatchObject(shares);
  expect(await getInvoiceSplit(order_id)).toBeNull();
  // Two runs at the same time must still leave two invoices: matching an array also compares its
  // length.
  await Promise.all([executeInvoiceSplit(order_id), executeInvoiceSplit(order_id)]);
  expect(await office.rows('invoices', 'total desc')).toMatchObject(shares);
  // The share without a company counts towards nobody's turnover. The other 210 is above the limit
  // of 200, so one company has exceeded it.
  expect(await entities.getOperatingCompanyStats()).toMatchObject({
    totalCompanies: 2,
    totalFYTurnover: 210,
    companiesExceeded: 1,
  });
  expect(await entities.getOperatingCompanyTurnover(id)).toMatchObject([{ turnover: 210 }]);
  expect(await figures.getPendingFulfillmentItems()).toHaveLength(3);

  // The second company created as default took the flag from the first. Deleting it doesn't give
  // the flag back, hence the null below.
  expect(await entities.getDefaultOperatingCompany()).toMatchObject({ id });
  await entities.deleteOperatingCompany(id);
  expect(await entities.getDefaultOperatingCompany()).toBeNull();
  await openOffice();
  await expect(executeInvoiceSplit(order_id)).rejects.toMatchObject({ code: 'PGRST116' });
});

test('this month against the last leaves out cancelled orders, and a failed read is no zero', async () => {
  // `setDate` rolls over: 0 is the last day of last month, -9 is nine days earlier, and -40 always
  // falls in the month before that.
  const day = (date: number) => localDate(new Date(new Date().setDate(date)));
  for (const [date, status] of [
    [1, 'draft'],
    [1, 'partial'],
    [2, 'sent'],
    [1, 'cancelled'],
    [0, 'received'],
    [-9, 'closed'],
    [-40, 'closed'],
  ] as const) {
    await office.order([], { order_date: day(date), status, total_amount: 100 });
  }
  // Three orders count this month and two last month, so the change is (3 − 2) / 2 = 50%. The
  // cancelled one is in neither the count nor the spend.
  expect(await figures.getPurchasingOverviewStats()).toMatchObject({
    totalPurchaseOrders: 3,
    purchaseOrdersChange: 50,
    totalSpendMTD: 300,
    pendingReceipts: 1,
    activeVendors: 1,
  });
  expect(await figures.getPurchasingStats()).toMatchObject({ totalPOs: 7, pendingPOs: 2, pendingValue: 200 });
  // The order dated the 2nd comes first although others were added after it, so the list goes by
  // order date.
  expect(await figures.getRecentPurchaseOrders(1)).toMatchObject([{ vendor: 'Teak House', status: 'sent' }]);
  // With every request cut, the figures must reject, since zeros would look like a real month
  // without orders.
  const network = cutNetwork('before it is sent', () => true);
  await expect(figures.getPurchasingOverviewStats()).rejects.toThrow();
  network.restore();
});
