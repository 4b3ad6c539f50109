import type { RouteName } from '@/app/navigation/routes';

interface ClaimSource {
  /** The screen that shows one record, and the param that carries its id. */
  route: RouteName;
  param: string;
  /** The permission of that screen, and that of the record's list. Either lets the user open it. */
  grant: string;
  domain: string;
}

const source = (route: RouteName, param: string, domain: string): ClaimSource => ({
  route,
  param,
  grant: route.toLowerCase(),
  domain,
});

export const CLAIM_SOURCES: ReadonlyMap<string, ClaimSource> = new Map([
  ['purchase_orders', source('PODetail', 'poId', 'purchaseorders')],
  ['invoices', source('InvoiceDetail', 'invoiceId', 'invoices')],
  ['quotes', source('QuoteDetail', 'quoteId', 'quotes')],
  ['sales_orders', source('OrderDetail', 'orderId', 'orders')],
  ['crm_leads', source('LeadDetail', 'leadId', 'leads')],
  ['customers', source('CustomerDetail', 'customerId', 'customers')],
  ['products', source('ProductDetail', 'productId', 'products')],
  ['sales_sessions', source('SessionDetail', 'sessionId', 'sessions')],
]);

export const claimSourceTarget = (table?: string | null): ClaimSource | null =>
  CLAIM_SOURCES.get(table?.trim().toLowerCase() ?? '') ?? null;
