-- How ordered goods enter stock, once.

select remember_changes('purchase_orders');
select remember_changes('purchase_order_items');

-- Two purchasers can find the same sold line in the queue at the same moment. The second one is refused.
create function buy_sold_line_once() returns trigger language plpgsql as $$
declare
  bought_on text;
begin
  perform from sales_order_items where id = new.sales_order_item_id for no key update;
  select purchase.po_number into bought_on
  from purchase_order_items line join purchase_orders purchase on purchase.id = line.purchase_order_id
  where line.sales_order_item_id = new.sales_order_item_id and line.purchase_order_id <> new.purchase_order_id
    and purchase.status not in ('cancelled', 'rejected');
  if found then
    raise exception '"%" is already ordered on %', new.description, bought_on;
  end if;
  return new;
end $$;

create trigger buy_sold_line_once before insert on purchase_order_items
for each row when (new.sales_order_item_id is not null) execute function buy_sold_line_once();

-- A bill is made from the receipt's lines: what was accepted, at the order's price after its discount, before tax.
create function price_receipt_line() returns trigger language plpgsql as $$
declare
  ordered purchase_order_items;
begin
  select * into ordered from purchase_order_items where id = new.purchase_order_item_id;
  new.sku := coalesce(ordered.sku, new.sku, (select sku from products where id = new.product_id));
  new.unit_price := coalesce(trim_scale(ordered.unit_price * (100 - ordered.discount_percent) * 0.01), new.unit_price, new.unit_cost);
  new.tax_percent := coalesce(ordered.tax_percent, new.tax_percent, 0);
  new.line_total := new.accepted_qty * new.unit_price;
  return new;
end $$;

create trigger price_receipt_line before insert or update of accepted_qty on goods_receipt_items
for each row execute function price_receipt_line();

-- What each receipt has brought in of each order line. Made-to-order goods have no shelf: this is where they stand.
create table received_goods (
  id uuid primary key default gen_random_uuid(),
  goods_receipt_id uuid not null references goods_receipts on delete cascade,
  purchase_order_item_id uuid not null references purchase_order_items on delete cascade,
  warehouse_id uuid not null references warehouses,
  quantity numeric not null check (quantity > 0),
  -- By the inspection, after the goods were in. Below zero where it has accepted more than the door did.
  turned_away numeric not null default 0,
  unit_cost numeric not null,
  created_by uuid references users,
  created_at timestamptz not null default now(),
  unique (goods_receipt_id, purchase_order_item_id)
);
create index on received_goods (purchase_order_item_id);

-- What can still be received of an order line. The phone counts the line up after the goods, so that it can lag behind.
create function due_on_order_line(p_line purchase_order_items) returns numeric language sql stable as $$
  select p_line.quantity - greatest(p_line.received_quantity, sum(quantity - turned_away))
  from received_goods where purchase_order_item_id = p_line.id
$$;

-- Notes the goods and answers null, after which the caller puts them away. Anything else is the caller's own answer: a refusal,
-- or the success of an earlier call.
create function admit_goods(
  p_company_id uuid, p_goods_receipt_id uuid, p_purchase_order_item_id uuid, p_item_id uuid, p_warehouse_id uuid,
  p_accepted_qty numeric, p_unit_cost numeric, p_created_by uuid
) returns jsonb language plpgsql as $$
declare
  purchase purchase_orders;
  line purchase_order_items;
  earlier numeric;
  due numeric;
  receipt_status text;
  counted numeric;
  refusal text;
begin
  -- Deliveries of one order, and its cancellation, take turns.
  select ordered.* into purchase
  from purchase_orders ordered join goods_receipts receipt on receipt.purchase_order_id = ordered.id
  where receipt.id = p_goods_receipt_id and receipt.company_id = p_company_id and ordered.company_id = p_company_id
  for no key update of ordered;
  select * into line from purchase_order_items
  where id = p_purchase_order_item_id and purchase_order_id = purchase.id and coalesce(custom_product_id, product_id) = p_item_id;
  select quantity into earlier from received_goods
  where goods_receipt_id = p_goods_receipt_id and purchase_order_item_id = line.id;
  if earlier = p_accepted_qty then
    return '{"success": true}';
  end if;

  -- A request can arrive after its phone has given it up, and taken the line off the receipt or made that a draft again.
  select status into receipt_status from goods_receipts where id = p_goods_receipt_id for share;
  select accepted_qty into counted from goods_receipt_items
  where goods_receipt_id = p_goods_receipt_id and purchase_order_item_id = line.id for share;

  due := due_on_order_line(line);
  refusal := case
    when line.id is null then 'This line is not on the receipt''s purchase order'
    when earlier is not null then format('This receipt has already brought %s of this line into stock', trim_scale(earlier))
    when purchase.status in ('cancelled', 'rejected') then format('%s was %s', purchase.po_number, purchase.status)
    when receipt_status = 'draft' then 'This receipt has not been submitted'
    when counted = 0 then 'Nothing of this line is accepted on the receipt'
    when not exists (select from warehouses where id = p_warehouse_id and company_id = p_company_id and is_active)
      then 'The warehouse is not active'
    when (p_accepted_qty > 0) is not true then 'The accepted quantity must be above zero'
    -- The margin is for the traces that a phone's arithmetic leaves on fractions.
    when p_accepted_qty > due + 0.000001 then format('Only %s of this line remain to be received', trim_scale(greatest(due, 0)))
  end;
  if refusal is not null then
    return jsonb_build_object('success', false, 'error', refusal);
  end if;

  insert into received_goods (goods_receipt_id, purchase_order_item_id, warehouse_id, quantity, unit_cost, created_by)
  values (p_goods_receipt_id, line.id, p_warehouse_id, p_accepted_qty, coalesce(p_unit_cost, 0), p_created_by);
  -- From this moment on the order can't be cancelled.
  update purchase_orders set status = 'partial' where id = purchase.id and status in ('draft', 'sent');
  return null;
