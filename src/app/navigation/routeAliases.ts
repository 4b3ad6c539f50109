import { lookUp } from '../backend/looseValues';

/** Route names as the assistant and the feed say them, and the app's own routes for them. */
const ROUTE_ALIAS_MAP: Readonly<Record<string, string>> = {
  CashCollection: 'DriverCollections',
  SalesOverview: 'SalesBucket',
  POSSessions: 'Invoices',
  SalesOrders: 'Orders',
  CRMLeads: 'Leads',
  Receivables: 'Invoices',
  Attendance: 'AttendanceHistory',
  Documents: 'DocumentInbox',
};

export const normalizeRoute = (name: string): string => lookUp(ROUTE_ALIAS_MAP, name) ?? name;
