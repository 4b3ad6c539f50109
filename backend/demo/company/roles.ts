import type { CompanyName } from './companies';

/** The screens of a working day: attendance, leave and pay, own tasks and messages. */
const OWN_DAY = words(`
  profile settings deleteaccount mobileworkspace inbox notificationdetail quickactions mywork operationdetail tasks
  insightindex insightstory threadstory punch myschedule attendancehistory leaveapply leavelist payslip`);

const SELLING = words(`
  customerselect salesbucket checkout customproduct submitapproval qrscanner inventory productdetail
  quotes quotedetail quoteform orders orderdetail invoices invoicedetail customers customerdetail customercreate
  mysessions sessions sessiondetail leads leaddetail leadform logactivity schedulevisit followups reviews`);

const APPROVING = words('approvals approvaldetail');

const PAYABLES = words(`
  vendorbills vendorcredits vendorreturns selectgrn documentinbox documentcapture documentreview
  purchaseorders podetail suppliers supplierdetail`);

const DISPATCH = words('deliveries deliverydetails deliverycompletion deliveryassignment assigndriver');

const STOCK_KEEPING = words(`
  inventory productdetail addproduct editproduct qrscanner stockadjustment stocktransfer
  stockreconciliation productmigration suppliermapping`);

export interface RoleFacts {
  /** What the app shows; the bare name where there is none. */
  label?: string;
  companies: CompanyName[];
  /** What the role's dashboard is called. */
  dashboard: string;
  /** Permission names: the routes in lower case, "inventory" for the inventory hub. */
  screens: string[];
  /** Lists that hold only the employee's own records. */
  ownOnly?: string[];
  /** What the scanner tells or offers beyond a product's name, price, stock and pictures. */
  scan?: Record<string, boolean | number>;
}

const PRODUCT_FACTS = {
  can_see_material: true,
  can_see_finish: true,
  can_see_style: true,
  can_see_size: true,
};

export const ROLES: Record<string, RoleFacts> = {
  admin: {
    companies: ['oasis', 'meridian'],
    dashboard: 'Owner overview',
    screens: [
      ...OWN_DAY,
      ...SELLING,
      ...APPROVING,
      ...PAYABLES,
      ...DISPATCH,
      ...STOCK_KEEPING,
      ...words(`
        transactions broadcast crmsummarystory frontoffice financehub payments recordpayment expenses cashiersettlement
        driverroute drivercollections createpo receiving receivegoods qualityinspection
        manufacturingqueue teamdashboard compliancealerts`),
    ],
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
      ...APPROVING,
      ...DISPATCH,
      ...words('frontoffice broadcast crmsummarystory manufacturingqueue teamdashboard'),
    ],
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
        frontoffice sessions sessiondetail customers customerdetail customercreate leads leaddetail leadform
        logactivity schedulevisit followups reviews inventory productdetail qrscanner orders orderdetail`),
    ],
    scan: { can_view_details: true },
  },
  cashier: {
    label: 'Cashier',
    companies: ['oasis'],
    dashboard: 'Cash desk',
    screens: [
      ...OWN_DAY,
      ...words(`
        cashiersettlement payments recordpayment expenses invoices invoicedetail orders orderdetail
        customers customerdetail`),
    ],
  },
  accountant: {
    label: 'Accountant',
    companies: ['oasis', 'meridian'],
    dashboard: 'Finance',
    screens: [
      ...OWN_DAY,
      ...APPROVING,
      ...PAYABLES,
      ...words(`
        financehub transactions invoices invoicedetail payments recordpayment expenses cashiersettlement
        quotes quotedetail orders orderdetail customers customerdetail inventory productdetail compliancealerts`),
    ],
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
        receiving receivegoods qualityinspection manufacturingqueue purchaseorders podetail createpo vendorreturns
        suppliers supplierdetail documentcapture orders orderdetail`),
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
      ...words(`
        manufacturingqueue createpo receiving receivegoods qualityinspection inventory productdetail qrscanner
        orders orderdetail`),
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
    screens: [...OWN_DAY, ...DISPATCH, ...words('driverroute orders orderdetail')],
  },
  driver: {
    label: 'Driver',
    companies: ['oasis', 'meridian'],
    dashboard: 'Deliveries',
    screens: [
      ...OWN_DAY,
      ...words('driverroute deliveries deliverydetails deliverycompletion drivercollections'),
    ],
  },
  hr_supervisor: {
    label: 'HR Supervisor',
    companies: ['oasis'],
    dashboard: 'People',
    screens: [...OWN_DAY, ...APPROVING, ...words('teamdashboard compliancealerts')],
  },
};

function words(text: string): string[] {
  return text.trim().split(/\s+/);
}