end $$;

create function receive_regular_product(
  p_company_id uuid, p_goods_receipt_id uuid, p_purchase_order_item_id uuid, p_product_id uuid, p_warehouse_id uuid,
  p_accepted_qty numeric, p_unit_cost numeric, p_created_by uuid default null
) returns jsonb language plpgsql as $$
declare
  answer jsonb := admit_goods(p_company_id, p_goods_receipt_id, p_purchase_order_item_id, p_product_id, p_warehouse_id,
    p_accepted_qty, p_unit_cost, p_created_by);
  held numeric;
begin
  if answer is not null then
    return answer;
  end if;
  insert into warehouse_stock as shelf (company_id, product_id, warehouse_id, quantity_on_hand, last_movement_at)
  values (p_company_id, p_product_id, p_warehouse_id, p_accepted_qty, now())
  on conflict (product_id, warehouse_id) do update
    set quantity_on_hand = shelf.quantity_on_hand + p_accepted_qty, last_movement_at = now(), updated_at = now()
  returning quantity_on_hand into held;
  insert into inventory_movements (company_id, product_id, warehouse_id, movement_type, quantity, quantity_before,
    quantity_after, reference_type, reference_id, unit_cost, notes, created_by)
  select p_company_id, p_product_id, p_warehouse_id, 'purchase', p_accepted_qty, held - p_accepted_qty, held, 'goods_receipt',
    id, coalesce(p_unit_cost, 0), 'Received on ' || grn_number, p_created_by
  from goods_receipts where id = p_goods_receipt_id;
  return '{"success": true}';
end $$;

-- The goods are kept for the sold line that they were made for.
create function receive_custom_product(
  p_company_id uuid, p_goods_receipt_id uuid, p_purchase_order_item_id uuid, p_custom_product_id uuid,
  p_sales_order_item_id uuid, p_sales_order_id uuid, p_warehouse_id uuid, p_accepted_qty numeric, p_unit_cost numeric,
  p_created_by uuid default null
) returns jsonb language plpgsql as $$
declare
  answer jsonb;
begin
  if not exists (
    select from sales_order_items sold join purchase_order_items line on line.sales_order_item_id = sold.id
    where sold.id = p_sales_order_item_id and sold.order_id = p_sales_order_id and sold.company_id = p_company_id
      and line.id = p_purchase_order_item_id
  ) then
    return '{"success": false, "error": "This line was not bought for that sales order"}';
  end if;
  answer := admit_goods(p_company_id, p_goods_receipt_id, p_purchase_order_item_id, p_custom_product_id, p_warehouse_id,
    p_accepted_qty, p_unit_cost, p_created_by);
  if answer is not null then
    return answer;
  end if;
  update sales_order_items sold
  set received_qty = sold.received_qty + p_accepted_qty, updated_at = now(),
    goods_received = sold.received_qty + p_accepted_qty >= line.quantity
  from purchase_order_items line where sold.id = p_sales_order_item_id and line.id = p_purchase_order_item_id;
  return '{"success": true}';
end $$;

-- A second phone with the same draft can save its counts late. What has entered stock is changed by an inspection only.
create function keep_count_of_stock() returns trigger language plpgsql as $$
begin
  if exists (
    select from received_goods
    where goods_receipt_id = new.goods_receipt_id and purchase_order_item_id = new.purchase_order_item_id
      and quantity <> new.accepted_qty
  ) then
    raise exception '% has already entered stock with another count', coalesce(new.description, 'This line');
  end if;
  return new;
end $$;

