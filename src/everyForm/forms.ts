/*
 * Lists the forms that create records, each with sample input and the call that saves it, for one
 * set of tests to run through. A test takes a row, sends its input under an id, and sends it again
 * unchanged, corrected or replaced by the next record, while the colleague's SQL changes the
 * stored row in between. That works because save passes the id on and rejects when the service
 * fails, which some rows have to bring about themselves. Where a record is made from another one,
 * such as a receipt or a queued item, a small cache by id keeps the source the same for repeated
 * tries. The rows share one database, so their sample values must be able to stand beside each
 * other.
 */
import { lookupId } from '@backend/demo/goods/lookups';
import { demoId } from '@backend/demo/ids';
import { workerId } from '@backend/demo/workforce/workers';
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { createActivity, createVisit } from '@/crm/activities/activities';
import { createLead, type NewLead } from '@/crm/leads/leads';
import { recordReview, requestReview } from '@/crm/reviews/reviews';
import { valuesOf } from '@/customers/form/formValues';
import { saveNewCustomer } from '@/customers/form/saveCustomer';
import type { CustomerRecord } from '@/customers/records';
import { PAYMENT_CATEGORIES, RECEIPT_CATEGORIES } from '@/finance/record/categories';
import { emptyForm, type RecordPaymentForm } from '@/finance/record/form';
import { fetchAccounts } from '@/finance/record/references';
import { recordEntry } from '@/finance/record/submission';
import { assignToSalesman } from '@/frontoffice/assign/assignment';
import { logVisit } from '@/frontoffice/visits/visitLog';
import { createProduct } from '@/inventory/catalogue/products';
import { createProductMaterial, createProductStyle } from '@/inventory/lookups/lookups';
import type { ProductInput, WarehouseInput } from '@/inventory/records';
import { createStockAdjustment, type StockAdjustmentInput } from '@/inventory/stock/adjustment';
import type { SupplierInput } from '@/inventory/suppliers/supplierRecords';
import { createSupplier } from '@/inventory/suppliers/suppliers';
import { createWarehouse } from '@/inventory/warehouses/warehouses';
import { createTask } from '@/operations/tasks/tasks';
import { createVendorBillFromDocument } from '@/payables/billing/billFromDocument';
import { createVendorBillFromGRN } from '@/payables/billing/billFromReceipt';
import { addDocument, addReceipt } from '@/payables/testRows';
import { addPurchaseOrderItem } from '@/purchasing/orders/orderLines';
import { createPurchaseOrder } from '@/purchasing/orders/orders';
import { createPOFromManufacturingItems } from '@/purchasing/queue/createOrder';
import { getPendingManufacturingItems } from '@/purchasing/queue/queue';
import type { ManufacturingQueueItem } from '@/purchasing/queue/queueItems';
import { uploadGRNDocument } from '@/purchasing/receipts/evidence';
import { createGoodsReceipt } from '@/purchasing/receipts/receipts';
import { createSupplierGroup } from '@/purchasing/suppliers/suppliers';
import { createSalesOrder } from '@/quotes/orders/orderCreation';
import type { QuoteCreateInput } from '@/quotes/quoteRecords';
import { createQuote } from '@/quotes/service/quotes';
import { addToBucketV2 } from '@/sales/cart/addToCart';
import type { AddToBucketInput } from '@/sales/cart/cartRecords';
import { addToBucket } from '@/sales/cart/firstCart';
import { assignCustomerToSalesman } from '@/sales/cart/opportunities';
import { failureOf } from '@/sales/failedAnswer';
import { addCustomItem } from '@/sales/madeToOrder/addCustomItem';
import { type CustomProductDraft, NO_DRAFT, withChoice } from '@/sales/madeToOrder/customDraft';
import { createCustomProduct } from '@/sales/madeToOrder/customProducts';
import { createSupplierAddress } from '@/suppliers/addresses/addresses';
import { createSupplierContact } from '@/suppliers/contacts/contacts';
import { uploadSupplierDocument } from '@/suppliers/documents/documents';
import { recordPerformanceMetric } from '@/suppliers/performance/performance';
import { linkProductToSupplier } from '@/suppliers/products/productLinks';
import { createSupplierTag } from '@/suppliers/tags/tags';
import { sendMessage } from '@/suppliers/threads/messages';
import { createSupplierThread } from '@/suppliers/threads/threads';
import { applyForLeave } from '@/workforce/leave/leave';
import { recordPunch } from '@/workforce/punch/punching';
import type { PunchWorker } from '@/workforce/punch/punchReads';
import type { PunchType } from '@/workforce/punch/shiftRules';

