-- Makes a test's backend into another one that the app must get on with as well. What a hosted project's triggers and procedures do by
-- themselves, which words it stores and which keys it has is not known to the app. Here it is turned round, habit by habit.

-- Puts other words in place of some in a procedure of the local backend. Fails where the procedure no longer has them.
create function internal.change_habit(procedure regproc, says text, instead text) returns void language plpgsql as $$
declare
  definition text := pg_get_functiondef(procedure);
begin
  if strpos(definition, says) = 0 then
    raise exception '% no longer says "%"', procedure, says;
  end if;
  execute replace(definition, says, instead);
end $$;

-- Who sets `updated_at`: a trigger, at each change, whatever the app writes there.
create function internal.stamp_change() returns trigger language plpgsql as $$
begin
  new.updated_at := clock_timestamp();
  return new;
end $$;

do $$
declare
  stamped record;
begin
  for stamped in
    select table_name from information_schema.columns join information_schema.tables using (table_schema, table_name)
    where table_schema = 'public' and column_name = 'updated_at' and table_type = 'BASE TABLE'
  loop
    execute format('create trigger stamp_change before update on %I for each row execute function internal.stamp_change()',
      stamped.table_name);
  end loop;
end $$;

-- Whether a line's change also changes the record that it belongs to.
create function internal.touch_record() returns trigger language plpgsql as $$
begin
  execute format('update %I set id = id where id = $1', tg_argv[0]) using (to_jsonb(coalesce(new, old)) ->> tg_argv[1])::uuid;
  return null;
end $$;

create trigger touch_record after insert or update or delete on quote_items
for each row execute function internal.touch_record('quotes', 'quote_id');
create trigger touch_record after insert or update or delete on sales_order_items
for each row execute function internal.touch_record('sales_orders', 'order_id');
create trigger touch_record after insert or update or delete on sales_bucket
for each row execute function internal.touch_record('sales_sessions', 'session_id');
create trigger touch_record after insert or update or delete on purchase_order_items
for each row execute function internal.touch_record('purchase_orders', 'purchase_order_id');
create trigger touch_record after insert or update or delete on vendor_bill_items
for each row execute function internal.touch_record('vendor_bills', 'vendor_bill_id');

-- Whether a purchase order's status follows from what its lines have received.
create function internal.follow_received_lines() returns trigger language plpgsql as $$
begin
  update purchase_orders purchase
  set status = case when complete then 'received' when started then 'partial' else 'ordered' end,
    received_date = case when complete then current_date end
  from (
    select bool_and(received_quantity >= quantity) as complete, bool_or(received_quantity > 0) as started
    from purchase_order_items where purchase_order_id = new.purchase_order_id
  ) lines
  where purchase.id = new.purchase_order_id and status not in ('draft', 'cancelled', 'closed', 'rejected');
  return null;
end $$;

create trigger follow_received_lines after update of received_quantity on purchase_order_items
for each row execute function internal.follow_received_lines();

-- Whether buying for a customer's order line already marks that line.
create function internal.mark_bought_line() returns trigger language plpgsql as $$
begin
  update sales_order_items
  set purchase_order_created = true, purchase_order_id = new.purchase_order_id, purchase_order_item_id = new.id, po_created_at = now()
  where id = new.sales_order_item_id;
  return null;
end $$;

create trigger mark_bought_line after insert on purchase_order_items
for each row when (new.sales_order_item_id is not null) execute function internal.mark_bought_line();

-- Whether receiving also counts the goods into the order's line, and takes the receipt out of "draft".
create function internal.book_receipt(p_goods_receipt_id uuid, p_purchase_order_item_id uuid, p_accepted_qty numeric)
returns jsonb language plpgsql as $$
begin
  update purchase_order_items set received_quantity = received_quantity + p_accepted_qty where id = p_purchase_order_item_id;
  update goods_receipts set status = 'pending_qc' where id = p_goods_receipt_id and status = 'draft';
  return '{"success": true}';
end $$;

select internal.change_habit(procedure, $$return '{"success": true}'$$,
  'return internal.book_receipt(p_goods_receipt_id, p_purchase_order_item_id, p_accepted_qty)')
from unnest(array['receive_regular_product', 'receive_custom_product']::regproc[]) procedure;

-- Whether a receipt's line is priced again when an inspection changes its count.
drop trigger price_receipt_line on goods_receipt_items;
create trigger price_receipt_line before insert or update of accepted_qty on goods_receipt_items
for each row when (new.inspected_at is null) execute function price_receipt_line();

-- Whether a customer who comes from a lead marks that lead as converted.
create function internal.mark_lead() returns trigger language plpgsql as $$
begin
  update crm_leads set status = 'converted', converted_at = now() where id = new.lead_id;
  return null;
end $$;

create trigger mark_lead after insert on customers
for each row when (new.lead_id is not null) execute function internal.mark_lead();

-- Whether completing a delivery marks its cash as collected.
create function internal.mark_cash() returns trigger language plpgsql as $$
begin
  new.cod_collected := true;
  new.cod_collected_amount := new.cod_amount;
  new.cod_collected_at := now();
  new.cod_collected_by := new.driver_id;
  new.cod_payment_method := 'cash';
  return new;
