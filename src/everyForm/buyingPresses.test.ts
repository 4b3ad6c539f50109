/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import { type BillDecision, updateVendorBillStatus } from '@/payables/bills/billDecisions';
import { stampCaptureSession } from '@/payables/capture/upload';
import { deleteDocument, resetDocument } from '@/payables/documents/documents';
import type { DocumentStatus, VendorBillStatus } from '@/payables/records';
import { approveDocument, rejectDocument, saveCorrections } from '@/payables/review/reviewSteps';
import { executeInvoiceSplit } from '@/purchasing/entities/invoiceSplit';
import { buildQAPayload, type LineForQA } from '@/purchasing/inspection/decisions';
import {
  approveGoodsReceipt,
  completeGRNItemInspection,
  getGRNItemsForQA,
} from '@/purchasing/inspection/inspection';
import { removePurchaseOrderItem, updatePurchaseOrderItem } from '@/purchasing/orders/orderLines';
import {
  cancelPurchaseOrder,
  deletePurchaseOrder,
  sendPurchaseOrder,
  updatePurchaseOrder,
} from '@/purchasing/orders/orders';
import type { GoodsReceipt } from '@/purchasing/receipts/receipts';
import { linkScannedDocumentToGRN } from '@/purchasing/receipts/scannedDocuments';
import { deleteSupplierGroup, updateSupplierGroup } from '@/purchasing/suppliers/suppliers';
import { loadReceiveFlow, type ReceiveFlowData } from '@/purchasing/wizard/flowData';
import { type ReceiveLine, toReceiveLines, withAccepted, withReceived } from '@/purchasing/wizard/lines';
import { receiveLinesIntoStock } from '@/purchasing/wizard/receiveLines';
import { saveLines } from '@/purchasing/wizard/saveLines';
import { deleteSupplierAddress, updateSupplierAddress } from '@/suppliers/addresses/addresses';
import {
  deleteSupplierContact,
  setPrimaryContact,
  updateSupplierContact,
} from '@/suppliers/contacts/contacts';
import { deleteSupplierDocument, verifySupplierDocument } from '@/suppliers/documents/documents';
import {
  setPreferredSupplier,
  unlinkProductFromSupplier,
  updateSupplierProduct,
} from '@/suppliers/products/productLinks';
import { deleteSupplierTag, removeTagFromSupplier } from '@/suppliers/tags/tags';
import { markThreadAsRead, updateThreadStatus } from '@/suppliers/threads/threads';
import { press, testPresses } from './everyPress';

// Puts an empty module in place of the file reader. Jest lifts this call above the imports, so the
// modules that import the reader load without the real one.
jest.mock('@/platform/files/readFile', () => ({}));

const OASIS = demoId('company:oasis');
const [TARIQ, NADIA] = [demoId('user:tariq'), demoId('user:nadia')];
/**
 * The supplier and the warehouse are demo rows; what the presses change is mostly inserted from
 * `ROWS`.
 */
const [SUPPLIER, WAREHOUSE] = [demoId('supplier:1'), demoId('warehouse:2')];

/**
 * The prefix keeps these ids apart from those of the demo data: `idOf('order')` is
 * `demoId('press:order')`.
 */
const idOf = (name: string) => demoId(`press:${name}`);
const of = { company_id: OASIS, supplier_id: SUPPLIER };

/**
 * The order matters, because rows refer to earlier ones: a receipt line needs its receipt, its
 * product and the order's line. There are two purchase orders for a reason: 'order' carries the
 * receipt, while 'empty' and its line 'spare' are there to be deleted at the end.
 */
