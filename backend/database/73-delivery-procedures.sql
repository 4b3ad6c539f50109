-- How an order reaches its customer: once it is ready it gets a delivery note with an invoice, which a dispatcher gives to a driver, and
-- `complete_delivery_note` takes the driver's proof. What failed, or was handed over in part, gets a further note.

create function internal.delivery_is_open(status text) returns boolean language sql immutable as $$
  select status in ('draft', 'pending', 'ready', 'assigned', 'in_transit')
$$;

-- Makes sure that an order has an issued invoice before its goods leave: issues its drafts, or creates an invoice when it has
-- none.
create function internal.issue_invoices(sold sales_orders) returns void language plpgsql as $$
declare
  prefix text := to_char(sold.order_date, '"INV-"YYYY-');
  last_number bigint;
begin
  update invoices set status = case when balance_due < 0.005 then 'paid' else 'unpaid' end, updated_at = now()
  where status = 'draft' and id in (select id from internal.invoices_to_pay(sold.id));
  -- Tries again when another transaction has taken the number.
  for attempt in 1..20 loop
    exit when exists (select from internal.invoices_to_pay(sold.id));
    select max(substr(invoice_number, length(prefix) + 1)::bigint) into last_number from invoices
    where company_id = sold.company_id and invoice_number ~ ('^' || prefix || '[0-9]{1,11}$');
    insert into invoices (company_id, invoice_number, invoice_date, sales_order_id, customer_id, customer_name, subtotal,
      discount_amount, tax_amount, total, status, created_by)
    values (sold.company_id, prefix || to_char(coalesce(last_number, 0) + 1, 'FM999999900000'), sold.order_date, sold.id, sold.customer_id,
      (select name from customers where id = sold.customer_id), sold.original_price, sold.discount_amount, sold.tax_amount,
      sold.grand_total, case when sold.grand_total < 0.005 then 'paid' else 'unpaid' end,
      coalesce(sold.sales_representative_id, sold.created_by))
    on conflict do nothing;
  end loop;
end $$;

-- Writes what the driver has to collect onto the order's open note: everything that is still due on the order, and the invoice with
-- the most due. A failed note gets the same, since it may go on after all. One that was completed without its cash goes on asking, but
-- not for what was paid since.
create function internal.ask_at_the_door(p_order_id uuid) returns void language plpgsql as $$
declare
  -- Dinars and Omani rials are paid in thousandths.
  decimals int := case when (select coalesce(settings ->> 'currency', currency) from companies
    where id = (select company_id from sales_orders where id = p_order_id)) in ('KWD', 'BHD', 'OMR') then 3 else 2 end;
  due numeric;
  largest invoices;
begin
  -- Locks the order before its notes. `complete_delivery_note` does the same, so that the two can't block each other.
  perform from sales_orders where id = p_order_id for no key update;
  due := greatest(round(coalesce(internal.order_due(p_order_id), 0), decimals), 0);
  select * into largest from internal.invoices_to_pay(p_order_id) order by balance_due desc, id limit 1;
  update delivery_notes
  set invoice_id = coalesce(largest.id, invoice_id), invoice_number = coalesce(largest.invoice_number, invoice_number),
    cod_required = due > 0, cod_amount = due
  where sales_order_id = p_order_id and not cod_collected
    and (internal.delivery_is_open(status) or status = 'failed' or cod_amount > due);
end $$;

-- What the driver has to know: the quote's instructions for the delivery, or else its notes, and the recipient's number.
create function internal.delivery_instructions(sold sales_orders) returns text language sql stable as $$
  select case when sold.quote_id is null then sold.notes else (
    select nullif(concat_ws(E'\n', coalesce(delivery_notes, notes),
      'Recipient: ' || nullif(concat_ws(' ', case when customer_id is null then customer_name end, delivery_mobile), '')), '')
    from quotes where id = sold.quote_id
  ) end
$$;

