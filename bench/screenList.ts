import type { RouteName } from '@/app/navigation/routes';

export interface Screen {
  name: string;
  /** One of the two: the route that a tile opens, or the tab. */
  route?: RouteName;
  tab?: string;
  /** The owner, who may see everything, unless somebody else has more rows there. */
  employee: string;
  /** It holds every row, and searches and counts on the phone, so it cannot be as quick in a large company. */
  readsAll?: boolean;
}

type Traits = Partial<Pick<Screen, 'employee' | 'readsAll'>>;
const route = (name: RouteName, traits?: Traits): Screen => ({
  name,
  route: name,
  employee: 'layla',
  ...traits,
});
const tab = (name: string, tab: string, traits?: Traits): Screen => ({
  name,
  tab,
  employee: 'layla',
  ...traits,
});

/** Every list and hub. */
export const SCREENS: Screen[] = [
  tab('HomeTab', 'home'),
  tab('OperationsTab', 'operations'),
  tab('CrmTab', 'crm'),
  route('MobileWorkspace'),
  route('InsightIndex'),
  route('Inbox'),
  route('Approvals'),
  route('QuickActions'),
  route('MyWork'),
  route('Tasks', { readsAll: true }),

  route('SalesBucket', { employee: 'sara' }),
  route('CustomerSelect', { employee: 'sara' }),
  route('MySessions', { employee: 'sara' }),
  route('FrontOffice'),
  route('Sessions'),
  route('Quotes'),
  route('Orders'),
  route('Customers'),
  route('Leads'),
  route('Followups'),
  route('Reviews'),

  route('FinanceHub'),
  route('Invoices'),
  route('Transactions'),
  route('Payments'),
  route('Expenses'),
  route('VendorBills', { readsAll: true }),
  route('DocumentInbox'),
  route('SelectGRN'),

  route('InventoryHub', { readsAll: true }),
  route('Suppliers', { readsAll: true }),
  route('Receiving'),
  route('PurchaseOrders', { readsAll: true }),
  route('ManufacturingQueue'),

  route('Deliveries'),
  route('DeliveryAssignment'),
  route('CashierSettlement'),
  route('DriverRoute', { employee: 'bilal' }),
  route('DriverCollections', { employee: 'bilal' }),

  route('TeamDashboard', { readsAll: true }),
  route('ComplianceAlerts', { readsAll: true }),
  route('AttendanceHistory', { employee: 'sara' }),
  route('MySchedule', { employee: 'sara' }),
  route('LeaveList', { employee: 'sara' }),
  route('Payslip', { employee: 'sara' }),
];
