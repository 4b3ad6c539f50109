import type { Database } from '../server/postgres/database';
import { demoId } from './ids';
import { keepBooks } from './money/books';
import { UAE_NAMES } from './names';
import { GROWING_FOLLOWUPS } from './selling/crm';
import { GROWING_WORKFORCE } from './workforce/attendance';
import { GROWING_LEAVE } from './workforce/leave';
import { GROWING_PAYROLL } from './workforce/payroll';

const OASIS = demoId('company:oasis');

const FAMILIES = UAE_NAMES.flatMap(({ family }) => family);
const OTHER_NAME = `split_part(name, ' ', 1) || ' ' || ('{${FAMILIES}}'::text[])[n / 7 % ${FAMILIES.length} + 1]`;

/** Follows the numbers that the app has given out. */
const next = (sequence: string) => `to_char(n + (
  select current_number from number_sequences where company_id = '${OASIS}' and sequence_type = '${sequence}'), 'FM999999900000')`;
/** Follows the numbers of a table whose rows are numbered through. */
const nextIn = (table: string) =>
  `to_char(n + (select count(*) from ${table} where company_id = '${OASIS}'), 'FM99999990000')`;

/**
 * Which of the company's rows are copied, over and over, when it is to look like a large one, and what differs in the copies, as in an
 * `update`. There, `n` counts them, `at` is a moment of the last two years, and `long_ago` lies 40 days before it.
 */
const COPIES: Record<string, string> = {
  'customers where company_name is null and lead_id is null and total_orders = 0': `
    code = 'CUS-' || ${next('customer')}, name = ${OTHER_NAME}, phone = '+97150' || 1000000 + n, alternate_phone = null,
    whatsapp_number = null, email = null, total_visit_count = 0, last_visit_date = null, created_at = at`,
  'products where not is_kit': `
    name = name || ' No. ' || n, sku = sku || '-' || ${nextIn('products')}, barcode = null, updated_at = at`,
  "suppliers where status = 'active' and supplier_type = 'external_vendor'": `
    code = null, name = name || ' Branch ' || n`,
  // They were paid for beforehand.
  "delivery_notes where status = 'delivered' and not cod_required": `
    dn_number = to_char(at, '"DN-"YYYY-') || ${next('delivery_note')}, sales_order_id = null, invoice_id = null, invoice_number = null,
    delivery_date = at, started_at = at, delivered_at = at, created_at = at - interval '1 day'`,
  quotes: `
    quote_number = to_char(at, '"QT-"YYYY-') || ${next('quote')}, quote_date = at, valid_until = at + interval '14 days',
    status = case status when 'converted' then 'accepted' else status end, discount_approval_status = null, cancelled_at = null,
    created_at = at`,
  sales_orders: `
    order_number = to_char(at, '"SO-"YYYY-') || ${next('sales_order')}, order_date = at, quote_id = null,
    expected_delivery_date = at + interval '21 days', created_at = at`,
  // One in forty was handed on.
  "sales_sessions where status <> 'active'": `
    session_number = 'SS-' || ${next('sales_session')}, status = case when n % 40 = 0 then 'transferred' else status end,
    outcome = case when n % 40 <> 0 then outcome end, started_at = at, ended_at = at + (ended_at - started_at)`,
  "crm_leads where status <> 'converted'": `
    name = ${OTHER_NAME}, phone = '+97152' || 1000000 + n, email = null, created_at = at`,
  // Spread over the customers.
  returns: `
    return_number = 'RET-' || ${nextIn('returns')}, customer_id = buyer.id, return_date = long_ago, created_at = long_ago,
    status = case when n % 5 = 0 then 'rejected' else 'approved' end
    from (select id, row_number() over (order by id) as place from customers where company_id = '${OASIS}') buyer where buyer.place = n`,
  // One in fifty is still open.
  "tasks where task_type = 'general'": `
    status = case when n % 50 = 0 then 'todo' else 'done' end, due_date = at + interval '4 days', created_at = at`,
  "transactions where transaction_subtype in ('expense_paid', 'petty_cash') and status = 'completed'": `
    transaction_number = 'PMT-' || 31415926 + ${nextIn('transactions')}::int, transaction_date = at, amount = 12.5 + n % 90,
    withdrawal_amount = 12.5 + n % 90, created_at = at`,
  // Bills, goods and papers that were turned away: they move neither stock nor money.
  "vendor_bills where source = 'manual'": `
    bill_number = to_char(long_ago, '"BILL-"YYYYMM-') || ${nextIn('vendor_bills')}, supplier_invoice_number = null, bill_date = long_ago,
    due_date = long_ago + interval '30 days', amount_paid = 0, status = 'cancelled', payment_status = 'unpaid',
    approval_status = 'rejected', created_at = long_ago`,
  goods_receipts: `
    grn_number = to_char(long_ago, '"GRN-"YYYY-') || ${nextIn('goods_receipts')}, purchase_order_id = null, vendor_bill_id = null,
    receipt_date = long_ago, status = 'rejected', created_at = long_ago`,
  "document_uploads where status = 'rejected'": 'extracted_data = null, created_at = long_ago',
  // One in fifty is still out with its supplier, and the others ended without goods.
  purchase_orders: `
    po_number = 'PO-' || ${nextIn('purchase_orders')}, order_date = at, expected_date = at + interval '21 days', received_date = null,
    status = case when n % 50 = 0 then 'sent' else 'cancelled' end, payment_status = 'unpaid', amount_paid = 0, approved_at = null,
    created_at = at`,
  "inbox_items where type = 'system_alert'": `status = 'read', read_at = long_ago, created_at = long_ago`,
  approval_instances: `
    source_id = null, status = 'cancelled', submitted_at = long_ago, completed_at = null, final_action = null`,
};