-- A note with all that the order has still to deliver, unless that is nothing or one is open. It is for the day that the customer has
-- wished, or for today. Where a partial delivery has left only goods that are still being made, it is for the day on which they are
-- expected, since a driver would go out in vain before. That holds in a company that enters the arrival of such goods, which brings the
-- note forward.
create function internal.open_delivery_note(p_order_id uuid, p_note_id uuid default gen_random_uuid()) returns void language plpgsql as $$
declare
  sold sales_orders;
  today date;
  expected date;
begin
  select * into sold from sales_orders where id = p_order_id and status in ('ready', 'partial_delivery') for no key update;
  if not found or exists (
    select from delivery_notes where sales_order_id = sold.id and internal.delivery_is_open(status)
  ) or not exists (select from sales_order_items where order_id = sold.id and quantity_remaining > 0) then
    return;
  end if;
  today := internal.company_day(sold.company_id, now());
  perform internal.issue_invoices(sold);
  select max(internal.company_day(sold.company_id, po_created_at) + estimated_delivery_days) into expected
  from sales_order_items left join custom_products made on made.id = custom_product_id
  where order_id = sold.id and quantity_remaining > 0
  having sold.status = 'partial_delivery' and bool_and(po_created_at is not null and coalesce(received_qty, 0) <= quantity_delivered)
    and exists (select from sales_order_items where company_id = sold.company_id and custom_product_id is not null and received_qty > 0);

  insert into delivery_notes (id, company_id, dn_number, customer_id, sales_order_id, delivery_date, shipping_address, customer_lat,
    customer_lng, notes, package_count)
  values (p_note_id, sold.company_id,
    internal.next_code(sold.company_id, 'delivery_note', to_char(today, '"DN-"YYYY-'), 'delivery_notes', 'dn_number'),
    sold.customer_id, sold.id, greatest(today, sold.expected_delivery_date, expected), sold.shipping_address, sold.delivery_lat,
    sold.delivery_lng, internal.delivery_instructions(sold),
    (select ceil(sum(quantity_remaining)) from sales_order_items where order_id = sold.id));

  insert into delivery_note_items (delivery_note_id, sales_order_item_id, product_id, custom_product_id, description, ordered_quantity)
  select p_note_id, id, product_id, custom_product_id, name, quantity_remaining
  from sales_order_items where order_id = sold.id and quantity_remaining > 0 order by created_at, id;
  perform internal.ask_at_the_door(sold.id);
end $$;

create function note_ready_order() returns trigger language plpgsql as $$
begin
  perform internal.open_delivery_note(new.id);
  return null;
end $$;

create trigger note_ready_order after update of status on sales_orders
for each row when (new.status = 'ready' and old.status <> 'ready') execute function note_ready_order();

-- After a failed delivery, opens a new note for the dispatcher to assign.
create function note_failed_delivery() returns trigger language plpgsql as $$
begin
  perform internal.open_delivery_note(new.sales_order_id);
  return null;
end $$;

create trigger note_failed_delivery after update of status on delivery_notes
for each row when (new.status = 'failed' and old.status <> 'failed') execute function note_failed_delivery();

-- Cancels an order's open notes, with the cash to be collected.
create function internal.recall_notes(p_order_id uuid) returns void language sql as $$
  update delivery_notes set status = 'cancelled', cod_required = false, cod_amount = 0
  where sales_order_id = p_order_id and internal.delivery_is_open(status)
$$;

-- When a failed delivery goes on after all: cancels the note that was opened in its place.
create function recall_replacement() returns trigger language plpgsql as $$
begin
  perform internal.recall_notes(new.sales_order_id);
  return new;
end $$;

create trigger recall_replacement before update of status on delivery_notes
for each row when (old.status = 'failed' and internal.delivery_is_open(new.status)) execute function recall_replacement();

create function recall_cancelled_order() returns trigger language plpgsql as $$
begin
  perform internal.recall_notes(new.id);
  return null;
end $$;

create trigger recall_cancelled_order after update of status on sales_orders
for each row when (new.status = 'cancelled' and old.status <> 'cancelled') execute function recall_cancelled_order();

-- When the office sets an order to "delivered" by hand: takes its goods out of stock and completes its open notes. Refuses
-- while a driver is on the way with one of them. What is still due stays on the invoice.
create function hand_over_the_rest() returns trigger language plpgsql as $$
declare
  note delivery_notes;