const ROWS: [table: string, ...rows: object[]][] = [
  ['products', { id: idOf('product'), company_id: OASIS, name: 'Chair' }],
  ['sales_orders', { id: idOf('sale'), company_id: OASIS, order_number: 'SO-P' }],
  ['sales_order_items', { company_id: OASIS, order_id: idOf('sale'), name: 'Rug', quantity: 1 }],
  [
    'purchase_orders',
    { ...of, id: idOf('order'), po_number: 'PO-P' },
    { ...of, id: idOf('empty'), po_number: 'PO-Q' },
  ],
  [
    'purchase_order_items',
    { id: idOf('line'), purchase_order_id: idOf('order'), product_id: idOf('product'), quantity: 10 },
    { id: idOf('spare'), purchase_order_id: idOf('empty'), product_id: idOf('product'), quantity: 1 },
  ],
  [
    'document_uploads',
    { id: idOf('document'), company_id: OASIS, file_name: 'a', file_path: 'a', status: 'rejected' },
  ],
  ['goods_receipts', { ...of, id: idOf('receipt'), grn_number: 'GRN-P', purchase_order_id: idOf('order') }],
  [
    'goods_receipt_items',
    {
      ...{
        id: idOf('receiptLine'),
        company_id: OASIS,
        goods_receipt_id: idOf('receipt'),
        product_id: idOf('product'),
      },
      ...{ purchase_order_item_id: idOf('line'), received_qty: 1, accepted_qty: 1 },
    },
  ],
  ['capture_sessions', { id: idOf('session') }],
  [
    'vendor_bills',
    { ...of, id: idOf('bill'), bill_number: 'BILL-P', status: 'pending_approval', total_amount: 50 },
  ],
  ['supplier_groups', { id: idOf('group'), company_id: OASIS, name: 'Weavers' }],
  [
    'supplier_contacts',
    { ...of, id: idOf('contact'), name: 'Ana' },
    { ...of, id: idOf('otherContact'), name: 'Ben' },
  ],
  ['supplier_addresses', { ...of, id: idOf('address'), address_type: 'dock', address_line1: 'Shed 9' }],
  ['supplier_products', { ...of, id: idOf('link'), product_id: idOf('product') }],
  [
    'supplier_documents',
    { ...of, id: idOf('paper'), document_type: 'other', name: 'a', file_url: 'a', file_name: 'a' },
  ],
  ['supplier_tags', { id: idOf('tag'), company_id: OASIS, name: 'Late' }],
  ['supplier_tag_assignments', { id: idOf('tagged'), supplier_id: SUPPLIER, tag_id: idOf('tag') }],
  ['supplier_threads', { ...of, id: idOf('thread'), subject: 'Chairs', unread_count: 2 }],
];

beforeAll(async () => {
  // One table after the other and not all at once, so the rows referred to are there first.
  for (const [table, ...rows] of ROWS) await insert(table, rows);
});

/** What the storekeeper's phone, and the inspector's, has read before the press. */
let delivery: ReceiveFlowData;
/**
 * Filled by `openInspection` and kept outside the press, so that both inspections send the line as
 * it was before either of them.
 */
let inspected: LineForQA;

/**
 * Returns a function and runs nothing yet, so the result can serve directly as a `before`; to run
 * it at once it needs the second pair of brackets. `columns` goes into the statement as it is
 * written, so text values bring their own quotes.
 */
const set = (table: string, row: string, columns: string) => () =>
  sql(`update ${table} set ${columns} where id = $1`, [row]);

/**
 * Takes the delivery back to its beginning: the order sent, nothing received on its line, the
 * receipt a draft with 1 counted and not inspected. It sets all of this itself, so it doesn't
 * depend on what the entries before it left behind.
 */
async function openDelivery() {
  await set('purchase_orders', idOf('order'), `status = 'sent'`)();
  await set('purchase_order_items', idOf('line'), 'received_quantity = 0')();
  await set('goods_receipts', idOf('receipt'), `status = 'draft'`)();
  await set(
    'goods_receipt_items',
    idOf('receiptLine'),
    'received_qty = 1, accepted_qty = 1, inspected_at = null',
  )();
  // Has to come last, since `delivery` must hold the rows as they are after the reset.
  delivery = await loadReceiveFlow(OASIS, { grnId: idOf('receipt') });
}
/**
 * Builds the lines anew from `delivery` on each call, so a second count starts from the same
 * reading as the first. `counted(3)` asks for 3 received and 3 accepted on every line; the
 * received quantity is set first and the accepted one on top of it.
 */
const counted = (quantity: number) =>
  toReceiveLines(delivery.poItems, delivery.existingItems).map(
    (line): ReceiveLine => ({ ...withAccepted(withReceived(line, quantity), quantity), isCounted: true }),
  );

/**
 * Starts from a receipt awaiting inspection, with all 10 received and provisionally accepted, so
 * that accepting 8 or 7 is a visible change.
 */
async function openInspection() {
  await set('goods_receipts', idOf('receipt'), `status = 'pending_qc'`)();
  await set(
    'goods_receipt_items',
    idOf('receiptLine'),
    'received_qty = 10, accepted_qty = 10, inspected_at = null',
  )();
  // The receipt has a single line, so the first is the one that the entries look at.
  inspected = (await getGRNItemsForQA(OASIS, idOf('receipt')))[0] as LineForQA;
}

/**
 * The amount read from the paper is 2998.8. A press with 3000 therefore corrects it, while one
 * with 2998.8 leaves it as it was read.
 */