/** What belongs to the copied rows and is copied with them: its table, whose it is and by which column, and what differs. */
const LINES = [
  [
    'sales_order_items',
    'sales_orders',
    'order_id',
    `custom_product_id = null, purchase_order_created = false, purchase_order_id = null, purchase_order_item_id = null,
     po_created_at = null, goods_received = false, received_qty = 0, created_at = at`,
  ],
  [
    'customer_visits',
    'sales_sessions',
    'session_id',
    'visit_date = internal.company_day(company_id, at), created_at = at',
  ],
  [
    'purchase_order_items',
    'purchase_orders',
    'purchase_order_id',
    `custom_product_id = null, sales_order_item_id = null, received_quantity = 0, status = 'pending'`,
  ],
  ['delivery_note_items', 'delivery_notes', 'delivery_note_id', 'sales_order_item_id = null'],
  [
    'goods_receipt_items',
    'goods_receipts',
    'goods_receipt_id',
    `purchase_order_item_id = null, sales_order_item_id = null, accepted_qty = 0, rejected_qty = received_qty,
     rejection_reason = 'Damaged in Transit', qa_status = 'failed', inspected_at = long_ago, created_at = long_ago`,
  ],
  ['vendor_bill_items', 'vendor_bills', 'vendor_bill_id', 'purchase_order_item_id = null'],
] as const;

/** What can't be copied: SQL that makes $2 rows for the company $1 out of those it has. */
const FURTHER = [
  // The numbers that the copies have taken.
  `update number_sequences set current_number = current_number + $2::int where company_id = $1`,

  `with counted as (
     insert into warehouse_stock (company_id, product_id, warehouse_id, quantity_on_hand)
     select $1, p.id, w.id, abs(hashtext(p.sku)) % 40
     from products p join warehouses w on w.company_id = p.company_id and w.is_default
     where p.company_id = $1 and not exists (select from warehouse_stock where product_id = p.id)
     limit $2::int returning *
   )
   insert into inventory_movements (company_id, product_id, warehouse_id, movement_type, quantity, quantity_before,
     quantity_after, reference_type, notes)
   select $1, product_id, warehouse_id, 'adjustment', quantity_on_hand, 0, quantity_on_hand, 'adjustment', 'Stock count'
   from counted where quantity_on_hand > 0`,

  `insert into approval_steps (instance_id, level, assigned_to, status, assigned_at)
   select id, 1, array['${demoId('user:layla')}'::uuid], 'cancelled', submitted_at from approval_instances asked
   where company_id = $1 and not exists (select from approval_steps where instance_id = asked.id) limit $2::int`,

  ...GROWING_WORKFORCE,
  GROWING_LEAVE,
  GROWING_PAYROLL,
  GROWING_FOLLOWUPS,
];

/** Adds so many rows of everything, to try the app with a company of that size. */
export async function grow(db: Database, rows: number): Promise<void> {
  await db.transaction(async (transaction) => {
    for (const [known, differing] of Object.entries(COPIES)) {
      const [table = '', chosen = 'true'] = known.split(' where ');
      const copies = `
        with known as (
          select *, id as copied, row_number() over (order by id) - 1 as place from ${table} where company_id = '${OASIS}' and ${chosen}
        ), copies as (
          select n, now() - (n % 700 + 2) * interval '1 day' - n % 600 * interval '1 minute' as at from generate_series(1, ${rows}) n
        )
        select *, at - interval '40 days' as long_ago from copies join known on place = n % (select count(*) from known)`;
      await add(transaction, table, copies, differing);
    }
    for (const [table, owners, owner, differing] of LINES) {
      const lines = `select line.*, new.id as owner, at, long_ago from new_${owners} new join ${table} line on line.${owner} = copied`;
      await add(transaction, table, lines, `${owner} = owner, ${differing}`);
    }
    for (const sql of FURTHER) await transaction.query(sql, [OASIS, rows]);
    await keepBooks(transaction, OASIS);
  });
  // A server that has run for a while has done this. Without it searches and sums read whole tables.
  await db.exec('vacuum analyze');
}

/** Changes the selected rows in a temporary table, and adds them to their own. */
async function add(db: Database, table: string, selected: string, differing: string) {
  const [given] = await db.query<{ columns: string }>(
    `select string_agg(quote_ident(attname), ', ') as columns from pg_attribute
     where attrelid = $1::regclass and attnum > 0 and not attisdropped and attgenerated = ''`,
    [table],
  );
  await db.exec(`
    create temporary table new_${table} on commit drop as ${selected};
    update new_${table} set id = gen_random_uuid(), ${differing};
    insert into ${table} (${given?.columns}) select ${given?.columns} from new_${table}`);
}
