import { demoId } from '@backend/demo/ids';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { CUSTOMER_RECEIPT } from '@/finance/record/categories';
import { emptyForm } from '@/finance/record/form';
import { fetchSalesOrdersForPayment } from '@/finance/record/openOrders';
import { fetchAccounts } from '@/finance/record/references';
import { recordEntry } from '@/finance/record/submission';
import { adjustStock } from '@/inventory/stock/adjustment';
import { createVendorBillFromGRN } from '@/payables/billing/billFromReceipt';
import { updateVendorBillStatus } from '@/payables/bills/billDecisions';
import { getGRNsForBilling, getVendorBills } from '@/payables/bills/billReads';
import { createPOFromManufacturingItems } from '@/purchasing/queue/createOrder';
import { getPendingManufacturingItems } from '@/purchasing/queue/queue';
import { createGoodsReceipt } from '@/purchasing/receipts/receipts';
import { openOffice } from '@/purchasing/testRows';
import { countDraft } from '@/purchasing/wizard/testRows';
import { convertQuoteToOrder } from '@/quotes/service/quoteConversion';
import { createQuote } from '@/quotes/service/quotes';
import { addToBucketV2 } from '@/sales/cart/addToCart';
import { itemOfLine, totalsOf } from '@/sales/cart/bucketItems';
import { getBucketV2 } from '@/sales/cart/cart';
import { quoteLineOf } from '@/sales/checkout/checkoutQuote';
import { quoteCart } from '@/sales/checkout/quoteCart';
import { createSalesSession } from '@/sales/sessions/sessions';

const OASIS = demoId('company:oasis');
const SARA = demoId('user:sara');
const CUSTOMER = demoId('customer:1');
const CHAIR = demoId('product:13');

function signIn() {
  setCompanyContext(OASIS);
  setUserContext(SARA);
}

/** Everything that the form has read before the press; the answer is what its button calls. */
export const PRESSES: Record<string, () => Promise<() => Promise<unknown>>> = {
  async 'a receipt for an order'() {
    signIn();
    const [[order], [account]] = await Promise.all([fetchSalesOrdersForPayment(OASIS), fetchAccounts(OASIS)]);
    const form = {
      ...emptyForm(account?.id),
      category: CUSTOMER_RECEIPT,
      customerId: order?.customer_id ?? '',
      salesOrderId: order?.id ?? '',
      amount: '50',
    };
    return () => recordEntry({ id: newId(), companyId: OASIS, form, category: CUSTOMER_RECEIPT, account });
  },
  async 'a write-off'() {
    signIn();
    return () =>
      adjustStock({
        product_id: CHAIR,
        warehouse_id: demoId('warehouse:2'),
        adjustment_quantity: -1,
        adjustment_type: 'damage',
        reason: 'Damaged',
      });
  },
  async 'a quote whose discounts need approval'() {
    signIn();
    const { session_id: sessionId = '' } = await createSalesSession({ customerId: CUSTOMER });
    await addToBucketV2({ productId: CHAIR, quantity: 1, discountAmount: 400, sessionId });
    const items = (await getBucketV2(sessionId)).items.map(itemOfLine);
    const { totalDiscount } = totalsOf(items);
    const sale = { sessionId, customerId: CUSTOMER, customerName: 'Noor', opportunityId: null };
    const terms = { items: items.map((item) => quoteLineOf(item, 0)) };
    const cart = { sale, cartSession: sessionId, items, terms, totalDiscount };
    return () => quoteCart(newId(), cart);
  },
  async 'the order of a quote'() {
    signIn();
    const made = await createQuote({
      company_id: OASIS,
      customer_id: CUSTOMER,
      valid_until: '2099-01-31',
      items: [{ name: 'Oak table', quantity: 2, unit_price: 1500 }],
    });
    return () => convertQuoteToOrder(made.id, OASIS, SARA, made);
  },
  async 'an order to a supplier'() {
    signIn();
    const items = (await getPendingManufacturingItems()).slice(0, 2);
    return () => createPOFromManufacturingItems(items, { supplier_id: demoId('supplier:1') });
  },
  async 'a bill'() {
    signIn();
    const [receipt] = await getGRNsForBilling(OASIS);
    return () => createVendorBillFromGRN(OASIS, { goods_receipt_id: receipt?.id ?? '' });
  },
  async 'its approval'() {
    signIn();
    const bill = (await getVendorBills(OASIS)).find(({ status }) => status === 'pending_approval');
    return () => updateVendorBillStatus(bill?.id ?? '', 'unpaid', 'approved');
  },
  'a delivery of one line': () => delivery(1),
  'a delivery of 40 lines': () => delivery(40),
};

async function delivery(lines: number) {
  const office = await openOffice();
  const line = { product_id: office.chair, quantity: 1, unit_price: 40 };
  const purchase_order_id = await office.order(Array.from({ length: lines }, () => line));
  const draft = await createGoodsReceipt(office.companyId, office.userId, {
    purchase_order_id,
    warehouse_id: office.main,
  });
  const counted = await countDraft(
    office,
    draft.id,
    Array.from({ length: lines }, () => 1),
  );
  return counted.submit;
}