/**
 * The tests also set this company as the context, which matters for the services below that aren't
 * given a company.
 */
export const OASIS = demoId('company:oasis');

/**
 * Named like the column, so that the supplier rows can put it into their input in shorthand.
 */
const supplier_id = demoId('supplier:17');
/**
 * The product and the warehouse in which the stock adjustment is made, fixed so that its typed
 * fields alone tell two adjustments apart.
 */
const SHELF = { product_id: demoId('product:13'), warehouse_id: demoId('warehouse:2') };

/**
 * Starts from the empty draft, chooses a category and keeps nothing but the choices. The result
 * can be merged into a draft without touching its price or quantity.
 */
const madeAs = (category: string) =>
  withChoice(NO_DRAFT, 'category', { id: lookupId('oasis', 'category', category), name: category }).choices;

/** A form that creates something, and what happens to it. */
interface FormCase<Typed extends object = object> {
  /** Where its record stands, under the id that the form sends. */
  table: string;
  /**
   * The tests lay a correction or the next record over this with a shallow spread. A nested value,
   * such as the items of a quote, is therefore replaced as a whole and must be complete there.
   */
  typed: Typed;
  /** What a user puts right without making it another record. Left out where nothing can be changed any more. */
  correction?: Partial<Typed>;
  /** The same form with the next record typed over the first. */
  next: Partial<Typed>;
  /** What a colleague does to the row meanwhile, as an SQL assignment. */
  colleague: string;
  /**
   * Has to reject when the save fails. An answer that merely says so would be taken for a success
   * by the tests.
   */
  save: (id: string, typed: Typed) => Promise<unknown>;
}

/**
 * Checks one row against its own input type and then drops that type, so that rows with different
 * inputs fit into one record. The detour over unknown is needed because save accepts just its own
 * kind of input.
 */
const form = <Typed extends object>(one: FormCase<Typed>) => one as unknown as FormCase;

/**
 * Both the order line and the goods receipt belong to this order from the demo data.
 */
const ORDER = demoId('purchase order:1');

/** What a record is made from: the same for every try under its id. */
function sourceOf<Source>(find: () => Promise<Source>) {
  // Each kind of source has a map of its own, so the same id can stand for a receipt in one and
  // for a document in another.
  const found = new Map<string, Promise<Source>>();
  // The first call for an id starts the search, and later ones get the same promise. Three tries
  // under one id thus make one receipt, while a second id makes another. Keeping the promise
  // instead of its result lets calls that overlap share it too.
  return (id: string) => {
    const source = found.get(id) ?? find();
    found.set(id, source);
    return source;
  };
}
const queuedItem = sourceOf(async () => {
  // The orders of earlier tries were deleted, and what they had ordered waits again.
  await sql(`update sales_order_items set purchase_order_created = false, purchase_order_id = null, purchase_order_item_id = null
    where purchase_order_created and not exists (select from purchase_orders where id = purchase_order_id)`);
  // The first item that waits is taken. Once the order has landed that item no longer waits, so a
  // search at the second try would find a different one.
  return (await getPendingManufacturingItems())[0] as ManufacturingQueueItem;
});
/**
 * A receipt is made for each key, so bills under different keys don't compete for the same goods.
 */
const receiptToBill = sourceOf(() => addReceipt(2100));
/**
 * The document comes already validated and read, with a subtotal of 100 and a tax of 5, so the
 * bill can be made from it at once.
 */
const readDocument = sourceOf(() =>
  addDocument({ status: 'validated', extracted_data: { subtotal: 100, tax_amount: 5 } }),
);