end $$;

create trigger mark_cash before update of status on delivery_notes
for each row when (old.status = 'in_transit' and new.status = 'delivered' and new.cod_required and not new.cod_collected)
execute function internal.mark_cash();

-- Whose open session a start joins: here anybody's with that customer. Whoever has joined it has it among their own.
create table internal.joined_sessions (
  session_id uuid not null references sales_sessions on delete cascade,
  user_id uuid not null,
  primary key (session_id, user_id)
);
grant select, insert on internal.joined_sessions to anon;

select internal.change_habit('create_sales_session', 'and customer_id = p_customer_id and salesman_id = p_salesman_id',
  'and customer_id = p_customer_id');
select internal.change_habit('create_sales_session', 'if found and not p_force_new then', $$if found and not p_force_new then
      insert into internal.joined_sessions values (visit.id, p_salesman_id) on conflict do nothing;$$);
select internal.change_habit(procedure, 's.salesman_id = p_user_id',
  '(s.salesman_id = p_user_id or exists (select from internal.joined_sessions where session_id = s.id and user_id = p_user_id))')
from unnest(array['get_active_session', 'get_my_active_sessions']::regproc[]) procedure;

-- Whether a new session gets its salesperson's worker.
select internal.change_habit('create_sales_session',
  '(select id from wos_workers where user_id = p_salesman_id and company_id = p_company_id order by id limit 1)', 'null');

-- Whether a cart line keeps its discount's amount or its percentage when its quantity changes.
select internal.change_habit('update_sales_bucket_item', 'p_discount_percent / 100, 2), discount_amount)',
  'coalesce(p_discount_percent, discount_percent) / 100, 2))');

-- Whether a decision closes the notices that asked for it.
select internal.change_habit(procedure, $$and status in ('unread', 'read')$$, 'and false')
from unnest(array['approval_take_action_atomic', 'internal.end_open_requests', 'follow_bill_status']::regproc[]) procedure;

-- How exactly amounts are kept: here in cents.
create function internal.keep_cents() returns trigger language plpgsql as $$
begin
  return jsonb_populate_record(new, (
    select jsonb_object_agg(key, round(value::numeric, 2)) from jsonb_each_text(to_jsonb(new)) where key = any (tg_argv)
  ));
end $$;

create trigger keep_cents before insert or update on quotes for each row execute function internal.keep_cents(
  'original_price', 'discount_amount', 'taxable_amount', 'tax_amount', 'freight_charges', 'grand_total', 'final_price');
create trigger keep_cents before insert or update on sales_orders for each row execute function internal.keep_cents(
  'original_price', 'discount_amount', 'taxable_amount', 'tax_amount', 'freight_charges', 'grand_total', 'final_price');
create trigger keep_cents before insert or update on purchase_orders for each row execute function internal.keep_cents(
  'subtotal', 'discount_amount', 'tax_amount', 'shipping_cost', 'total_amount', 'amount_paid');
create trigger keep_cents before insert or update on invoices for each row execute function internal.keep_cents(
  'subtotal', 'discount_amount', 'tax_amount', 'total', 'paid_amount');

-- What a delivery's line says of its goods: here their description, and not their name.
select internal.change_habit('internal.open_delivery_note', 'custom_product_id, name, quantity_remaining',
  'custom_product_id, description, quantity_remaining');

-- Which word a column holds that the app has left out.
alter table quotes alter discount_approval_status set default 'not_required';
alter table sales_order_items alter delivery_status set default 'open';
alter table purchase_order_items alter status set default 'open', alter unit set default 'unit';
alter table purchase_orders alter payment_status set default 'open';
alter table goods_receipt_items alter unit set default 'unit';

-- Which columns keep a row unique, and what the key is called.
alter table warehouse_stock drop constraint warehouse_stock_product_id_warehouse_id_key;
alter table warehouse_stock add unique (company_id, product_id, warehouse_id);
select internal.change_habit('receive_regular_product', '(product_id, warehouse_id)', '(company_id, product_id, warehouse_id)');
alter index suppliers_company_code_unique rename to suppliers_code;
drop index payments_one_per_delivery, vendor_bills_one_per_receipt, vendor_bills_one_per_document;

-- What a column refers to, and whether the database knows it. The app may join only what it can be sure of.
do $$
declare
  key record;
begin
  for key in
    select conrelid::regclass as table, conname from pg_constraint join pg_attribute on attrelid = conrelid and attnum = conkey[1]
    where contype = 'f' and (conrelid::regclass::text, attname) in (
      ('invoices', 'parent_sales_order_id'), ('goods_receipt_items', 'purchase_order_item_id'), ('warehouses', 'manager_id'))
  loop
    execute format('alter table %s drop constraint %I', key.table, key.conname);
  end loop;
end $$;

-- Warehouses are managed by people, who need no account.
create table people (id uuid primary key, name text);
grant select, insert on people to anon;
insert into people select id, name from users;
alter table warehouses add foreign key (manager_id) references people;
