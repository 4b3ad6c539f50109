/*
 * Holds the table of shortcuts, the headings they are grouped under, and two pure functions: one
 * picks the actions for a role, the other puts an id at the front of the recent list. Callers
 * reach the table through availableActions. Filtering keeps the table's order, so the order of the
 * entries is also the order of the cards on screen.
 */
import type { RouteName } from '@/app/navigation/routes';
import type { FeatherName } from '@/ui/iconName';

/**
 * Ties an action to its heading. A new category also needs an entry in QUICK_ACTION_CATEGORIES, or
 * its actions get no section; the compiler does not check this, because the headings are an array.
 */
type Category = 'sales' | 'operations' | 'finance' | 'inventory' | 'hr';

/**
 * Extract keeps the names that RouteName also has. One that is missing there drops out without an
 * error here, and the action using it then fails to compile. The screen navigates with the name
 * alone, so a route in this list has to work without params.
 */
type QuickRoute = Extract<
  RouteName,
  | 'FrontOffice'
  | 'Leads'
  | 'Deliveries'
  | 'Receiving'
  | 'InventoryHub'
  | 'Payments'
  | 'Expenses'
  | 'StockTransfer'
  | 'AddProduct'
  | 'Tasks'
>;

export interface QuickAction {
  /**
   * Pins, recent ids and React keys all go by this, so it must be unique within the table.
   */
  id: string;
  title: string;
  subtitle: string;
  icon: FeatherName;
  color: string;
  /**
   * The background behind the icon; color is the icon itself.
   */
  tile: string;
  /**
   * Not unique: "new-order" and "quick-quote" both lead to FrontOffice, so an action cannot be
   * told by its route.
   */
  route: QuickRoute;
  /**
   * When false, the card is disabled while the screen is switched to offline.
   */
  offlineSupported: boolean;
  /** "*" means everybody. */
  requiredRoles: readonly string[];
  /**
   * Places the action in exactly one category section.
   */
  category: Category;
}

/**
 * Roles are compared letter for letter, so they have to be written as the user's role is, in lower
 * case with underscores.
 */
const selling = ['admin', 'sales_manager', 'salesman'];
const stock = ['admin', 'warehouse_manager', 'store_keeper'];
/**
 * Each pair is spread into an action and fills both color and tile, so the icon and its background
 * stay matched.
 */
const green = { color: '#15803D', tile: '#DCFCE7' };
const blue = { color: '#2563EB', tile: '#DBEAFE' };
const amber = { color: '#B45309', tile: '#FEF3C7' };
const violet = { color: '#7C3AED', tile: '#EDE9FE' };
const teal = { color: '#0F766E', tile: '#CCFBF1' };

/**
 * An entry reaches a role in one of three ways: the role is "admin", the list has "*", or the list
 * names the role. A salesman thus gets the three sales entries, "collect-payment" through its own
 * list, and the two for everybody, six in all. The test for administrators expects 13 entries, so
 * adding or removing one means changing it too.
 */
