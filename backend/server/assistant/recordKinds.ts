/** A kind of record whose life the feed can tell. Its SQL names the record `r`, and may read `asked`. */
export interface RecordKind {
  /** Its subject type and its document kind. */
  type: string;
  journey: string;
  one: string;
  many: string;
  /** The permission that shows it, and the columns that make it somebody's own, the owner's first. */
  screen: string;
  owners: [string, ...string[]];
  table: string;
  /** Which of the table's rows are of this kind. */
  only?: string;
  number: string;
  day: string;
  /** The moment that its day is worked out from, where no column holds the day. */
  moment?: string;
  due?: string;
  amount?: string;
  /** What the sum of its amounts is called. */
  sum?: string;
  balance?: string;
  /** Which of its records the figures count; all where it is missing. */
  counts?: string;
  open: string;
  /** What was written about it, where no column "notes" holds it. */
  notes?: string;
  party?: 'customer' | 'supplier';
  /** The name of a party of which there is no record. */
  partyName?: string;
  /** Whether it belongs to the order `anchor_id`. */
  ofOrder?: string;
  stages: [label: string, done: string, day?: string | null, partly?: string][];
  /** Selects its lines. */
  lines?: string;
}

export const ORDER: RecordKind = {
  type: 'sales_order',
  journey: 'Orders',
  one: 'order',
  many: 'orders',
  screen: 'orders',
  owners: ['sales_representative_id', 'created_by'],
  table: 'sales_orders',
  number: 'r.order_number',
  day: 'r.order_date',
  due: 'r.expected_delivery_date',
  amount: 'r.grand_total',
  sum: 'Sold',
  balance: 'internal.order_due(r.id)',
  counts: 'internal.order_counts(r.status)',
  open: `r.status not in ('delivered', 'completed', 'cancelled')`,
  party: 'customer',
  ofOrder: 'r.id = anchor_id',
  stages: [
    ['Ordered', `r.status <> 'draft'`, 'r.order_date'],
    [
      'Ready',
      `r.status in ('ready', 'partial_delivery', 'delivered', 'completed')`,
      null,
      `r.status = 'processing'`,
    ],
    ['Delivered', `r.status in ('delivered', 'completed')`, null, `r.status = 'partial_delivery'`],
    ['Paid', `r.payment_status = 'paid'`, null, `r.payment_status like 'partial%'`],
  ],
  lines: `select sku, name as description, quantity, final_price as line_total
          from sales_order_items where order_id = r.id order by created_at, id`,
};

export const QUOTE: RecordKind = {
  type: 'quote',
  journey: 'Quotes',
  one: 'quote',
  many: 'quotes',
  screen: 'quotes',
  owners: ['created_by'],
  table: 'quotes',
  number: 'r.quote_number',
  day: 'r.quote_date',
  due: 'r.valid_until',
  amount: 'r.grand_total',
  open: 'internal.quote_is_open(r.status)',
  party: 'customer',
  partyName: 'r.customer_name',
  ofOrder: 'r.id = (select quote_id from sales_orders where id = anchor_id)',
  stages: [
    ['Written', 'true', 'r.quote_date'],
    ['Sent', `r.status in ('sent', 'viewed', 'accepted', 'converted')`],
    ['Accepted', `r.status in ('accepted', 'converted')`],
    ['Ordered', `r.status = 'converted'`],
  ],
  lines: `select line ->> 'sku' as sku, line ->> 'name' as description, line -> 'quantity' as quantity, line -> 'total' as line_total
          from jsonb_path_query(r.items, '$[*]') line`,
};

export const INVOICE: RecordKind = {
  type: 'invoice',
  journey: 'Invoices',
  one: 'invoice',
  many: 'invoices',
  screen: 'invoices',
  owners: ['created_by'],
  table: 'invoices',
  number: 'r.invoice_number',
  day: 'r.invoice_date',
  due: 'r.due_date',
  amount: 'r.total',
  sum: 'Invoiced',
  balance: 'r.balance_due',
  counts: 'internal.invoice_sells(r.status, r.invoice_type)',
  open: `r.status in ('unpaid', 'partial', 'overdue') and r.balance_due > 0`,
  party: 'customer',
  partyName: 'r.customer_name',
  ofOrder: '(r.sales_order_id = anchor_id or r.parent_sales_order_id = anchor_id)',
  stages: [
    ['Issued', `r.status <> 'draft'`, 'r.invoice_date'],
    ['Paid', `r.status = 'paid'`, null, 'r.paid_amount > 0'],
  ],
};

export const RECEIPT: RecordKind = {
  type: 'receipt',
  journey: 'Receipts',
  one: 'receipt',
  many: 'receipts',
  screen: 'payments',
  owners: ['created_by'],
  table: 'transactions',
  only: `r.transaction_type = 'receipt'`,
  number: 'r.transaction_number',
  day: 'r.transaction_date',
  amount: 'r.amount',
  sum: 'Received',
  counts: `r.status = 'completed'`,
  open: `r.status = 'pending'`,
  party: 'customer',
  ofOrder: 'r.sales_order_id = anchor_id',
  stages: [
    ['Recorded', 'true', 'r.transaction_date'],
    // As the ledger has it: nothing sets `is_posted` when it books a receipt.
    ['Posted', `r.is_posted or (r.status = 'completed' and r.coa_id is not null)`, 'r.posted_at'],
  ],
};