create trigger keep_count_of_stock before update of accepted_qty on goods_receipt_items
for each row when (new.accepted_qty <> old.accepted_qty and new.inspected_at is not distinct from old.inspected_at)
execute function keep_count_of_stock();

-- An inspection moves no stock. But what it turns away is due again, from the supplier and for the customer, and what it accepts
-- beyond the door's count no longer is.
create function follow_inspection() returns trigger language plpgsql as $$
declare
  more numeric := new.accepted_qty - old.accepted_qty;
  receipt goods_receipts;
  purchase purchase_orders;
  line purchase_order_items;
  is_complete boolean;
begin
  select * into receipt from goods_receipts where id = new.goods_receipt_id for share;
  if receipt.status = 'draft' then
    raise exception 'This receipt is still a draft: its goods have not entered stock. Submit it first.';
  elsif more = 0 then
    return null;
  elsif receipt.vendor_bill_id is not null then
    raise exception '% is already billed, for what was accepted then', receipt.grn_number;
  end if;
  -- Deliveries of the order take turns with this.
  select ordered.* into purchase
  from purchase_orders ordered join purchase_order_items item on item.purchase_order_id = ordered.id
  where item.id = new.purchase_order_item_id for no key update of ordered;
  if more > 0 and purchase.status = 'cancelled' then
    raise exception '% was cancelled, since nothing of it had been accepted', purchase.po_number;
  end if;
  select * into line from purchase_order_items where id = new.purchase_order_item_id;
  if more > due_on_order_line(line) + 0.000001 then
    raise exception 'Only % more of this line are on order', trim_scale(greatest(due_on_order_line(line), 0));
  end if;
  update received_goods set turned_away = turned_away - more
  where goods_receipt_id = new.goods_receipt_id and purchase_order_item_id = line.id;
  if not found then
    return null;
  end if;

  update purchase_order_items
  set received_quantity = greatest(received_quantity + more, 0),
    status = case when received_quantity + more >= quantity then 'received' when received_quantity + more > 0 then 'partial' else 'pending' end
  where id = line.id;
  update sales_order_items
  set received_qty = received_qty + more, goods_received = received_qty + more >= line.quantity, updated_at = now()
  where id = new.sales_order_item_id and custom_product_id is not null;
  is_complete := not exists (
    select from purchase_order_items where purchase_order_id = purchase.id and received_quantity < quantity);
  update purchase_orders
  set status = case when is_complete then 'received' else 'partial' end,
    received_date = case when is_complete then internal.sales_date(company_id, now()) end
  where id = purchase.id and status = case when is_complete then 'partial' else 'received' end;
  return null;
end $$;

create trigger follow_inspection after update of accepted_qty on goods_receipt_items
for each row when (new.inspected_at is distinct from old.inspected_at) execute function follow_inspection();

-- An order of which nothing was accepted in the end can be cancelled, and its receipts stay.
create function keep_order_with_goods() returns trigger language plpgsql as $$
begin
  if exists (
    select from purchase_order_items line where purchase_order_id = new.id and due_on_order_line(line) < quantity
  ) then
    raise exception 'Goods of % were accepted, so it can no longer be cancelled', new.po_number;
  end if;
  return new;
end $$;

create trigger keep_order_with_goods before update of status on purchase_orders
for each row when (old.status = 'partial' and new.status = 'cancelled') execute function keep_order_with_goods();

-- A phone can be ended between submitting a receipt and sending its goods. What never arrived in stock must not be billed.
create function approve_only_what_arrived() returns trigger language plpgsql as $$
declare
  missing text;
begin
  select string_agg(coalesce(description, sku, 'A line'), ', ' order by created_at) into missing
  from goods_receipt_items line
  where goods_receipt_id = new.id and purchase_order_item_id is not null and accepted_qty > 0 and not exists (
    select from received_goods where goods_receipt_id = new.id and purchase_order_item_id = line.purchase_order_item_id);
  if missing is not null then
    raise exception '% never entered stock. Inspect it with nothing accepted (no stock adjustment is needed), and receive it on a new receipt.', missing;
  end if;
  return new;
end $$;

create trigger approve_only_what_arrived before update of status on goods_receipts
for each row when (old.status in ('partial', 'pending_qc') and new.status = 'approved') execute function approve_only_what_arrived();

create view pending_fulfillment_items as
select line.id, line.company_id, line.order_id, sale.order_number, sale.expected_delivery_date, line.name, line.item_type,
  line.quantity, line.quantity_remaining, line.supplier_id, line.purchase_order_id, line.goods_received
from sales_order_items line join sales_orders sale on sale.id = line.order_id
where line.quantity_remaining > 0 and line.delivery_status <> 'cancelled' and sale.status <> 'cancelled';