begin
  for note in
    select * from delivery_notes where sales_order_id = new.id and internal.delivery_is_open(status) order by id for no key update
  loop
    if note.status = 'in_transit' then
      raise exception '% is on its way. The order is delivered once its driver has completed it.', note.dn_number;
    end if;
    update delivery_notes set status = 'in_transit', cod_required = false, cod_amount = 0 where id = note.id;
    -- What the office has called off stays on the shelves.
    perform complete_delivery_note(note.company_id, note.id, null, (
      select jsonb_agg(jsonb_build_object('item_id', line.id, 'qty', case delivery_status when 'cancelled' then 0 else ordered_quantity end))
      from delivery_note_items line left join sales_order_items sold on sold.id = sales_order_item_id
      where delivery_note_id = note.id
    ));
  end loop;
  return null;
end $$;

create trigger hand_over_the_rest after update of status on sales_orders
for each row when (new.status = 'delivered' and old.status <> 'delivered') execute function hand_over_the_rest();

-- After a payment in the showroom, lowers what the driver has to collect.
create function follow_invoice_balance() returns trigger language plpgsql as $$
begin
  perform internal.ask_at_the_door(coalesce(new.sales_order_id, new.parent_sales_order_id));
  return null;
end $$;

create trigger follow_invoice_balance after insert or update of balance_due, status on invoices
for each row execute function follow_invoice_balance();

-- Assigns a driver to all of the notes or to none. They are added to the end of the driver's day, in the given order.
create function assign_driver_to_deliveries(p_driver_id uuid, p_delivery_ids uuid[]) returns jsonb language plpgsql as $$
declare
  company uuid;
begin
  select company_id into company from users where id = p_driver_id and status = 'active';
  if company is null then
    raise exception 'This driver can no longer be given deliveries';
  end if;
  if (select count(distinct id) from unnest(p_delivery_ids) id) <> (select count(*) from (
    select from delivery_notes
    where id = any (p_delivery_ids) and company_id = company and status in ('draft', 'pending', 'ready', 'assigned')
    order by id for no key update
  ) assignable) then
    raise exception 'Some of these delivery notes can no longer be assigned. Nothing was assigned.';
  end if;

  update delivery_notes note
  set driver_id = p_driver_id, status = 'assigned', route_sequence = given.place + (
    select coalesce(max(route_sequence), 0) from delivery_notes
    where company_id = company and driver_id = p_driver_id and delivery_date = note.delivery_date
  )
  from (
    select id, row_number() over (partition by delivery_date order by array_position(p_delivery_ids, id)) as place
    from delivery_notes where id = any (p_delivery_ids) and (driver_id is distinct from p_driver_id or status <> 'assigned')
  ) given
  where note.id = given.id;
  return jsonb_build_object('success', true);
end $$;

-- Takes goods out of stock, from the default warehouse first and then from the fullest. Answers the quantity that was missing.
create function internal.take_from_shelves(note delivery_notes, p_product_id uuid, p_quantity numeric, p_actor uuid)
returns numeric language plpgsql as $$
declare
  shelf warehouse_stock;
  lacking numeric := p_quantity;
  taken numeric;
begin
  for shelf in
    select stock.* from warehouse_stock stock join warehouses on warehouses.id = warehouse_id
    where stock.company_id = note.company_id and product_id = p_product_id and quantity_on_hand > 0
    order by is_default desc, quantity_on_hand desc, stock.id for no key update of stock
  loop
    exit when lacking = 0;
    taken := least(lacking, shelf.quantity_on_hand);
    update warehouse_stock set quantity_on_hand = quantity_on_hand - taken,
      quantity_reserved = least(quantity_reserved, quantity_on_hand - taken), last_movement_at = now(), updated_at = now()
    where id = shelf.id;
    insert into inventory_movements (company_id, product_id, warehouse_id, movement_type, quantity, quantity_before,
      quantity_after, reference_type, unit_cost, notes, created_by)
    values (note.company_id, p_product_id, shelf.warehouse_id, 'sale', -taken, shelf.quantity_on_hand,
      shelf.quantity_on_hand - taken, 'delivery_note',
      coalesce((select cost_price from products where id = p_product_id), 0), 'Delivered on ' || note.dn_number, p_actor);
    lacking := lacking - taken;
  end loop;
  return lacking;