const QUICK_ACTIONS: readonly QuickAction[] = [
  {
    id: 'new-order',
    title: 'New Order',
    subtitle: 'Create sales order',
    icon: 'shopping-cart',
    ...green,
    route: 'FrontOffice',
    offlineSupported: true,
    requiredRoles: selling,
    category: 'sales',
  },
  {
    id: 'new-lead',
    title: 'New Lead',
    subtitle: 'Add potential customer',
    icon: 'user-plus',
    ...violet,
    route: 'Leads',
    offlineSupported: true,
    requiredRoles: selling,
    category: 'sales',
  },
  {
    id: 'quick-quote',
    title: 'Quick Quote',
    subtitle: 'Generate quotation',
    icon: 'file-text',
    ...blue,
    route: 'FrontOffice',
    offlineSupported: false,
    requiredRoles: selling,
    category: 'sales',
  },
  {
    id: 'start-delivery',
    title: 'Start Delivery',
    subtitle: 'Begin delivery route',
    icon: 'truck',
    ...amber,
    route: 'Deliveries',
    offlineSupported: true,
    requiredRoles: ['admin', 'operations_manager', 'driver'],
    category: 'operations',
  },
  {
    id: 'scan-grn',
    title: 'Scan GRN',
    subtitle: 'Receive goods',
    icon: 'maximize',
    ...teal,
    route: 'Receiving',
    offlineSupported: true,
    requiredRoles: stock,
    category: 'operations',
  },
  {
    id: 'stock-check',
    title: 'Stock Check',
    subtitle: 'Verify inventory',
    icon: 'clipboard',
    ...blue,
    route: 'InventoryHub',
    offlineSupported: true,
    requiredRoles: stock,
    category: 'operations',
  },
  {
    id: 'collect-payment',
    title: 'Collect Payment',
    subtitle: 'Record payment',
    icon: 'dollar-sign',
    ...green,
    route: 'Payments',
    offlineSupported: false,
    requiredRoles: ['admin', 'accountant', 'cashier', 'salesman'],
    category: 'finance',
  },
  {
    id: 'new-expense',
    title: 'New Expense',
    subtitle: 'Log expense',
    icon: 'credit-card',
    ...amber,
    route: 'Expenses',
    offlineSupported: true,
    requiredRoles: ['admin', 'accountant', 'manager'],
    category: 'finance',
  },
  {
    id: 'petty-cash',
    title: 'Petty Cash',
    subtitle: 'Manage petty cash',
    icon: 'pocket',
    ...violet,
    route: 'Expenses',
    offlineSupported: false,
    requiredRoles: ['admin', 'accountant', 'cashier'],
    category: 'finance',
  },
  {
    id: 'stock-transfer',
    title: 'Stock Transfer',
    subtitle: 'Move between locations',
    icon: 'repeat',
    ...teal,
    route: 'StockTransfer',
    offlineSupported: true,
    requiredRoles: stock,
    category: 'inventory',
  },
  {
    id: 'new-product',
    title: 'New Product',
    subtitle: 'Add product to catalog',
    icon: 'package',
    ...blue,
    route: 'AddProduct',
    offlineSupported: false,
    requiredRoles: ['admin', 'product_manager'],
    category: 'inventory',
  },
  {
    id: 'check-in',
    title: 'Check In',
    subtitle: 'Record attendance',
    icon: 'log-in',
    ...green,
    route: 'Tasks',
    offlineSupported: true,
    requiredRoles: ['*'],
    category: 'hr',
  },
  {
    id: 'leave-request',
    title: 'Leave Request',
    subtitle: 'Apply for leave',
    icon: 'calendar',
    ...amber,
    route: 'Tasks',
    offlineSupported: false,
    requiredRoles: ['*'],
    category: 'hr',
  },
];

/**
 * The sections appear in this order, after the pinned and recent ones. Each key may stand here
 * once, or its actions would be listed twice.
 */
export const QUICK_ACTION_CATEGORIES: readonly { key: Category; title: string; icon: FeatherName }[] = [
  { key: 'sales', title: 'Sales', icon: 'shopping-bag' },
  { key: 'operations', title: 'Operations', icon: 'settings' },
  { key: 'finance', title: 'Finance', icon: 'dollar-sign' },
  { key: 'inventory', title: 'Inventory', icon: 'package' },
  { key: 'hr', title: 'HR & Attendance', icon: 'users' },
];

/** The actions that are meant for a role. */
export const availableActions = (role: string) =>
  QUICK_ACTIONS.filter(
    ({ requiredRoles }) => role === 'admin' || requiredRoles.includes('*') || requiredRoles.includes(role),
  );

/** The latest action first, five at the most. */
export const withRecent = (recent: readonly string[], id: string) =>
  [id, ...recent.filter((other) => other !== id)].slice(0, 5);
