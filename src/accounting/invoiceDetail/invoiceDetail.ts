import type { PostgrestSingleResponse } from '@supabase/supabase-js';
import { supabase } from '@/app/backend/client';
import { dataOf, type Query, withTimeout } from '@/app/backend/requests';
import { readAvailableStock } from '@/inventory/stock/stockLevels';
import { INVOICE_LIST_COLUMNS } from '../invoices/invoiceQueries';
import type { InvoiceRow } from '../invoices/invoiceRows';
import type { InvoiceRecord } from '../records';
import type { PurchaseCosts, SoldLine, StockByProduct } from './billMargin';

export interface InvoicedOrder {
  id: string;
  order_number: string;
  status: string;
  payment_status: string;
  original_price: number;
  discount_amount: number;
  waived_amount: number;
  freight_charges: number;
  insurance_charges: number;
  order_other_charges: unknown;
  grand_total: number;
  quote_id: string | null;
}

interface InvoicedQuote {
  id: string;
  quote_number: string;
  grand_total: number;
  status: string;
}

/** A row of `payments` received for an invoice or its order, such as cash on delivery. */
export interface InvoicePayment {
  id: string;
  amount: number;
  payment_date: string;
  payment_method: string | null;
  reference_number: string | null;
  status: string | null;
}

export interface InvoiceDetailResult {
  invoice: InvoiceRow & Pick<InvoiceRecord, 'discount_amount' | 'notes'>;
  order: InvoicedOrder | null;
  quote: InvoicedQuote | null;
  items: SoldLine[];
  payments: InvoicePayment[];
  stockByProduct: StockByProduct;
  poCostByPoItem: PurchaseCosts;
}

const VOID_PAYMENTS = ['cancelled', 'reversed', 'failed'];

const ORDER_COLUMNS = `id, order_number, status, payment_status, original_price, discount_amount, waived_amount,
  freight_charges, insurance_charges, order_other_charges, grand_total, quote_id`;

const LINE_COLUMNS = `id, name, sku, quantity, unit_price, discount_amount, tax_amount, taxable_amount, final_price,
  cost_price, item_type, product_id, custom_product_id, goods_received, received_qty, purchase_order_created,
  purchase_order_item_id, fulfillment_status, delivery_status, quantity_delivered`;

/** For the parts that the page can do without: the caller takes an error in the answer for "none". Only a timeout throws. */
const optional = <Data>(request: PromiseLike<PostgrestSingleResponse<Data>>, part: string) =>
  withTimeout(request, 15_000, `fetchInvoiceDetail ${part}`);

/** For the parts without which the page can't be shown: throws when the read fails. */
const required = <Data>(request: PromiseLike<PostgrestSingleResponse<Data>> & Query, part: string) =>
  dataOf<Data>(request, `fetchInvoiceDetail ${part}`, part);

/** An invoice with everything around it: its order with quote and lines, what was paid, what is in stock, what it cost. */
export async function fetchInvoiceDetail(companyId: string, invoiceId: string): Promise<InvoiceDetailResult> {
  const invoice = await required(
    supabase
      .from('invoices')
      .select(`${INVOICE_LIST_COLUMNS}, discount_amount, notes`)
      .match({ id: invoiceId, company_id: companyId })
      .single<InvoiceDetailResult['invoice']>(),
    'invoice',
  );
  const orderId = invoice.sales_order_id || invoice.parent_sales_order_id;
  const [payments, sale] = await Promise.all([
    fetchPayments(companyId, invoiceId, orderId),
    orderId ? fetchSale(companyId, orderId) : NO_SALE,
  ]);
  return { invoice, payments, ...sale };
}

const NO_SALE = { order: null, quote: null, items: [], stockByProduct: {}, poCostByPoItem: {} };

async function fetchPayments(companyId: string, invoiceId: string, orderId: string | null) {
  const paidFor = orderId
    ? `invoice_id.eq.${invoiceId},sales_order_id.eq.${orderId}`
    : `invoice_id.eq.${invoiceId}`;
  const payments = await required(
    supabase
      .from('payments')
      .select('id, amount, payment_date, payment_method, reference_number, status')
      .match({ company_id: companyId, payment_type: 'received' })
      .or(paidFor)
      .order('payment_date', { ascending: false })
      .order('id')
      .returns<InvoicePayment[]>(),
    'payments',
  );
  return payments.filter(({ status }) => !VOID_PAYMENTS.includes(status ?? ''));
}

async function fetchSale(companyId: string, orderId: string) {
  const [order, items] = await Promise.all([
    required(
      supabase
        .from('sales_orders')
        .select(ORDER_COLUMNS)
        .match({ id: orderId, company_id: companyId })
        .maybeSingle<InvoicedOrder>(),
      'order',
    ),
    required(
      supabase
        .from('sales_order_items')
        .select(LINE_COLUMNS)
        .match({ order_id: orderId, company_id: companyId })
        .order('created_at')
        .order('id')
        .returns<SoldLine[]>(),
      'items',
    ),
  ]);
  const [quote, stockByProduct, poCostByPoItem] = await Promise.all([
    order?.quote_id ? fetchQuote(companyId, order.quote_id) : null,
    fetchStock(companyId, distinct(items.map((item) => item.product_id))),
    fetchPurchaseCosts(companyId, distinct(items.map((item) => item.purchase_order_item_id))),
  ]);
  return { order, quote, items, stockByProduct, poCostByPoItem };
}

const distinct = (ids: (string | null)[]) => [...new Set(ids)].filter((id) => id !== null);

async function fetchQuote(companyId: string, quoteId: string): Promise<InvoicedQuote | null> {
  const request = supabase
    .from('quotes')
    .select('id, quote_number, grand_total, status')
    .match({ id: quoteId, company_id: companyId })
    .maybeSingle<InvoicedQuote>();
  return (await optional(request, 'quote')).data;
}

/** Available units by product. Empty when they can't be read: the invoice is shown without them. */
const fetchStock = (companyId: string, productIds: string[]): Promise<StockByProduct> =>
  withTimeout(
    readAvailableStock(companyId, productIds).catch(() => ({})),
    15_000,
    'fetchInvoiceDetail stock',
  );

async function fetchPurchaseCosts(companyId: string, poItemIds: string[]): Promise<PurchaseCosts> {
  if (!poItemIds.length) return {};
  const request = supabase
    .from('purchase_order_items')
    .select('id, unit_price, actual_unit_price, purchase_order:purchase_orders!inner(company_id)')
    .in('id', poItemIds)
    .eq('purchase_order.company_id', companyId);
  const rows = (await optional(request, 'po costs')).data ?? [];
  return Object.fromEntries(
    rows.map(({ id, unit_price, actual_unit_price }) => [id, { unit_price, actual_unit_price }]),
  );
}
