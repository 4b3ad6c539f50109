import type { Database } from '../server/postgres/database';
import { GROWING_BILLS } from './buying/payables';
import { GROWING_PURCHASES } from './buying/purchasing';
import { GROWING_SUPPLIERS } from './buying/supplierRelations';
import { demoId } from './ids';
import { keepBooks } from './money/books';
import { GROWING_EXPENSES } from './money/finance';
import { takenNumbers } from './numbers';
import { GROWING_FOLLOWUPS, GROWING_LEADS } from './selling/crm';
import { GROWING_DELIVERIES } from './selling/deliveries';
import { GROWING_SESSIONS } from './selling/frontOffice';
import { GROWING_QUOTES } from './selling/quotes';
import { GROWING_RETURNS } from './selling/returns';
import { GROWING_WORKFORCE } from './workforce/attendance';
import { GROWING_LEAVE } from './workforce/leave';
import { GROWING_PAYROLL } from './workforce/payroll';

const numbered = (table: string) =>
  `select *, row_number() over (order by id) as place, count(*) over () as total from ${table} where company_id = $1`;

/**
 * What each subsystem adds for the first company when it is to look like a large one: SQL that makes $2 rows for the company $1
 * out of those it has.
 */
const GROWTH = [
  `with ${takenNumbers('customer')}, known as (
     select *, row_number() over (order by code) as place from customers where company_id = $1 and company_name is null
   )
   insert into customers (company_id, code, name, phone, address, address_line2, city, state, country, latitude, longitude,
     tags, source, status, assigned_sales_rep_id, assigned_sales_rep_worker_id, created_by, created_at)
   select $1, 'CUS-' || to_char(taken.before + n, 'FM999999900000'),
     split_part(one.name, ' ', 1) || substr(other.name, strpos(other.name, ' ')), '+97150' || 1000000 + n,
     one.address, one.address_line2, one.city, one.state, one.country, one.latitude, one.longitude,
     one.tags, other.source, other.status, one.assigned_sales_rep_id, one.assigned_sales_rep_worker_id, one.created_by,
     now() - n % 700 * interval '1 day' - n % 600 * interval '1 minute'
   from taken cross join generate_series(1, $2::int) n
   join known one on one.place = n % (select count(*) from known) + 1
   join known other on other.place = n / 7 % (select count(*) from known) + 1`,

  `with known as (
     select *, row_number() over (order by sku) as place, count(*) over () as total from products where company_id = $1
   )
   insert into products (company_id, name, sku, description, category, subcategory, brand, category_id, material_id, finish_id,
     style_id, size_id, price_tier_id, supplier_id, hsn_code, tax_rate, cost_price, selling_price, mrp, max_discount_percent,
     low_stock_threshold, image_url, updated_at)
   select $1, name || ' No. ' || n / total + 2, sku || '-' || n + total, description, category, subcategory, brand, category_id,
     material_id, finish_id, style_id, size_id, price_tier_id, supplier_id, hsn_code, tax_rate, cost_price, selling_price, mrp,
     max_discount_percent, low_stock_threshold, image_url, now() - n % 700 * interval '1 day'
   from generate_series(1, $2::int) n join known on place = n % (select count(*) from known) + 1`,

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

  GROWING_SUPPLIERS,

  GROWING_DELIVERIES,

  ...GROWING_WORKFORCE,
  GROWING_LEAVE,
  GROWING_PAYROLL,
  ...GROWING_QUOTES,
  ...GROWING_SESSIONS,
  GROWING_LEADS,
  GROWING_FOLLOWUPS,
  GROWING_RETURNS,

  // Years of finished tasks, and one in fifty still open.
  `with known as (
     select *, row_number() over (order by id) as place, count(*) over () as total
     from tasks where company_id = $1 and task_type = 'general'
   )
   insert into tasks (company_id, title, description, status, priority, due_date, assigned_to, assigned_by, created_by,
     task_type, created_at)
   select $1, title, description, case when n % 50 = 0 then 'todo' else 'done' end, priority,
     now() - (n % 700 - 2) * interval '1 day', assigned_to, assigned_by, created_by, task_type,
     now() - (n % 700 + 1) * interval '1 day'
   from generate_series(1, $2::int) n join known on place = n % total + 1`,
  GROWING_EXPENSES,
  GROWING_BILLS,
  GROWING_PURCHASES,

  // Goods and papers that were turned away: they move neither stock nor money.
  `insert into goods_receipts (company_id, grn_number, supplier_id, warehouse_id, receipt_date, status, created_at)
   select $1, to_char(current_date - n % 700 - 40, '"GRN-"YYYY-') || to_char(n + total, 'FM99999990000'), supplier_id,
     warehouse_id, current_date - n % 700 - 40, 'rejected',
     now() - (n % 700 + 40) * interval '1 day'
   from generate_series(1, $2::int) n
   join (${numbered('goods_receipts')}) known on place = n % (select count(*) from goods_receipts where company_id = $1) + 1`,

  `insert into document_uploads (company_id, file_name, file_path, file_size, mime_type, status, document_type, created_at)
   select $1, file_name, file_path, file_size, mime_type, 'rejected', document_type, now() - (n % 700 + 40) * interval '1 day'
   from generate_series(1, $2::int) n
   cross join (select * from document_uploads where company_id = $1 order by id limit 1) known`,

  // Notices that were read long ago.
  `insert into inbox_items (company_id, user_id, type, title, message, priority, status, read_at, created_at)
   select $1, user_id, 'system_alert', title, message, priority, 'read', now(), now() - (n % 700 + 40) * interval '1 day'
   from generate_series(1, $2::int) n
   join (${numbered('inbox_items')}) known on place = n % (select count(*) from inbox_items where company_id = $1) + 1`,

  `with withdrawn as (
     insert into approval_instances (company_id, source_type, rule_id, rule_name, status, summary, submitted_by, submitted_at)
     select $1, source_type, rule_id, rule_name, 'cancelled', summary, submitted_by, now() - (n % 700 + 40) * interval '1 day'
     from generate_series(1, $2::int) n
     join (${numbered('approval_instances')}) known
       on place = n % (select count(*) from approval_instances where company_id = $1) + 1
     returning id, submitted_at
   )
   insert into approval_steps (instance_id, level, assigned_to, status, assigned_at)
   select id, 1, array['${demoId('user:layla')}'::uuid], 'cancelled', submitted_at from withdrawn`,
];

/** Adds so many rows of everything, to try the app with a company of that size. */
export async function grow(db: Database, rows: number): Promise<void> {
  await db.transaction(async (transaction) => {
    for (const sql of GROWTH) await transaction.query(sql, [demoId('company:oasis'), rows]);
    await keepBooks(transaction, demoId('company:oasis'));
  });
  // A server that has run for a while has done this. Without it searches and sums read whole tables.
  await db.exec('vacuum analyze');
}
