/*
 * Supplies the route tests with an employee to sign in as and with params taken from the demo
 * company's rows. paramsFor looks up a route's sample and runs it, and most samples fetch an id
 * through idOf, which rests on rowOf and first. Some load whole items through the app's own
 * services, so the employee must be signed in before paramsFor is called. A missing row throws at
 * once instead of opening a screen on nothing.
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import { fetchMyMission } from '@/app/assistant/assistant';
import type { MainStackParams, RouteName } from '@/app/navigation/routes';
import { loadInbox } from '@/approvals/inbox/inboxLoad';
import { resolvePeriod } from '@/crm/overview/periods';
import { fetchDeliveryDetail } from '@/deliveries/details/deliveryDetail';
import { getPendingManufacturingItems } from '@/purchasing/queue/queue';
import { itemOfLine, totalsOf } from '@/sales/cart/bucketItems';
import type { BucketV2Line } from '@/sales/cart/cartRecords';

const COMPANY = demoId('company:oasis');

/**
 * A function and not a value, so nothing is fetched until the route's turn comes.
 */
type Sample<Name extends RouteName> = () => Promise<MainStackParams[Name]>;
/**
 * Routes whose params may be undefined turn into never and drop out of the union. The names that
 * remain must have a line in SAMPLES, or the type check fails.
 */
type NeedsParams = { [Name in RouteName]: undefined extends MainStackParams[Name] ? never : Name }[RouteName];

/** What a route is opened with, asked once its employee has signed in. A route whose params are optional may have a line too. */
const SAMPLES: { [Name in NeedsParams]: Sample<Name> } & { [Name in RouteName]?: Sample<Name> } = {
  // Approvals
  ApprovalDetail: async () => ({ instanceId: await idOf('approval_instances', "status = 'in_progress'") }),
  // The inbox is Layla's because employeeFor gives this route to her.
  NotificationDetail: async () => ({ item: first(await loadInbox(COMPANY, demoId('user:layla'))) }),

  // Accounting
  InvoiceDetail: async () => ({ invoiceId: await idOf('invoices') }),

  // Sales
  Checkout: async () => {
    // Builds the cart from a stored line with the app's own functions, so the totals agree with
    // the item; they are merely renamed to what the route expects.
    const line = await rowOf<BucketV2Line>('sales_bucket');
    const bucketItems = [itemOfLine(line)];
    const { subtotal, totalDiscount: discount, totalAmount: total } = totalsOf(bucketItems);
    return { bucketItems, totals: { subtotal, discount, total } };
  },

  // Quotes
  QuoteDetail: async () => ({ quoteId: await idOf('quotes') }),
  OrderDetail: async () => ({ orderId: await idOf('sales_orders') }),

  // Front office
  SessionDetail: async () => ({ sessionId: await idOf('sales_sessions', 'customer_id is not null') }),
  SubmitApproval: async () => {
    const item = itemOfLine(await rowOf<BucketV2Line>('sales_bucket'));
    // The copy gets an id of its own, so the two lines stay distinct, and is the one marked as
    // needing approval. Both cost the same, hence twice the price: 950 would give a total of 1900.
    const bucketItems = [item, { ...item, id: 'over the limit', requiresApproval: true }];
    return { bucketItems, total: 2 * item.finalPrice, sessionId: await idOf('sales_sessions') };
  },

  // Customers
  CustomerDetail: async () => ({ customerId: await idOf('customers', 'total_orders > 1') }),

  // Inventory
  ProductDetail: async () => ({ productId: await idOf('products', 'is_kit') }),
  StockAdjustment: async () => ({ productId: await idOf('products') }),
  StockTransfer: async () => ({ productId: await idOf('products') }),
  QRScanner: async () => ({ qrIdentifier: await idOf('products'), context: 'sales' }),

  // Operations
  OperationDetail: async () => ({ item: first((await fetchMyMission()).work_items) }),

  // Deliveries
  DeliveryDetails: async () => ({ delivery: { id: demoId('delivery:1') } }),
  // The detail may come back empty. Filtering it out leaves an empty list, on which first throws.
  DeliveryCompletion: async () => ({
    delivery: first([await fetchDeliveryDetail(demoId('delivery:1'), COMPANY)].filter((note) => !!note)),
  }),
  AssignDriver: async () => ({ dnIds: [demoId('delivery:8')], total: 1500 }),

  // Home
  ThreadStory: async () => ({ subjectType: 'sales_order', subjectId: await idOf('sales_orders') }),

  // CRM
  LeadDetail: async () => ({ leadId: await idOf('crm_leads', "status = 'proposal'") }),
  CrmSummaryStory: async () => ({
    startKey: 'orders',
    ...resolvePeriod('last30'),
    periodLabel: 'Last 30 Days',
    compareLabel: 'vs last 30 days',
  }),

  // Purchasing
  QualityInspection: async () => ({ grnId: await idOf('goods_receipts', "status = 'pending_qc'") }),
  // The condition picks an order that is still a draft, as the next line does for a receipt.
  PODetail: async () => ({ poId: await idOf('purchase_orders', "status = 'draft'") }),
  ReceiveGoods: async () => ({ grnId: await idOf('goods_receipts', "status = 'draft'") }),
  CreatePO: async () => ({ items: await getPendingManufacturingItems() }),

  // Workforce

  // Payables
  DocumentReview: async () => ({ documentId: demoId('document:1') }),

  // Suppliers
  SupplierDetail: async () => ({ mode: 'view', supplierId: await idOf('suppliers') }),

  // Product editor
  EditProduct: async () => ({ productId: await idOf('products') }),
};

/** The owner, who may see everything, opens the routes that are not listed here. */
const OPENED_BY: Record<string, RouteName[]> = {
  'sara@oasis.example': ['SalesBucket', 'CustomerSelect', 'Checkout', 'CustomProduct'],

  'bilal@oasis.example': ['DriverRoute', 'DriverCollections'],
};

/**
 * Takes the first employee whose list holds the name: 'Checkout' gives Sara, and a name in no
 * list, tabs included, falls to Layla.
 */
export const employeeFor = (name: string) =>
  Object.entries(OPENED_BY).find(([, routes]) => routes.includes(name as RouteName))?.[0] ??
  'layla@oasis.example';

export async function paramsFor(name: string): Promise<object | undefined> {
  const sample = SAMPLES[name as RouteName];
  // A route without a sample gives undefined and is opened without params.
  return sample?.();
}

/** One of the demo company's rows. */
async function rowOf<Row = { id: string }>(table: string, where = 'true'): Promise<Row> {
  // The company is bound as a parameter, while table and condition become part of the SQL text, so
  // they have to be literals from this file. The brackets keep an "or" in the condition from
  // reaching past the company, and ordering by id makes the choice repeatable.
  return first(
    await sql<Row>(`select * from ${table} where company_id = $1 and (${where}) order by id limit 1`, [
      COMPANY,
    ]),
  );
}

const idOf = async (table: string, where?: string) => (await rowOf(table, where)).id;

/**
 * Turns an empty list into an error, so callers can rely on getting a row.
 */
function first<Row>([row]: Row[]): Row {
  if (!row) throw new Error('The demo company has no such row.');
  return row;
}