end $$;

-- What was delivered leaves the shelves. Of a set the units that are in stock as such go first, and then its pieces. The customer has
-- the goods whatever the count says, so a shortage refuses nothing and leaves the count at zero.
create function internal.issue_delivered_goods(note delivery_notes, p_actor uuid) returns void language plpgsql as $$
declare
  sold record;
  piece bom_components;
  lacking numeric;
begin
  for sold in
    select product_id, is_kit, sum(delivered_quantity) as quantity
    from delivery_note_items line join products on products.id = product_id
    where delivery_note_id = note.id and delivered_quantity > 0 group by 1, 2 order by 1
  loop
    lacking := internal.take_from_shelves(note, sold.product_id, sold.quantity, p_actor);
    continue when lacking = 0 or not sold.is_kit;
    for piece in
      select * from bom_components where parent_product_id = sold.product_id and is_active order by component_product_id
    loop
      perform internal.take_from_shelves(note, piece.component_product_id, lacking * piece.quantity, p_actor);
    end loop;
  end loop;
end $$;

-- Takes the proof of a note in transit, and carries what was delivered into the stock and the order. Without quantities that is all.
create function complete_delivery_note(
  p_company_id uuid, p_dn_id uuid, p_actor uuid, p_items jsonb default null, p_signature_url text default null,
  p_photo_urls text[] default null, p_proof_notes text default null, p_receiver_name text default null,
  p_location_lat double precision default null, p_location_lng double precision default null
) returns jsonb language plpgsql as $$
declare
  note delivery_notes;
begin
  -- Locks the order before the note, as every procedure does that changes its status or payment.
  perform from sales_orders where id = (select sales_order_id from delivery_notes where id = p_dn_id) for no key update;
  select * into note from delivery_notes where id = p_dn_id and company_id = p_company_id for no key update;
  if note.status is distinct from 'in_transit' then
    return jsonb_build_object('success', false, 'error', case when note.id is null then 'Delivery note not found'
      else format('This delivery is not under way: its status is "%s". Tell the office what you handed over', note.status) end);
  elsif exists (
    select from jsonb_to_recordset(p_items) given(item_id uuid, qty numeric)
    left join delivery_note_items line on line.id = item_id and line.delivery_note_id = note.id
    where (qty between 0 and line.ordered_quantity) is not true
  ) then
    return jsonb_build_object('success', false, 'error', 'The delivered quantities do not fit the delivery note');
  end if;

  update delivery_note_items set delivered_quantity = ordered_quantity where delivery_note_id = note.id and p_items is null;
  update delivery_note_items set delivered_quantity = qty
  from jsonb_to_recordset(p_items) given(item_id uuid, qty numeric) where id = item_id;
  update delivery_notes set
    status = case when exists (
      select from delivery_note_items where delivery_note_id = note.id and delivered_quantity < ordered_quantity
    ) then 'partial' else 'delivered' end,
    delivered_at = now(), receiver_name = p_receiver_name, signature_url = p_signature_url, photo_urls = p_photo_urls,
    proof_notes = p_proof_notes, delivery_location_lat = p_location_lat, delivery_location_lng = p_location_lng
  where id = note.id returning * into note;
  perform internal.issue_delivered_goods(note, p_actor);

  update sales_order_items sold set quantity_delivered = quantity_delivered + brought.quantity,
    delivery_status = case when quantity_delivered + brought.quantity >= sold.quantity then 'delivered'
      when delivery_status = 'cancelled' then 'cancelled' else 'partial' end
  from (
    select sales_order_item_id, sum(delivered_quantity) as quantity
    from delivery_note_items where delivery_note_id = note.id group by 1
  ) brought
  where sold.id = sales_order_item_id and brought.quantity > 0;

  update sales_orders set updated_at = now(), status = case
    when exists (select from sales_order_items where order_id = note.sales_order_id and quantity_remaining > 0) then 'partial_delivery'
    else 'delivered' end
  where id = note.sales_order_id and status in ('ready', 'partial_delivery');
  perform internal.open_delivery_note(note.sales_order_id);

  return jsonb_build_object('success', true, 'status', note.status);
