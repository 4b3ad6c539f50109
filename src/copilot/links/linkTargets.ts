import { normalizeRoute } from '@/app/navigation/routeAliases';
import type { RouteName } from '@/app/navigation/routes';
import { CLAIM_SOURCES } from './claimSources';

type Params = Record<string, unknown>;

const PATHS: ReadonlyMap<string, RouteName> = new Map([
  ['/crm/leads', 'Leads'],
  ['/crm/customers', 'Customers'],
  ['/finance/payments', 'Payments'],
  ['/finance/invoices', 'Invoices'],
  ['/finance/expenses', 'Expenses'],
  ['/purchasing/orders', 'PurchaseOrders'],
  ['/purchasing/receipts', 'ReceiveGoods'],
  ['/sales/quotes', 'Quotes'],
  ['/sales/orders', 'Orders'],
  ['/wos/attendance', 'AttendanceHistory'],
] as const);

/** The param without which a screen has nothing to show. */
const NEEDED: ReadonlyMap<RouteName, string> = new Map<RouteName, string>([
  ...[...CLAIM_SOURCES.values()].map(({ route, param }) => [route, param] as const),
  ['ApprovalDetail', 'instanceId'],
  ['AssignDriver', 'dnIds'],
  ['Checkout', 'bucketItems'],
  ['CrmSummaryStory', 'startKey'],
  ['DeliveryCompletion', 'delivery'],
  ['DeliveryDetails', 'delivery'],
  ['DocumentReview', 'documentId'],
  ['EditProduct', 'productId'],
  ['NotificationDetail', 'item'],
  ['OperationDetail', 'item'],
  ['SubmitApproval', 'sessionId'],
  ['SupplierDetail', 'supplierId'],
  ['ThreadStory', 'subjectId'],
]);

const tidy = (link: unknown) => (typeof link === 'string' ? link.trim() : '');
const pathOf = (link: unknown) => tidy(link).replace(/\/+$/, '');
const orderIn = (link: unknown) => /^\/purchasing\/orders\/([0-9a-fA-F-]{36})$/.exec(pathOf(link))?.[1];

/** The route that a link names: a route's own name as it stands, or what its path leads to. */
export function resolveInsightRoute(link?: string | null, params?: Params): string | null {
  if (!tidy(link).startsWith('/')) return tidy(link) || null;
  const route = PATHS.get(pathOf(link).toLowerCase()) ?? (orderIn(link) ? 'PODetail' : null);
  // Without an order or a receipt the wizard has nothing to receive, so its list is opened.
  return route === 'ReceiveGoods' && !params?.poId && !params?.grnId ? 'Receiving' : route;
}

export interface InsightTarget {
  route: RouteName;
  params?: Params;
}

/**
 * Where a link leads, ready to be opened. Null where the app has no such screen, or where the screen
 * would lack its record. Takes the route names as an argument, since screens are part of the route table and can't import it.
 */
export function targetAmong(
  routes: readonly string[],
  link?: string | null,
  given?: Params,
): InsightTarget | null {
  const name = normalizeRoute(resolveInsightRoute(link, given) ?? '');
  if (!routes.includes(name)) return null;
  const route = name as RouteName;
  const poId = orderIn(link);
  const params = poId ? { poId, ...given } : given;
  const needed = NEEDED.get(route);
  return needed && !params?.[needed] ? null : { route, params };
}