/**
 * The thread is inserted directly, as it is just the place for the message and not what is tested.
 * Its id is its own and differs from the key, which is the id of the message.
 */
const thread = sourceOf(async () => {
  const id = newId();
  await insert('supplier_threads', [{ id, company_id: OASIS, supplier_id, subject: 'Chairs' }]);
  return id;
});

/**
 * Receipts and expenses share this path and differ in the category and in what was typed.
 */
async function recordAs(kind: string, id: string, typed: Partial<RecordPaymentForm>) {
  const account = (await fetchAccounts(OASIS))[0];
  // Both lists are searched, so the caller needn't say whether money comes in or goes out. An
  // unknown kind throws here, before anything is sent.
  const category = [...RECEIPT_CATEGORIES, ...PAYMENT_CATEGORIES].find((one) => one.id === kind);
  if (!category) throw new Error(`There is no category ${kind}`);
  // The order matters: the empty form supplies the defaults, then comes the category, and what was
  // typed wins over both.
  const form = { ...emptyForm(account?.id), category, ...typed };
  return recordEntry({ id, companyId: OASIS, account, category, form });
}

/** Every form that creates something. A new one joins with a row here. */
export const FORMS: Record<string, FormCase> = {
  // Money
  receipt: form<Partial<RecordPaymentForm>>({
    table: 'transactions',
    typed: { customerId: demoId('customer:1'), amount: '600', description: 'Deposit' },
    correction: { description: 'Deposit for a sofa' },
    next: { amount: '300' },
    colleague: "status = 'cancelled'",
    // A new description of the same 600 is a correction. An amount of 300 makes it another
    // payment.
    save: (id, typed) => recordAs('customer_payment', id, typed),
  }),

  expense: form<Partial<RecordPaymentForm>>({
    table: 'transactions',
    typed: { amount: '50', description: 'Bank fee for June' },
    next: { description: 'Bank fee for July' },
    colleague: "status = 'cancelled'",
    // Here the description alone tells two records apart: the same 50 for July is a new expense,
    // not a correction of June's.
    save: (id, typed) => recordAs('loan_interest', id, typed),
  }),

  // Quotes
  quote: form<Omit<QuoteCreateInput, 'id' | 'company_id'>>({
    table: 'quotes',
    typed: {
      customer_id: demoId('customer:1'),
      items: [{ name: 'Oak table', quantity: 2, unit_price: 1500 }],
      valid_until: '2027-01-31',
    },
    correction: { notes: 'With assembly' },
    next: { items: [{ name: 'Sofa', quantity: 1, unit_price: 4000 }] },
    colleague: "discount_approval_status = 'approved', updated_at = now()",
    // Notes can be added later, while other items make another quote. The input type leaves out id
    // and company, so the spread can't replace them.
    save: (id, typed) => createQuote({ company_id: OASIS, id, ...typed }),
  }),
  'sales order': form<Pick<Parameters<typeof createSalesOrder>[0], 'customer_id' | 'items'>>({
    table: 'sales_orders',
    typed: {
      customer_id: demoId('customer:1'),
      items: [{ name: 'Oak table', quantity: 2, unit_price: 1500 }],
    },
    next: { customer_id: demoId('customer:2') },
    colleague: "status = 'confirmed'",
    // The next order has the same items for another customer, and that must be enough to make it a
    // different one. With no correction given, the two correction tests aren't registered for this
    // form.
    save: (id, typed) => createSalesOrder({ company_id: OASIS, id, ...typed }),
  }),

  // Buying
  'supplier group': form<{ name: string; description: string }>({
    table: 'supplier_groups',
    typed: { name: 'Weavers', description: '' },
    correction: { description: 'Rugs and throws' },
    next: { name: 'Glaziers' },
    colleague: 'is_active = false',
    // The description starts out empty, so the correction also shows that a blank can be filled in
    // afterwards. The name decides which group it is.
    save: (id, typed) => createSupplierGroup({ ...typed, id }),
  }),
  'purchase order': form<{ supplier_id: string; notes: string }>({
    table: 'purchase_orders',
    typed: { supplier_id: demoId('supplier:1'), notes: '' },
    correction: { notes: 'Call first' },
    next: { supplier_id: demoId('supplier:2') },
    colleague: "status = 'sent'",
    // The supplier decides which order it is. Once a colleague has sent it, a late correction of
    // the notes must not take the status back.
    save: (id, typed) => createPurchaseOrder({ ...typed, id }),
  }),
  'purchase order line': form<{ description: string; quantity: number }>({
    table: 'purchase_order_items',
    typed: { description: 'Oak stool', quantity: 2 },
    correction: { quantity: 3 },
    next: { description: 'Oak bench' },
    colleague: 'quantity = 4',
    // Correction and colleague meet in the same column here. The user corrects 2 to 3 while the
    // colleague has set 4, and the row must still hold 4 afterwards.
    save: (id, typed) => addPurchaseOrderItem(ORDER, { ...typed, id }),
  }),
  'order from the queue': form<{ supplier_id: string; shipping_cost: number }>({
    table: 'purchase_orders',
    typed: { supplier_id: demoId('supplier:1'), shipping_cost: 0 },
    correction: { shipping_cost: 25 },
    next: { supplier_id: demoId('supplier:2') },
    colleague: "status = 'sent'",
    // The item is fetched by the id of the order, so each repeated try orders the same one. A
    // change of shipping from 0 to 25 is a correction, another supplier a new order.
    save: async (id, typed) => createPOFromManufacturingItems([await queuedItem(id)], typed, id),
  }),
  'goods receipt': form<{ purchase_order_id: string; warehouse_id: string }>({
    table: 'goods_receipts',
    typed: { purchase_order_id: ORDER, warehouse_id: demoId('warehouse:1') },
    correction: { warehouse_id: demoId('warehouse:2') },
    next: { purchase_order_id: demoId('purchase order:2') },
    colleague: "status = 'partial'",
    // The same delivery may be moved to another warehouse, but goods for another purchase order
    // are another receipt.
    save: (id, typed) => createGoodsReceipt(OASIS, null, { ...typed, id }),
  }),
  'photo of goods': form<{ pickedAt: number }>({
    table: 'grn_documents',
    typed: { pickedAt: 1 },
    next: { pickedAt: 2 },
    colleague: "description = 'Wet box'",
    // Both photos have the same file name and, with the mocked reader, the same single byte. The
    // moment of picking, 1 or 2, is what tells them apart.
    save: (id, typed) =>
      uploadGRNDocument(OASIS, null, {
        ...{ id, ...typed, goods_receipt_id: demoId('goods receipt:1') },
        ...{ document_type: 'photo', fileUri: 'a.jpg' },
      }),
  }),
  'bill from a receipt': form<{ receipt?: string; notes: string }>({
    table: 'vendor_bills',
    typed: { notes: '' },
    correction: { notes: 'Paper to follow' },
    next: { receipt: 'another' },
    colleague: "status = 'paid', updated_at = now()",
    // With no receipt typed, the id of the bill serves as the key, so repeated tries bill the same
    // goods. The next record uses the key 'another' and gets a second receipt, even where it is
    // sent under the first bill's id.
    save: async (id, { receipt = id, notes }) =>
      createVendorBillFromGRN(OASIS, { goods_receipt_id: await receiptToBill(receipt), notes }, id),
  }),
  'bill from a document': form<{ supplier_id: string }>({
    table: 'vendor_bills',
    typed: { supplier_id: demoId('supplier:1') },
    next: { supplier_id: demoId('supplier:2') },
    colleague: "status = 'unpaid', approval_status = 'approved'",
    // The document hangs on the id alone. Sent under the same id, the next record therefore
    // differs in its supplier and not in its document.
    save: async (id, typed) =>
      createVendorBillFromDocument(OASIS, { ...typed, document_id: await readDocument(id) }, id),
  }),

  // CRM
  lead: form<NewLead>({
    table: 'crm_leads',
    typed: {
      name: 'Noor',
      phone: '0501234567',
      source: 'walk_in',
      status: 'new',
      priority: 'high',
      notes: '',
    },
    correction: { notes: 'Wants oak' },
    next: { name: 'Lina', phone: '0507654321' },
    colleague: "status = 'converted'",
    // Name and phone change together for the next lead, as for a different person, while notes
    // added to the first one are a correction.
    save: (id, typed) => createLead(OASIS, { id, ...typed }),
  }),
  activity: form<Omit<Parameters<typeof createActivity>[1], 'id'>>({
    table: 'crm_activities',
    typed: {
      customer_id: demoId('customer:1'),
      activity_type: 'call',
      subject: 'Delivery date',
      status: 'completed',
      completed_at: '2026-05-04T09:30:00.000Z',
    },
    correction: { outcome: 'callback' },
    next: { subject: 'Second call' },
    colleague: "description = 'Prefers mornings'",
    // The time of completion is written out rather than taken from the clock, so that repeated
    // tries send the same activity.
    save: (id, typed) => createActivity(OASIS, { id, ...typed }),
  }),
  visit: form<Omit<Parameters<typeof createVisit>[1], 'id'>>({
    table: 'crm_visits',
    typed: {
      customer_id: demoId('customer:1'),
      visit_type: 'initial',
      purpose: 'Measure the hall',
      scheduled_date: '2026-05-04',
      scheduled_time: '09:30:00',
      status: 'scheduled',
    },
    correction: { notes: 'Second gate' },
    next: { customer_id: demoId('customer:2') },
    colleague: "status = 'completed', outcome = 'Measured'",
    // The colleague sets two columns, and both have to survive when the user adds notes
    // afterwards.
    save: (id, typed) => createVisit(OASIS, { id, ...typed }),
  }),
  'request for a review': form({
    table: 'customer_interactions',
    typed: { customer: demoId('customer:1') },
    next: { customer: demoId('customer:2') },
    colleague: 'review_given = true, review_rating = 5',
    // The channel is fixed, so the customer alone tells two requests apart. The colleague's change
    // is the answer that has come in meanwhile.
    save: (id, { customer }) => requestReview(OASIS, customer, 'whatsapp', id),
  }),
  review: form<Omit<Parameters<typeof recordReview>[0], 'companyId' | 'id'>>({
    table: 'customer_interactions',
    typed: { customerId: demoId('customer:1'), rating: 4, text: 'Fine' },
    correction: { rating: 5 },
    next: { customerId: demoId('customer:2') },
    colleague: "outcome = 'Thanked'",
    // No interaction is named, so the review becomes a record under its own id instead of
    // answering a request. The rating is stored in review_rating, one of the names that differ
    // between form and column.
    save: (id, typed) => recordReview({ companyId: OASIS, id, ...typed }),
  }),

  // Customers and the front desk
  customer: form<Partial<CustomerRecord>>({
    table: 'customers',
    typed: { name: 'Noor', notes: 'Wants oak' },
    correction: { notes: 'Wants teak', phone: '+971 50 123 4567' },
    next: { name: 'Lina' },
    colleague: "credit_limit = 5000, address = 'Villa 3', updated_at = now()",
    // valuesOf turns the few typed fields into the values of the form. The correction test looks
    // for the phone number exactly as written, so its spaces have to reach the column unchanged.
    save: (id, typed) => saveNewCustomer(id, valuesOf(typed, { currency: 'AED' }), null),
  }),
  'visit at the desk': form<Omit<Parameters<typeof logVisit>[0], 'id' | 'company_id' | 'logged_by'>>({
    table: 'customer_visits',
    typed: { customer_id: demoId('customer:1'), visit_date: '2026-05-04', purpose: 'browsing' },
    correction: { visit_date: '2026-05-03', notes: 'Brought the samples back' },
    next: { customer_id: demoId('customer:2') },
    colleague: "purpose = 'purchase'",
    // Moving the visit one day back, from the 4th to the 3rd, corrects it, whereas another
    // customer makes it another visit.
    save: (id, typed) => logVisit({ id, company_id: OASIS, logged_by: null, ...typed }),
  }),
  'assignment at the desk': form<{ customerId: string }>({
    // One for each assignment.
    table: 'inbox_items',
    typed: { customerId: demoId('customer:40') },
    next: { customerId: demoId('customer:41') },
    colleague: "status = 'read'",
    // The salesman is named by his worker id here. Customers 40 and 41 are used in no other row of
    // this list, so another form's assignments don't get in the way.
    save: (id, typed) =>
      assignToSalesman(id, {
        ...typed,
        companyId: OASIS,
        salesman: { worker_id: demoId('worker:omar') },
        assignedBy: demoId('user:reem'),
      }),
  }),
  'scanned product': form<AddToBucketInput>({
    // One for each addition, also where the cart has such a line already.
    table: 'product_enquiry_logs',
    typed: { productId: demoId('product:13'), quantity: 1, unitPrice: 950, discountAmount: 28.5 },
    next: { productId: demoId('product:14') },
    colleague: 'quantity_enquired = 5',
    async save(id, typed) {
      // This service reports a failure in its answer instead of rejecting. Throwing the cause
      // itself lets the tests recognise a lost connection.
      const answer = await addToBucketV2({ ...typed, id });
      if (!answer.success) throw answer.cause;
    },
  }),
  'product in the first cart': form<{ productId: string }>({
    table: 'product_enquiry_logs',
    typed: { productId: demoId('product:13') },
    next: { productId: demoId('product:14') },
    colleague: 'quantity_enquired = 5',
    async save(id, typed) {
      // Quantity and price are fixed, so the product alone makes the difference. A failure is
      // again in the answer, and failureOf makes of it what is thrown.
      const answer = await addToBucket({ ...typed, id, quantity: 1, unitPrice: 950 });
      if (!answer.success) throw failureOf(answer, '');
    },
  }),
  'assignment with an opportunity': form<{ customerId: string }>({
    table: 'inbox_items',
    typed: { customerId: demoId('customer:42') },
    next: { customerId: demoId('customer:43') },
    colleague: "status = 'read'",
    async save(id, typed) {
      // Unlike the assignment at the desk, this one names the salesman by his user id. It also has
      // customers of its own, 42 and 43.
      const answer = await assignCustomerToSalesman({ ...typed, id, salesmanId: demoId('user:omar') });
      if (!answer.success) throw failureOf(answer, '');
    },
  }),
  'made-to-order product': form<{ name: string }>({
    table: 'custom_products',
    typed: { name: 'Corner Sofa' },
    next: { name: 'Round Table' },
    colleague: 'selling_price = 5000',
    async save(id, typed) {
      // Cost and price are the same for both products, so the name has to be enough to tell them
      // apart.
      const answer = await createCustomProduct({ ...typed, id, costPrice: 2500, sellingPrice: 4000 });
      if (!answer.success) throw failureOf(answer, '');
    },
  }),
  'made-to-order item': form<Partial<CustomProductDraft>>({
    table: 'sales_bucket',
    typed: { choices: madeAs('Sofas'), sellingPrice: 4000 },
    correction: { quantity: 3 },
    next: { choices: madeAs('Dining') },
    colleague: "status = 'removed'",
    // The typed fields are laid over the empty draft, which supplies the rest, including the
    // quantity that the correction sets to 3. The other category replaces the choices as a whole.
    save: (id, typed) => addCustomItem(id, { ...NO_DRAFT, ...typed }, {}),
  }),

  // Stock and products
  product: form<ProductInput>({
    table: 'products',
    typed: { name: 'Souk Stool', barcode: '4006381333931', selling_price: 320 },
    correction: { selling_price: 360 },
    next: { name: 'Souk Bench', barcode: '4006381333948' },
    colleague: "status = 'inactive'",
    // Name and barcode both change for the next product, as the two stand side by side in the last
    // test. Each barcode ends in a valid EAN-13 check digit: for the first, 20 + 3 × 23 = 89, and
    // 1 brings that to 90.
    save: (id, typed) => createProduct({ ...typed, id }),
  }),
  warehouse: form<WarehouseInput>({
    table: 'warehouses',
    typed: { name: 'Yard' },
    next: { name: 'Annex' },
    colleague: "code = 'YRD'",
    // The form sends a name and no code. The code that a colleague adds must still be there when
    // the same form arrives again.
    save: (id, typed) => createWarehouse({ ...typed, id }),
  }),
  'stock adjustment': form<Pick<StockAdjustmentInput, 'adjustment_quantity' | 'reason'>>({
    table: 'inventory_movements',
    typed: { adjustment_quantity: 3, reason: 'Found in Count' },
    next: { reason: 'Returned by Customer' },
    colleague: 'unit_cost = 1',
    // Two adjustments of 3 pieces on the same shelf differ in nothing but their reason, and that
    // has to make them two movements.
    save: (id, typed) => createStockAdjustment({ ...SHELF, adjustment_type: 'found', ...typed, id }),
  }),
  material: form<{ name: string; cost_modifier: number }>({
    table: 'product_materials',
    typed: { name: 'Mango wood', cost_modifier: 1.2 },
    correction: { cost_modifier: 1.3 },
    next: { name: 'Camel bone' },
    colleague: 'is_active = false',
    // The correction test expects the number 1.3 itself in the row, so the factor has to come back
    // as a number and not as text.
    save: (id, typed) => createProductMaterial({ ...typed, id }),
  }),
  style: form<{ name: string; description: string }>({
    table: 'product_styles',
    typed: { name: 'Nordic', description: '' },
    correction: { description: 'Light wood' },
    next: { name: 'Majlis' },
    colleague: 'is_active = false',
    // As with materials, the name decides which style it is, and the rest can be put right.
    save: (id, typed) => createProductStyle({ ...typed, id }),
  }),

  // Suppliers
  supplier: form<SupplierInput>({
    table: 'suppliers',
    typed: { name: 'Nizwa Crafts', code: 'VND-NIZWAC-901', latitude: 23, longitude: 57 },
    correction: { city: 'Nizwa' },
    next: { name: 'Sur Boats', code: 'VND-SURBOA-902' },
    colleague: "status = 'blacklisted'",
    // The city wasn't typed at first, so the correction fills a field that the first save left
    // out. The next supplier brings a code of its own along with its name.
    save: (id, typed) => createSupplier(typed, id),
  }),
  'supplier contact': form<{ name: string; phone: string; is_primary: boolean }>({
    table: 'supplier_contacts',
    typed: { name: 'Rania', phone: '0501234567', is_primary: true },
    correction: { phone: '0507654321' },
    next: { name: 'Omar' },
    colleague: 'is_primary = false',
    // The form sends is_primary as true each time, also with a corrected phone number. Where a
    // colleague has set it to false meanwhile, the save must not turn it back.
    save: (id, typed) => createSupplierContact({ ...typed, supplier_id }, id),
  }),
  'supplier address': form<{ address_line1: string; city: string }>({
    table: 'supplier_addresses',
    typed: { address_line1: 'Shed 9', city: 'Ajman' },
    correction: { city: 'Sharjah' },
    next: { address_line1: 'Unit 4' },
    colleague: 'is_active = false',
    // Supplier and type are the same for both addresses. The street line tells them apart, and the
    // city can be corrected.
    save: (id, typed) => createSupplierAddress({ ...typed, supplier_id, address_type: 'billing' }, id),
  }),
  'supplied product': form<{ product_id: string; cost_price: number }>({
    table: 'supplier_products',
    typed: { product_id: demoId('product:2'), cost_price: 90 },
    correction: { cost_price: 95 },
    next: { product_id: demoId('product:3') },
    colleague: 'warranty_months = 24',
    // The link is known by its product: 95 instead of 90 corrects the price, while another product
    // makes a second link to the same supplier.
    save: (id, typed) => linkProductToSupplier({ ...typed, supplier_id }, id),
  }),
  'supplier document': form<{ file_url: string; name: string }>({
    table: 'supplier_documents',
    typed: { file_url: 'licence.pdf', name: 'Licence' },
    correction: { name: 'Trade licence' },
    next: { file_url: 'contract.pdf' },
    colleague: 'is_verified = true',
    // The address of the file decides which document it is. The name shown for it may be
    // corrected, and file_name stays the same throughout.
    save: (id, typed) =>
      uploadSupplierDocument({ ...typed, supplier_id, document_type: 'other', file_name: 'a.pdf' }, id),
  }),
  'supplier tag': form<{ name: string; color: string }>({
    table: 'supplier_tags',
    typed: { name: 'Solid Wood', color: '#10B981' },
    correction: { color: '#EF4444' },
    next: { name: 'Fragile' },
    colleague: "description = 'Oak, teak'",
    // A tag is known by its name and can be given another colour. The colleague fills the
    // description, which this form doesn't send.
    save: (id, typed) => createSupplierTag(typed, id),
  }),
  'supplier thread': form<{ subject: string; priority: string }>({
    table: 'supplier_threads',
    typed: { subject: 'Late chairs', priority: 'normal' },
    correction: { priority: 'high' },
    next: { subject: 'Broken table' },
    colleague: "status = 'resolved'",
    // The subject tells threads apart. Raising the priority of a thread that a colleague has
    // resolved must not open it again.
    save: (id, typed) => createSupplierThread({ ...typed, supplier_id }, id),
  }),
  'supplier message': form<{ content: string }>({
    table: 'supplier_messages',
    typed: { content: 'Which order?' },
    next: { content: 'This one' },
    colleague: 'is_read = true',
    // A message needs a thread to stand in, and a repeated try has to name the same one. It is
    // therefore fetched by the id of the message.
    save: async (id, typed) => sendMessage({ ...typed, thread_id: await thread(id) }, id),
  }),
  'supplier figure': form<{ metric_value: number; notes: string }>({
    table: 'supplier_performance',
    typed: { metric_value: 80, notes: '' },
    correction: { notes: 'Two trucks late' },
    next: { metric_value: 92 },
    colleague: "metric_type = 'quality'",
    // The form sends 'on_time' each time, but a colleague has changed it to 'quality'. A later
    // correction of the notes must leave that as it is.
    save: (id, typed) =>
      recordPerformanceMetric(
        { ...typed, supplier_id, metric_type: 'on_time', period_end: '2026-03-31' },
        id,
      ),
  }),

  // Work
  leave: form<Omit<Parameters<typeof applyForLeave>[0], 'id' | 'company_id' | 'worker_id'>>({
    table: 'wos_leave_applications',
    typed: {
      leave_type_id: demoId(`leave type:${OASIS}:AL`),
      start_date: '2030-05-06',
      end_date: '2030-05-08',
      total_days: 3,
      reason: 'Moving house',
    },
    correction: { reason: 'Moving to a new house' },
    next: { start_date: '2030-08-05', end_date: '2030-08-30', total_days: 20 },
    colleague: "rejection_reason = 'Stock-taking', updated_at = now()",
    // The days are sent along and not worked out here, so dates and total have to change together.
    // Both periods start on a Monday and count weekdays: 6 to 8 May makes 3, and 5 to 30 August
    // makes 20.
    save: (id, typed) => applyForLeave({ id, company_id: OASIS, worker_id: workerId('omar'), ...typed }),
  }),
  punch: form<{ type: PunchType }>({
    table: 'wos_attendance_events',
    typed: { type: 'BREAK_START' },
    next: { type: 'BREAK_END' },
    colleague: 'geofence_enforced = false',
    // The clock is read at each try, so a repeated punch carries a later time and must still count
    // as the same one. The type tells two punches apart. Of the worker just the id is given, hence
    // the cast.
    save: (id, typed) =>
      recordPunch({
        id,
        companyId: OASIS,
        worker: { id: workerId('omar') } as PunchWorker,
        time: nowIso(),
        fix: { latitude: 25, longitude: 55, accuracy: 10 },
        status: null,
        selfie: 'selfie.jpg',
        ...typed,
      }),
  }),
  task: form<Parameters<typeof createTask>[1]>({
    table: 'tasks',
    typed: { title: 'Call the carpenter' },
    next: { title: 'Order handles' },
    colleague: "status = 'done'",
    // The title is all that is typed, so another title makes another task. A colleague may have
    // finished the first one before it is sent again.
    save: (id, typed) => createTask(OASIS, { id, ...typed }),
  }),
};