end $$;

-- Cash for an order that several legal entities have invoiced pays each of them, the named invoice first.
create function share_out_cash() returns trigger language plpgsql as $$
declare
  part payments := new;
  other record;
  beyond numeric;
begin
  select new.amount - balance_due into beyond from invoices where id = new.invoice_id;
  for other in
    select owed.id, owed.balance_due from invoices named
    cross join lateral internal.invoices_to_pay(coalesce(named.sales_order_id, named.parent_sales_order_id)) owed
    where named.id = new.invoice_id and owed.id <> named.id and owed.balance_due > 0 order by owed.balance_due desc, owed.id
  loop
    exit when beyond <= 0;
    part.id := gen_random_uuid();
    part.invoice_id := other.id;
    part.amount := least(beyond, other.balance_due);
    insert into payments values (part.*);
    new.amount := new.amount - part.amount;
    beyond := beyond - part.amount;
  end loop;
  return new;
end $$;

create trigger share_out_cash before insert on payments
for each row when (new.delivery_note_id is not null and new.status = 'completed') execute function share_out_cash();

-- Cash on delivery counts towards its invoice as the payment is written, corrected or cancelled.
create function count_delivery_payment() returns trigger language plpgsql as $$
declare
  change numeric := case new.status when 'completed' then new.amount else 0 end
    - case old.status when 'completed' then old.amount else 0 end;
begin
  update invoices set paid_amount = paid_amount + change, updated_at = now(), status = case
    when status in ('cancelled', 'refunded') then status when balance_due - change < 0.005 then 'paid'
    when paid_amount + change > 0 then 'partial' else 'unpaid' end
  where id = new.invoice_id and company_id = new.company_id and change <> 0;
  return null;
end $$;

create trigger count_delivery_payment after insert or update of amount, status on payments
for each row when (new.delivery_note_id is not null) execute function count_delivery_payment();

-- A driver has typed another amount than he has, and the office corrects it on his note before the cashier settles it: a payment of the
-- right amount takes the place of the wrong one.
create function correct_collected_cash() returns trigger language plpgsql as $$
begin
  update payments set status = 'cancelled' where delivery_note_id = new.id and status = 'completed';
  insert into payments (company_id, payment_type, entity_type, entity_id, invoice_id, amount, payment_date, payment_method,
    reference_number, notes, is_cod_payment, collected_by_driver, delivery_note_id)
  select company_id, 'received', 'customer', customer_id, id, new.cod_collected_amount,
    internal.company_day(new.company_id, coalesce(new.cod_collected_at, now())), coalesce(new.cod_payment_method, 'cash'),
    'COD-' || left(new.id::text, 8), 'COD payment collected during delivery', true, new.cod_collected_by, new.id
  from invoices where id = new.invoice_id and new.cod_collected_amount > 0;
  return null;
end $$;

create trigger correct_collected_cash after update of cod_collected_amount on delivery_notes
for each row when (old.cod_collected and new.cod_collected and not new.cod_settled
  and new.cod_collected_amount is distinct from old.cod_collected_amount)
execute function correct_collected_cash();

create function get_drivers_with_unsettled_cod(p_company_id uuid) returns jsonb language sql stable as $$
  select coalesce(jsonb_agg(held order by total_unsettled desc, driver_id), '[]') from (
    select driver_id, coalesce(nullif(driver.name, ''), 'Unknown') as driver_name, driver.email as driver_email,
      coalesce(sum(cod_collected_amount), 0) as total_unsettled, count(*) as unsettled_count,
      max(cod_collected_at) as last_collection_at
    from delivery_notes note join users driver on driver.id = driver_id
    where note.company_id = p_company_id and cod_collected and not cod_settled
    group by driver_id, driver.name, driver.email
  ) held
$$;
