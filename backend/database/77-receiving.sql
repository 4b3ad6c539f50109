-- How ordered goods enter stock.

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

-- Why these goods can't be received, or null. The phone has checked what else speaks against it.
create function internal.refusal_to_receive(
  p_company_id uuid, p_goods_receipt_id uuid, p_purchase_order_item_id uuid, p_item_id uuid, p_warehouse_id uuid, p_accepted_qty numeric
) returns jsonb language sql stable as $$
  select jsonb_build_object('success', false, 'error', refusal)
  from (select case
    when not exists (
      select from goods_receipts receipt join purchase_order_items line using (purchase_order_id)
      where receipt.id = p_goods_receipt_id and receipt.company_id = p_company_id and line.id = p_purchase_order_item_id
        and coalesce(line.custom_product_id, line.product_id) = p_item_id
    ) then 'This line is not on the receipt''s purchase order'
    when not exists (select from warehouses where id = p_warehouse_id and company_id = p_company_id and is_active)
      then 'The warehouse is not active'
    when (p_accepted_qty > 0) is not true then 'The accepted quantity must be above zero'
  end) checked (refusal)
  where refusal is not null
$$;

create function receive_regular_product(
  p_company_id uuid, p_goods_receipt_id uuid, p_purchase_order_item_id uuid, p_product_id uuid, p_warehouse_id uuid,
  p_accepted_qty numeric, p_unit_cost numeric, p_created_by uuid default null
) returns jsonb language plpgsql as $$
declare
  refusal jsonb := internal.refusal_to_receive(p_company_id, p_goods_receipt_id, p_purchase_order_item_id, p_product_id,
    p_warehouse_id, p_accepted_qty);
  held numeric;
begin
  if refusal is not null then
    return refusal;
  end if;
  insert into warehouse_stock as shelf (company_id, product_id, warehouse_id, quantity_on_hand, last_movement_at)
  values (p_company_id, p_product_id, p_warehouse_id, p_accepted_qty, now())
  on conflict (product_id, warehouse_id) do update
    set quantity_on_hand = shelf.quantity_on_hand + p_accepted_qty, last_movement_at = now(), updated_at = now()
  returning quantity_on_hand into held;
  insert into inventory_movements (company_id, product_id, warehouse_id, movement_type, quantity, quantity_before,
    quantity_after, reference_type, unit_cost, notes, created_by)
  select p_company_id, p_product_id, p_warehouse_id, 'purchase', p_accepted_qty, held - p_accepted_qty, held, 'goods_receipt',
    coalesce(p_unit_cost, 0), 'Received on ' || grn_number, p_created_by
  from goods_receipts where id = p_goods_receipt_id;
  return '{"success": true}';
end $$;

-- Made-to-order goods have no shelf: they are kept for the sold line that they were made for.
create function receive_custom_product(
  p_company_id uuid, p_goods_receipt_id uuid, p_purchase_order_item_id uuid, p_custom_product_id uuid,
  p_sales_order_item_id uuid, p_sales_order_id uuid, p_warehouse_id uuid, p_accepted_qty numeric, p_unit_cost numeric,
  p_created_by uuid default null
) returns jsonb language plpgsql as $$
declare
  refusal jsonb := internal.refusal_to_receive(p_company_id, p_goods_receipt_id, p_purchase_order_item_id, p_custom_product_id,
    p_warehouse_id, p_accepted_qty);
begin
  if refusal is not null then
    return refusal;
  end if;
  -- Locks the order before its lines, as a delivery does.
  perform from sales_orders where id = p_sales_order_id for no key update;
  update sales_order_items sold
  set received_qty = coalesce(sold.received_qty, 0) + p_accepted_qty,
    goods_received = coalesce(sold.received_qty, 0) + p_accepted_qty >= line.quantity
  from purchase_order_items line
  where sold.id = p_sales_order_item_id and sold.order_id = p_sales_order_id and sold.company_id = p_company_id
    and line.id = p_purchase_order_item_id and line.sales_order_item_id = sold.id;
  if not found then
    return '{"success": false, "error": "This line was not bought for that sales order"}';
  end if;
  return '{"success": true}';
end $$;

-- Once a piece has come, or has passed a later inspection, the open note of its order is for today, or for the day that the customer has
-- wished, unless a driver is under way with it.
create function bring_note_forward() returns trigger language plpgsql as $$
declare
  sale sales_orders;
begin
  -- Waits for a delivery that is just being completed, and may open a note for the rest.
  select * into sale from sales_orders where id = new.order_id for no key update;
  update delivery_notes set delivery_date = greatest(internal.company_day(sale.company_id, now()), sale.expected_delivery_date)
  where sales_order_id = sale.id and internal.delivery_is_open(status) and status <> 'in_transit';
  return null;
end $$;

create trigger bring_note_forward after update of received_qty on sales_order_items
for each row when (new.received_qty > coalesce(old.received_qty, 0)) execute function bring_note_forward();

create view pending_fulfillment_items as
select line.id, line.company_id, line.order_id, sale.order_number, sale.expected_delivery_date, line.name, line.item_type,
  line.quantity, line.quantity_remaining, line.supplier_id, line.purchase_order_id, line.goods_received
from sales_order_items line join sales_orders sale on sale.id = line.order_id
where line.quantity_remaining > 0 and line.delivery_status <> 'cancelled' and sale.status <> 'cancelled';
