/*
 * Holds the demo's roles as plain data: where a role exists, which permissions it has and what the
 * scanner shows it. Permission names that several roles share are kept in word lists, which the
 * roles spread into their screens and extend with names of their own. The lists are built once,
 * when the module loads, so an edit to a shared list reaches each role that spreads it.
 */
import type { CompanyName } from './companies';

/** Attendance, leave and pay. */
const OWN_DAY = words('punch myschedule attendancehistory leaveapply leavelist payslip');

/**
 * Spread by admin, salesperson and sales_manager, so a name added here is granted to all three.
 */
const SELLING = words(`
  customerselect salesbucket checkout customproduct qrscanner inventory products quotes quotedetail orders invoices
  customers customercreate mysessions sessions leads followups reviews`);

/**
 * Shared by admin, accountant and purchaser. The warehouse role spells out the few of these names
 * it needs, so a change here does not reach it.
 */
const PAYABLES = words(`
  vendorbills vendorcredits vendorreturns documentinbox documentcapture purchaseorders podetail suppliers`);

/**
 * The driver is not given this list but names deliveries alone, and so goes without
 * deliveryassignment.
 */
const DISPATCH = words('deliveries deliveryassignment');

/**
 * Overlaps with SELLING in inventory, products and qrscanner. A role that spreads both, as admin
 * does, holds those names twice, so code that reads screens has to allow for repeats.
 */
const STOCK_KEEPING = words(`
  inventory products addproduct editproduct qrscanner stockadjustment stocktransfer productmigration`);

/**
 * The optional fields are simply left out where a role has nothing to say: cashier, for one, has
 * neither approves nor scan, so readers must cope with undefined.
 */
export interface RoleFacts {
  /** What the app shows; the bare name where there is none. */
  label?: string;
  /**
   * The demo companies that have this role. Four roles exist in both: admin, salesperson,
   * accountant and driver; the others are found in oasis alone.
   */
  companies: CompanyName[];
  /** What the role's dashboard is called. */
  dashboard: string;
  /**
   * Permission names, as companies grant them: the lists and the tools, and the few other screens for which the app asks. A name
   * more, and no test would see a link that wrongly asks for it.
   */
  screens: string[];
  /** Decides the requests that reach the role: leave, bills. */
  approves?: boolean;
  /** Lists that hold only the employee's own records. */
  ownOnly?: string[];
  /** What the scanner tells or offers beyond a product's name, price, stock and pictures. */
  scan?: Record<string, boolean | number>;
}

/**
 * Spread into the scan of roles that deal with the goods themselves. The accountant sees costs and
 * tax without these, and the receptionist gets can_view_details alone.
 */
const PRODUCT_FACTS = {
  can_see_material: true,
  can_see_finish: true,
  can_see_style: true,
  can_see_size: true,
};

/**
 * Keyed by the role's name. The key type is a plain string, so the compiler does not catch a
 * misspelt role. The discount limit rises with the role: 10 percent for a salesperson, 20 for a
 * sales_manager, 40 for an admin. Cost price and margin do not go together everywhere: a purchaser
 * sees the first but not the second.
 */
