import { permissionName } from '@/app/access/permissions';
import type { PlainRoute, RouteName } from '@/app/navigation/routes';
import type { IconName } from '@/ui/iconName';

/** A screen that a role is granted by name. */
interface ScreenCatalogEntry {
  /** The name of its permission. */
  id: string;
  route: RouteName;
  label: string;
  icon: IconName;
  group: string;
  /** The colours of its group. */
  bg: string;
  fg: string;
  launchable: boolean;
  description?: string;
}

type Screen = Omit<ScreenCatalogEntry, 'id' | 'group' | 'bg' | 'fg'>;

const tool = (route: PlainRoute, label: string, icon: IconName, description?: string): Screen => ({
  route,
  label,
  icon,
  description,
  launchable: true,
});

/** A screen that is opened from other screens only. */
const inner = (route: RouteName, label: string, icon: IconName): Screen => ({
  route,
  label,
  icon,
  launchable: false,
});

const GROUPS: { group: string; bg: string; fg: string; screens: Screen[] }[] = [
  {
    group: 'Sales',
    bg: '#ECFDF5',
    fg: '#0F766E',
    screens: [
      tool(
        'CustomerSelect',
        'New Sale',
        'storefront-outline',
        'Start a new sale for a walk-in or existing customer',
      ),
      tool('SalesBucket', 'Cart', 'cart-outline', 'Items added to the current sale'),
      inner('Checkout', 'Checkout', 'bag-check-outline'),
      tool('CustomProduct', 'Custom Product', 'construct-outline', 'Add a one-off item not in the catalog'),
      tool('Quotes', 'Quotes', 'document-text-outline', 'Draft and sent price quotes'),
      inner('QuoteDetail', 'Quote Detail', 'document-outline'),
      tool('Orders', 'Orders', 'receipt-outline', 'Confirmed sales orders and fulfillment'),
      inner('OrderDetail', 'Order Detail', 'receipt-outline'),
      tool('CashierSettlement', 'Cashier Settlement', 'cash-outline', 'End-of-shift cash reconciliation'),
    ],
  },
  {
    group: 'Customers & CRM',
    bg: '#FEFCE8',
    fg: '#A16207',
    screens: [
      tool('Customers', 'Customers', 'people-outline', 'Customer accounts and contact details'),
      tool('CustomerCreate', 'Add Customer', 'person-add-outline', 'Register a new customer'),
      tool('FrontOffice', 'Front Office', 'people-outline', 'Walk-in queue and salesman assignment'),
      tool('Leads', 'Leads', 'trending-up-outline', 'Prospects and follow-ups'),
      tool('Sessions', 'Sessions', 'timer-outline', 'All salesfloor visits'),
      tool('MySessions', 'My Sessions', 'time-outline', 'Your salesfloor visits'),
      inner('LeadForm', 'Add Lead', 'person-add-outline'),
      inner('LeadDetail', 'Lead Detail', 'reader-outline'),
      inner('LogActivity', 'Log Activity', 'calendar-outline'),
      inner('ScheduleVisit', 'Schedule Visit', 'location-outline'),
      tool('Followups', 'Follow-ups', 'checkmark-circle-outline', 'Scheduled customer follow-ups'),
      tool('Reviews', 'Reviews', 'star-outline', 'Customer ratings and feedback'),
      tool('Broadcast', 'Broadcast', 'send-outline', 'Mass outbound messages to customers'),
    ],
  },
  {
    group: 'Purchasing',
    bg: '#FFF1F2',
    fg: '#BE123C',
    screens: [
      tool('PurchaseOrders', 'Purchase Orders', 'bag-handle-outline', 'Purchase orders to suppliers'),
      tool('CreatePO', 'Create PO', 'add-circle-outline', 'Raise a new purchase order'),
      inner('PODetail', 'PO Detail', 'reader-outline'),
      tool('Receiving', 'Receiving', 'download-outline', 'Incoming goods awaiting receipt'),
      inner('SelectGRN', 'Select GRN', 'checkbox-outline'),
      tool('VendorBills', 'Vendor Bills', 'newspaper-outline', 'Supplier bills and payment status'),
      tool('VendorCredits', 'Vendor Credits', 'return-down-back-outline', 'Credit notes from suppliers'),
      tool('VendorReturns', 'Vendor Returns', 'arrow-undo-outline', 'Goods returned to suppliers'),
      tool('Suppliers', 'Suppliers', 'business-outline', 'Supplier accounts and terms'),
      inner('SupplierDetail', 'Supplier Detail', 'business-outline'),
    ],
  },
  {
    group: 'Inventory',
    bg: '#F0F9FF',
    fg: '#0369A1',
    screens: [
      tool('InventoryHub', 'Inventory', 'cube-outline', 'Stock levels across warehouses'),
      tool('AddProduct', 'Add Product', 'add-outline', 'Add a new product to the catalog'),
      inner('EditProduct', 'Edit Product', 'create-outline'),
      inner('ProductDetail', 'Product Detail', 'pricetag-outline'),
      tool('StockAdjustment', 'Stock Adjustment', 'options-outline', 'Correct stock counts'),
      tool('StockTransfer', 'Stock Transfer', 'swap-horizontal-outline', 'Move stock between warehouses'),
      tool('ProductMigration', 'Product Migration', 'git-compare-outline', 'Bulk product data changes'),
    ],
  },
  {
    group: 'Delivery',
    bg: '#EFF6FF',
    fg: '#1D4ED8',
    screens: [
      tool('DeliveryAssignment', 'Assign Drivers', 'people-outline', 'Assign drivers to deliveries'),
      tool('Deliveries', 'Deliveries', 'navigate-outline', 'Deliveries in progress and scheduled'),
      tool('DriverRoute', 'My Route', 'map-outline', 'Your assigned delivery route'),
      tool('DriverCollections', 'Collections', 'cash-outline', 'Cash and payments collected on route'),
      inner('DeliveryCompletion', 'Delivery Completion', 'checkmark-done-outline'),
    ],
  },
  {
    group: 'Finance',
    bg: '#F0FDFA',
    fg: '#0D9488',
    screens: [
      tool(
        'FinanceHub',
        'Finance',
        'stats-chart-outline',
        'Finance overview — receivables, payables, cash position',
      ),
      tool('Invoices', 'Invoices', 'newspaper-outline', 'Billing and payment status'),
      tool('Payments', 'Payments', 'wallet-outline', 'Payments received and made'),
      inner('RecordPayment', 'Record Payment', 'card-outline'),
      tool('Transactions', 'Transactions', 'swap-vertical-outline', 'Ledger transaction history'),
      tool('Expenses', 'Expenses', 'card-outline', 'Recorded business expenses'),
    ],
  },
  {
    group: 'Documents',
    bg: '#F8FAFC',
    fg: '#334155',
    screens: [
      tool('DocumentInbox', 'Document Inbox', 'file-tray-outline', 'Documents awaiting processing'),
      tool('DocumentCapture', 'Capture Document', 'camera-outline', 'Scan a new document'),
      inner('DocumentReview', 'Document Review', 'checkmark-circle-outline'),
    ],
  },
  {
    group: 'Manufacturing',
    bg: '#FEF2F2',
    fg: '#B91C1C',
    screens: [tool('ManufacturingQueue', 'Manufacturing', 'hammer-outline', 'Work orders in production')],
  },
  {
    group: 'Work',
    bg: '#EEF2FF',
    fg: '#4338CA',
    screens: [
      inner('Tasks', 'Tasks', 'checkbox-outline'),
      inner('Approvals', 'Approvals', 'shield-checkmark-outline'),
      inner('ApprovalDetail', 'Approval Detail', 'shield-outline'),
      inner('QuickActions', 'Quick Actions', 'flash-outline'),
      tool('TeamDashboard', 'Team Dashboard', 'people-circle-outline', "Your team's workload at a glance"),
      tool(
        'ComplianceAlerts',
        'Compliance Alerts',
        'alert-circle-outline',
        'Compliance issues needing attention',
      ),
    ],
  },
  {
    group: 'My Day',
    bg: '#F1F5F9',
    fg: '#475569',
    screens: [
      tool('QRScanner', 'Scan', 'qr-code-outline'),
      tool('Punch', 'Punch', 'finger-print-outline'),
      tool('Payslip', 'Payslip', 'cash-outline'),
      tool('LeaveApply', 'Apply Leave', 'calendar-outline'),
      tool('LeaveList', 'My Leaves', 'calendar-number-outline'),
      tool('MySchedule', 'My Schedule', 'today-outline'),
      tool('AttendanceHistory', 'Attendance', 'stats-chart-outline'),
    ],
  },
];

export const SCREEN_CATALOG: readonly ScreenCatalogEntry[] = GROUPS.flatMap(({ screens, ...group }) =>
  screens.map((screen) => ({ id: permissionName(screen.route), ...screen, ...group })),
);

/** The screens of "My Day" are opened from the profile. */
export const MY_TOOLS_GROUPS = GROUPS.map(({ group }) => group).filter((group) => group !== 'My Day');

/** No screen uses it yet. */
export const catalogScreen = (id: string) => SCREEN_CATALOG.find((entry) => entry.id === id);

export const myToolsCandidates = () =>
  SCREEN_CATALOG.filter(({ launchable, group }) => launchable && MY_TOOLS_GROUPS.includes(group));