export const DELIVERY: RecordKind = {
  type: 'delivery_note',
  journey: 'Deliveries',
  one: 'delivery',
  many: 'deliveries',
  screen: 'deliveries',
  owners: ['driver_id'],
  table: 'delivery_notes',
  number: 'r.dn_number',
  day: 'r.delivery_date',
  due: 'r.delivery_date',
  counts: `r.status not in ('draft', 'cancelled')`,
  open: `r.status in ('pending', 'ready', 'assigned', 'in_transit')`,
  party: 'customer',
  ofOrder: 'r.sales_order_id = anchor_id',
  stages: [
    ['Ready', `r.status not in ('draft', 'pending')`, 'r.created_at'],
    ['Assigned', 'r.driver_id is not null'],
    ['On the road', `r.status in ('in_transit', 'delivered', 'partial', 'failed')`, 'r.started_at'],
    ['Delivered', `r.status = 'delivered'`, 'r.delivered_at', `r.status = 'partial'`],
  ],
  lines: `select description, ordered_quantity as quantity, unit, nullif(delivered_quantity, 0) as received_quantity
          from delivery_note_items where delivery_note_id = r.id order by id`,
};

export const PURCHASE: RecordKind = {
  type: 'purchase_order',
  journey: 'Purchase orders',
  one: 'purchase order',
  many: 'purchase orders',
  screen: 'purchaseorders',
  owners: ['created_by'],
  table: 'purchase_orders',
  number: 'r.po_number',
  day: 'r.order_date',
  due: 'r.expected_date',
  amount: 'r.total_amount',
  counts: `r.status <> 'cancelled'`,
  open: `r.status in ('sent', 'confirmed', 'partial', 'approved', 'pending', 'ordered')`,
  party: 'supplier',
  ofOrder: 'r.id in (select purchase_order_id from sales_order_items where order_id = anchor_id)',
  stages: [
    ['Raised', 'true', 'r.order_date'],
    ['Ordered', `r.status in ('sent', 'confirmed', 'ordered', 'partial', 'received', 'closed')`],
    ['Received', `r.status in ('received', 'closed')`, 'r.received_date', `r.status = 'partial'`],
    ['Paid', `r.payment_status = 'paid'`, null, 'r.amount_paid > 0'],
  ],
  lines: `select sku, description, quantity, unit, received_quantity, line_total
          from purchase_order_items where purchase_order_id = r.id order by created_at, id`,
};

export const LEAD: RecordKind = {
  type: 'lead',
  journey: 'Leads',
  one: 'lead',
  many: 'leads',
  screen: 'leads',
  owners: ['assigned_to', 'created_by'],
  table: 'crm_leads',
  only: 'not r.is_deleted',
  number: 'r.name',
  day: '(r.created_at at time zone (select internal.company_zone(company_id) from asked))::date',
  moment: 'r.created_at',
  amount: 'r.estimated_value',
  open: `r.status not in ('converted', 'lost')`,
  stages: [
    ['New', 'true', 'r.created_at'],
    ['Contacted', `r.status not in ('new', 'lost')`],
    ['Proposal', `r.status in ('proposal', 'negotiation', 'converted')`, 'r.quoted_at'],
    ['Won', `r.status = 'converted'`, 'r.converted_at'],
  ],
};

/** Only for those who look after a team: a colleague's leave is nobody else's business. */
export const LEAVE: RecordKind = {
  type: 'leave',
  journey: 'Leave',
  one: 'leave request',
  many: 'leave requests',
  screen: 'teamdashboard',
  owners: ['approver_id'],
  table: 'wos_leave_applications',
  number: `(select concat_ws(' ', first_name, last_name) from wos_workers where id = r.worker_id)`,
  day: '(r.created_at at time zone (select internal.company_zone(company_id) from asked))::date',
  moment: 'r.created_at',
  due: 'r.start_date',
  counts: `r.status <> 'cancelled'`,
  open: `r.status = 'pending'`,
  notes: 'r.reason',
  stages: [
    ['Asked for', 'true', 'r.created_at'],
    ['Decided', `r.status in ('approved', 'rejected')`, 'r.updated_at'],
    ['Taken', `r.status = 'approved' and r.end_date < (select today from asked)`, 'r.end_date'],
  ],
  lines: `select name as description, r.total_days as quantity, 'days' as unit from wos_leave_types where id = r.leave_type_id`,
};

/** In the order in which an order's journey is told. */
export const RECORD_KINDS = [ORDER, QUOTE, PURCHASE, INVOICE, RECEIPT, DELIVERY, LEAD, LEAVE];

/** Whether a record counts or will, once it is confirmed. */
export const standing = ({ counts = 'true', open }: RecordKind) => `(${counts} or ${open})`;

/** Whether a record is dated in the period. The wider span of moments holds in any time zone, and an index can find it. */
export const inPeriod = ({ day, moment }: RecordKind) =>
  `${moment ? `${moment} between first_day - 1 and last_day + 2 and ` : ''}${day} between first_day and last_day`;

/** The rows of a kind that the reader's role shows, to be followed by `and …`. */
export const visible = ({ table, owners, only = 'true' }: RecordKind) =>
  `asked join ${table} r using (company_id)
   where (owner_id is null or owner_id in (${owners.map((column) => `r.${column}`)})) and ${only}`;