export const ROLES: Record<string, RoleFacts> = {
  admin: {
    companies: ['oasis', 'meridian'],
    dashboard: 'Owner overview',
    screens: [
      ...OWN_DAY,
      ...SELLING,
      ...PAYABLES,
      ...DISPATCH,
      ...STOCK_KEEPING,
      ...words(`
        transactions broadcast frontoffice financehub payments expenses cashiersettlement driverroute drivercollections
        createpo receiving manufacturingqueue teamdashboard compliancealerts`),
    ],
    approves: true,
    scan: {
      ...PRODUCT_FACTS,
      can_see_cost_price: true,
      can_see_margin: true,
      can_see_supplier: true,
      can_see_reserved_quantity: true,
      can_see_hsn_tax: true,
      can_view_details: true,
      can_adjust_stock: true,
      can_transfer_stock: true,
      can_edit_product: true,
      can_add_to_bucket: true,
      can_apply_discount: true,
      max_discount_percent: 40,
      can_sell_from_mrp: true,
    },
  },
  salesperson: {
    label: 'Sales Consultant',
    companies: ['oasis', 'meridian'],
    dashboard: 'Showroom sales',
    screens: [...OWN_DAY, ...SELLING],
    ownOnly: words('quotes orders invoices customers sessions leads'),
    scan: {
      ...PRODUCT_FACTS,
      can_view_details: true,
      can_add_to_bucket: true,
      can_apply_discount: true,
      max_discount_percent: 10,
    },
  },
  sales_manager: {
    label: 'Sales Manager',
    companies: ['oasis'],
    dashboard: 'Sales team',
    screens: [
      ...OWN_DAY,
      ...SELLING,
      ...DISPATCH,
      ...words('frontoffice broadcast manufacturingqueue teamdashboard'),
    ],
    approves: true,
    scan: {
      ...PRODUCT_FACTS,
      can_see_cost_price: true,
      can_see_margin: true,
      can_see_supplier: true,
      can_view_details: true,
      can_add_to_bucket: true,
      can_apply_discount: true,
      max_discount_percent: 20,
      can_sell_from_mrp: true,
    },
  },
  receptionist: {
    label: 'Receptionist',
    companies: ['oasis'],
    dashboard: 'Front desk',
    screens: [
      ...OWN_DAY,
      ...words(`
        frontoffice sessions customers customercreate leads followups reviews inventory products qrscanner orders`),
    ],
    scan: { can_view_details: true },
  },
  cashier: {
    label: 'Cashier',
    companies: ['oasis'],
    dashboard: 'Cash desk',
    screens: [...OWN_DAY, ...words('cashiersettlement payments expenses invoices orders customers')],
  },
  accountant: {
    label: 'Accountant',
    companies: ['oasis', 'meridian'],
    dashboard: 'Finance',
    screens: [
      ...OWN_DAY,
      ...PAYABLES,
      ...words(`
        financehub transactions invoices payments expenses cashiersettlement quotes quotedetail orders customers
        inventory products compliancealerts`),
    ],
    approves: true,
    scan: { can_see_cost_price: true, can_see_margin: true, can_see_supplier: true, can_see_hsn_tax: true },
  },
  warehouse: {
    label: 'Warehouse Keeper',
    companies: ['oasis'],
    dashboard: 'Warehouse',
    screens: [
      ...OWN_DAY,
      ...STOCK_KEEPING,
      ...DISPATCH,
      ...words(`
        receiving manufacturingqueue purchaseorders podetail createpo vendorreturns suppliers documentcapture orders`),
    ],
    scan: {
      ...PRODUCT_FACTS,
      can_see_supplier: true,
      can_see_reserved_quantity: true,
      can_view_details: true,
      can_adjust_stock: true,
      can_transfer_stock: true,
      can_edit_product: true,
    },
  },
  purchaser: {
    label: 'Purchaser',
    companies: ['oasis'],
    dashboard: 'Purchasing',
    screens: [
      ...OWN_DAY,
      ...PAYABLES,
      ...words('manufacturingqueue createpo receiving inventory products qrscanner orders'),
    ],
    scan: {
      ...PRODUCT_FACTS,
      can_see_cost_price: true,
      can_see_supplier: true,
      can_see_reserved_quantity: true,
      can_view_details: true,
    },
  },
  dispatcher: {
    label: 'Dispatcher',
    companies: ['oasis'],
    dashboard: 'Dispatch',
    screens: [...OWN_DAY, ...DISPATCH, ...words('driverroute orders')],
  },
  driver: {
    label: 'Driver',
    companies: ['oasis', 'meridian'],
    dashboard: 'Deliveries',
    screens: [...OWN_DAY, ...words('driverroute deliveries drivercollections')],
  },
  hr_supervisor: {
    label: 'HR Supervisor',
    companies: ['oasis'],
    dashboard: 'People',
    screens: [...OWN_DAY, ...words('teamdashboard compliancealerts')],
    approves: true,
  },
};

/**
 * A function declaration, because the constants above call it while the module loads; as a const
 * arrow down here it would not be initialised yet.
 */
function words(text: string): string[] {
  // Without the trim, a list that starts on a new line would begin with an empty name. Line breaks
  // and indents then count as one separator, like a single space.
  return text.trim().split(/\s+/);
}