const inReview = set(
  'document_uploads',
  idOf('document'),
  `status = 'review', extracted_data = '{"total_amount": 2998.8}'`,
);
/**
 * The same reading, but already approved, for what can still be done with a document after its
 * review.
 */
const validated = set(
  'document_uploads',
  idOf('document'),
  `status = 'validated', extracted_data = '{"total_amount": 2998.8}'`,
);

// The entries share their rows, so their order counts. Where a press needs a certain status, its
// `before` sets it; entries without one work on the row as they find it. Deletions stand after the
// entries that still need the row.
testPresses(OASIS, [TARIQ, NADIA], {
  // Purchase orders
  'change an order': press<string>({
    row: ['purchase_orders', idOf('order')],
    one: ['Call first', { notes: 'Call first' }],
    other: ['Gate 2', { notes: 'Gate 2' }],
    // The input is the text that is written, so the row tells which of two presses came last.
    press: (notes) => updatePurchaseOrder(idOf('order'), { notes }),
  }),
  'send an order': press<null>({
    row: ['purchase_orders', idOf('order')],
    before: set('purchase_orders', idOf('order'), `status = 'draft'`),
    one: [null, { status: 'sent' }],
    other: null,
    // The order must be a draft for 'sent' to be a change made by the press.
    press: () => sendPurchaseOrder(idOf('order')),
  }),
  'cancel an order': press<null>({
    row: ['purchase_orders', idOf('order')],
    one: [null, { status: 'cancelled' }],
    other: null,
    press: () => cancelPurchaseOrder(idOf('order')),
  }),
  'change an order’s line': press<number>({
    row: ['purchase_order_items', idOf('line')],
    one: [11, { quantity: 11 }],
    other: [12, { quantity: 12 }],
    // Both quantities differ from the 10 that was inserted, so a change that was never written
    // cannot pass for one that was.
    press: (quantity) => updatePurchaseOrderItem(idOf('line'), { quantity }),
  }),
  'split an order into invoices': press<null>({
    row: ['sales_orders', idOf('sale')],
    one: [null, { order_number: 'SO-P' }],
    other: null,
    // 'SO-P' is the number the sale was inserted with: splitting is expected to leave it alone.
    press: () => executeInvoiceSplit(idOf('sale')),
  }),

  // Receiving
  'count goods': press<number>({
    row: ['goods_receipt_items', idOf('receiptLine')],
    before: openDelivery,
    one: [3, { received_qty: 3 }],
    other: [2, { received_qty: 2 }],
    // `openDelivery` loads the flow by the receipt's id, which is why `grn` can be taken as
    // present here. Only the receipt line is looked at: 3 after the one press, 2 after the other.
    press: (quantity) => saveLines(delivery.grn as GoodsReceipt, WAREHOUSE, counted(quantity)),
  }),
  'receive goods': press<{ quantity: number; note: string }>({
    row: ['goods_receipts', idOf('receipt')],
    before: openDelivery,
    one: [
      { quantity: 10, note: 'Wet' },
      { status: 'pending_qc', notes: 'Wet' },
    ],
    other: [{ quantity: 10, note: 'Wet box' }, { notes: 'Wet box' }],
    // 10 is the whole quantity ordered, and both presses receive it; they differ only in the note.
    // The receipt is expected to go from draft to 'pending_qc', so receiving does not approve it:
    // that is left to the inspection.
    press: ({ quantity, note }) =>
      receiveLinesIntoStock({
        ...{ receipt: delivery.grn as GoodsReceipt, userId: null, warehouseId: WAREHOUSE, note },
        lines: counted(quantity),
      }),
    undo: null,
  }),
  'link a scanned document': press<string | null>({
    row: ['goods_receipts', idOf('receipt')],
    one: [idOf('document'), { linked_document_id: idOf('document') }],
    other: [null, { linked_document_id: null }],
    // The same function links and unlinks: null in place of a document's id clears the column.
    press: (document) => linkScannedDocumentToGRN(OASIS, idOf('receipt'), document),
  }),
  'inspect goods': press<number>({
    row: ['goods_receipt_items', idOf('receiptLine')],
    before: openInspection,
    one: [8, { accepted_qty: 8, qa_status: 'partial' }],
    other: [7, { accepted_qty: 7 }],
    // Of 10 received, 8 accepted leaves 2 defective, and 7 leaves 3. The second inspection may
    // replace the first, so its own quantity is expected and not a refusal.
    press: (accepted) =>
      completeGRNItemInspection(inspected, buildQAPayload('partial', 10, accepted, 'Defective'), TARIQ, ''),
  }),
  'approve a receipt': press<null>({
    row: ['goods_receipts', idOf('receipt')],
    before: openInspection,
    one: [null, { status: 'approved' }],
    other: null,
    // `openInspection` leaves the line without an inspection time, and the receipt is expected to
    // be approved all the same.
    press: () => approveGoodsReceipt(OASIS, idOf('receipt')),
  }),

  // Bills
  'approve a bill': press<BillDecision>({
    row: ['vendor_bills', idOf('bill')],
    one: ['approved', { status: 'unpaid' }],
    other: ['rejected', 'already been approved'],
    // The status passed is 'unpaid' for both decisions; it is the third argument that tells them
    // apart. The bill is inserted as 'pending_approval', and once it is approved a rejection is
    // refused.
    press: (decision) => updateVendorBillStatus(idOf('bill'), 'unpaid', decision),
  }),
  'cancel a bill': press<VendorBillStatus>({
    row: ['vendor_bills', idOf('bill')],
    one: ['cancelled', { status: 'cancelled' }],
    other: ['unpaid', { status: 'unpaid' }],
    // Without a decision the status is simply set, so here 'unpaid' after 'cancelled' goes through
    // where a contrary decision would be refused.
    press: (status) => updateVendorBillStatus(idOf('bill'), status),
  }),

  // Scanned documents
  'approve a document': press<number>({
    row: ['document_uploads', idOf('document')],
    before: inReview,
    one: [3000, { status: 'validated', extracted_data: { total_amount: 3000 } }],
    other: [2998.8, { status: 'validated', extracted_data: { total_amount: 2998.8 } }],
    // The amount goes along with the approval, so correcting and approving are one step: status
    // and amount are expected to change together.
    press: (total_amount) => approveDocument(idOf('document'), '', { total_amount }),
  }),
  'reject a document': press<string>({
    row: ['document_uploads', idOf('document')],
    before: inReview,
    one: ['Blurred', { status: 'rejected', review_notes: 'Blurred' }],
    other: ['Not ours', { review_notes: 'Not ours' }],
    // A second rejection is not refused; its reason replaces the first in `review_notes`.
    press: (reason) => rejectDocument(idOf('document'), reason),
  }),
  'correct a document': press<number>({
    row: ['document_uploads', idOf('document')],
    before: validated,
    one: [3000, { extracted_data: { total_amount: 3000 } }],
    other: [2998.8, { extracted_data: { total_amount: 2998.8 } }],
    // The document is validated already, and only the amount is checked: corrections can still be
    // saved after approval.
    press: (total_amount) => saveCorrections(idOf('document'), { total_amount }),
  }),
  'have a document read again': press<DocumentStatus>({
    row: ['document_uploads', idOf('document')],
    before: validated,
    one: ['failed', { status: 'failed', extracted_data: null }],
    other: ['processing', { status: 'processing' }],
    // `validated` puts an amount in `extracted_data` beforehand, so the null expected after
    // 'failed' can only come from the press.
    press: (status) => resetDocument(idOf('document'), { status }),
  }),
  'stamp a capture session': press<string>({
    row: ['capture_sessions', idOf('session')],
    one: [idOf('document'), { status: 'captured', document_id: idOf('document') }],
    other: null,
    // The session is inserted with nothing but an id. The status and the document must arrive
    // together, or it would be captured without saying what.
    press: (document) => stampCaptureSession(idOf('session'), document),
  }),
  'delete a document': press<null>({
    row: ['document_uploads', idOf('document')],
    one: [null, { deleted: true }],
    other: null,
    press: () => deleteDocument(idOf('document')),
  }),

  // Suppliers
  'change a supplier group': press<string>({
    row: ['supplier_groups', idOf('group')],
    one: ['Rugs', { description: 'Rugs' }],
    other: ['Throws', { description: 'Throws' }],
    press: (description) => updateSupplierGroup(idOf('group'), { description }),
  }),
  'delete a supplier group': press<null>({
    row: ['supplier_groups', idOf('group')],
    one: [null, { deleted: true }],
    other: null,
    press: () => deleteSupplierGroup(idOf('group')),
  }),
  'make a contact the primary one': press<null>({
    row: ['supplier_contacts', idOf('contact')],
    one: [null, { is_primary: true }],
    other: null,
    press: () => setPrimaryContact(SUPPLIER, idOf('contact')),
    // A supplier's primary contact is moved, not cleared, so undoing means making the other
    // contact primary. That is what 'otherContact' is inserted for.
    undo: () => setPrimaryContact(SUPPLIER, idOf('otherContact')),
  }),
  'change a contact': press<string>({
    row: ['supplier_contacts', idOf('contact')],
    one: ['050', { phone: '050', is_primary: true }],
    other: ['051', { phone: '051', is_primary: true }],
    // Both inputs also ask for the contact to be primary, so the change of phone and the move of
    // the primary mark are tested as one press.
    press: (phone) => updateSupplierContact(idOf('contact'), { phone, is_primary: true }),
  }),
  'delete a contact': press<null>({
    row: ['supplier_contacts', idOf('contact')],
    one: [null, { is_active: false }],
    other: null,
    // The contact stays as a row and is only made inactive, so its columns can still be checked
    // afterwards.
    press: () => deleteSupplierContact(idOf('contact')),
  }),
  'change an address': press<string>({
    row: ['supplier_addresses', idOf('address')],
    one: ['Ajman', { city: 'Ajman', is_default: true }],
    other: ['Sharjah', { city: 'Sharjah', is_default: true }],
    // Like the contact's change: a plain column and the mark of being the default go in one press.
    press: (city) => updateSupplierAddress(idOf('address'), { city, is_default: true }),
  }),
  'delete an address': press<null>({
    row: ['supplier_addresses', idOf('address')],
    one: [null, { is_active: false }],
    other: null,
    press: () => deleteSupplierAddress(idOf('address')),
  }),
  'prefer a supplier': press<null>({
    row: ['supplier_products', idOf('link')],
    one: [null, { is_preferred: true }],
    other: null,
    // Takes the product as well as the link, while the row looked at is the link itself.
    press: () => setPreferredSupplier(idOf('product'), idOf('link')),
  }),
  'change a supplied product': press<number>({
    row: ['supplier_products', idOf('link')],
    one: [90, { cost_price: 90 }],
    other: [95, { cost_price: 95 }],
    press: (cost_price) => updateSupplierProduct(idOf('link'), { cost_price }),
  }),
  'take away a supplied product': press<null>({
    row: ['supplier_products', idOf('link')],
    one: [null, { is_active: false }],
    other: null,
    // Only the link between supplier and product becomes inactive; the product is used again by
    // other entries.
    press: () => unlinkProductFromSupplier(idOf('link')),
  }),
  'verify a paper': press<null>({
    row: ['supplier_documents', idOf('paper')],
    one: [null, { is_verified: true }],
    other: null,
    press: () => verifySupplierDocument(idOf('paper')),
  }),
  'delete a paper': press<null>({
    row: ['supplier_documents', idOf('paper')],
    one: [null, { is_deleted: true }],
    other: null,
    // Papers carry their own mark, `is_deleted`, where contacts, addresses and product links are
    // expected with `is_active` false.
    press: () => deleteSupplierDocument(idOf('paper')),
  }),
  'tag a supplier': press<boolean>({
    row: ['supplier_tag_assignments', idOf('tagged')],
    one: [false, { deleted: true }],
    other: null,
    // The function knows the assignment only by supplier and tag. `ROWS` gives it an id of its
    // own, so that the row can be looked up. It is taken away while its tag still exists.
    press: () => removeTagFromSupplier(SUPPLIER, idOf('tag')),
  }),
  'delete a tag': press<null>({
    row: ['supplier_tags', idOf('tag')],
    one: [null, { deleted: true }],
    other: null,
    press: () => deleteSupplierTag(idOf('tag')),
  }),
  'close a thread': press<string>({
    row: ['supplier_threads', idOf('thread')],
    one: ['closed', { status: 'closed' }],
    other: ['open', { status: 'open' }],
    // A closed thread can be opened again, so the later status is expected and not a refusal.
    press: (status) => updateThreadStatus(idOf('thread'), status),
  }),
  'read a thread': press<null>({
    row: ['supplier_threads', idOf('thread')],
    one: [null, { unread_count: 0 }],
    other: null,
    // The thread is inserted with 2 unread messages, so 0 is a real change.
    press: () => markThreadAsRead(idOf('thread')),
  }),

  // What takes others along goes last.
  'delete an order’s line': press<null>({
    row: ['purchase_order_items', idOf('spare')],
    one: [null, { deleted: true }],
    other: null,
    // 'spare' is a line of the order 'empty'. The line 'line' would be a poor choice, since the
    // receipt's line refers to it.
    press: () => removePurchaseOrderItem(idOf('spare')),
  }),
  'delete an order': press<null>({
    row: ['purchase_orders', idOf('empty')],
    one: [null, { deleted: true }],
    other: null,
    // Comes after its only inserted line has been deleted, and no receipt in `ROWS` refers to this
    // order.
    press: () => deletePurchaseOrder(idOf('empty')),
  }),
});
