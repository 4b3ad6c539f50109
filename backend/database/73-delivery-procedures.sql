-- What the office does around a delivery, and the steps of one that must be whole.

create function delivery_is_open(status text) returns boolean language sql immutable as $$
  select status in ('draft', 'pending', 'ready', 'assigned', 'in_transit')
$$;

-- Goods leave with an invoice: a draft is issued, and an order without any gets one, under the id that a cashier's phone would give
-- it, so that the two make one invoice.
create function issue_invoices(sold sales_orders) returns void language plpgsql as $$
declare
  prefix text := to_char(sold.order_date, '"INV-"YYYY-');
begin
  update invoices set status = 'unpaid', updated_at = now()
  where status = 'draft' and id in (select id from internal.invoices_to_pay(sold.id));
  for attempt in 1..20 loop
    exit when exists (select from internal.invoices_to_pay(sold.id));
    insert into invoices (id, company_id, invoice_number, invoice_date, sales_order_id, customer_id, customer_name, subtotal,
      discount_amount, tax_amount, total, created_by)
    select overlay(overlay(sold.id::text placing '8' from 15) placing lpad(to_hex(count(*)), 4, '0') from 33)::uuid, sold.company_id,
      prefix || to_char((
        select coalesce(max(substr(invoice_number, length(prefix) + 1)::bigint), 0) + 1 from invoices
        where company_id = sold.company_id and invoice_number ~ ('^' || prefix || '\d{1,15}$')), 'FM999999900000'),
      sold.order_date, sold.id, sold.customer_id, (select name from customers where id = sold.customer_id), sold.original_price,
      sold.discount_amount, sold.tax_amount, sold.grand_total, sold.created_by
    from invoices where sold.id in (sales_order_id, parent_sales_order_id)
    on conflict do nothing;
  end loop;
end $$;

-- The driver asks for all that is still due on the order, in one sum. The note names the invoice with the most due.
create function ask_at_the_door(p_order_id uuid) returns void language plpgsql as $$
declare
  due numeric := greatest(round(coalesce(internal.order_due(p_order_id), 0), 2), 0);
  largest invoices;
begin
  -- Before its notes, as a completion locks them.
  perform from sales_orders where id = p_order_id for no key update;
  select * into largest from internal.invoices_to_pay(p_order_id) order by balance_due desc, id limit 1;
  update delivery_notes
  set invoice_id = largest.id, invoice_number = largest.invoice_number, cod_required = due > 0, cod_amount = due, updated_at = now()
  where sales_order_id = p_order_id and not cod_collected and delivery_is_open(status);
end $$;

-- A note for today with all that the order has still to deliver, unless one is open.
create function open_delivery_note(p_order_id uuid, p_note_id uuid default gen_random_uuid()) returns void language plpgsql as $$
declare
  sold sales_orders;
  today date;
begin
  select * into sold from sales_orders where id = p_order_id and status in ('ready', 'partial_delivery') for no key update;
  if not found or exists (
    select from delivery_notes where sales_order_id = sold.id and delivery_is_open(status)
  ) then
    return;
  end if;
  today := (now() at time zone company_zone(sold.company_id))::date;
  perform issue_invoices(sold);

  insert into delivery_notes (id, company_id, dn_number, customer_id, sales_order_id, delivery_date, shipping_address, customer_lat,
    customer_lng, notes, package_count)
  values (p_note_id, sold.company_id,
    to_char(today, '"DN-"YYYY-') || to_char(next_number(sold.company_id, 'delivery_note'), 'FM999999900000'),
    sold.customer_id, sold.id, today, sold.shipping_address, sold.delivery_lat, sold.delivery_lng, sold.notes,
    (select ceil(sum(quantity_remaining)) from sales_order_items where order_id = sold.id));

  insert into delivery_note_items (delivery_note_id, sales_order_item_id, product_id, custom_product_id, description, ordered_quantity)
  select p_note_id, id, product_id, custom_product_id, name, quantity_remaining
  from sales_order_items where order_id = sold.id and quantity_remaining > 0 order by created_at, id;
  perform ask_at_the_door(sold.id);
end $$;

create function note_ready_order() returns trigger language plpgsql as $$
begin
  perform open_delivery_note(new.id);
  return null;
end $$;

create trigger note_ready_order after update of status on sales_orders
for each row when (new.status = 'ready' and old.status <> 'ready') execute function note_ready_order();

-- What could not be handed over goes back to the dispatcher.
create function note_failed_delivery() returns trigger language plpgsql as $$
begin
  perform open_delivery_note(new.sales_order_id);
  return null;
end $$;

create trigger note_failed_delivery after update of status on delivery_notes
for each row when (new.status = 'failed' and old.status <> 'failed') execute function note_failed_delivery();

-- Nobody drives these goods any more, or asks for their money.
create function recall_notes(p_order_id uuid) returns void language sql as $$
  update delivery_notes set status = 'cancelled', cod_required = false, cod_amount = 0, updated_at = now()
  where sales_order_id = p_order_id and delivery_is_open(status)
$$;

create function recall_cancelled_order() returns trigger language plpgsql as $$
begin
  perform recall_notes(new.id);
  return null;
end $$;

create trigger recall_cancelled_order after update of status on sales_orders
for each row when (new.status = 'cancelled' and old.status <> 'cancelled') execute function recall_cancelled_order();

-- Whoever calls an order delivered by hand has handed over what no driver has on his way: it leaves the stock, and nobody drives it.
-- What is still due stays with the invoice.
create function hand_over_the_rest() returns trigger language plpgsql as $$
declare
  note delivery_notes;
begin
  for note in
    select * from delivery_notes where sales_order_id = new.id and delivery_is_open(status) order by id for no key update
  loop
    if note.status = 'in_transit' then
      raise exception '% is on its way. The order is delivered once its driver has completed it.', note.dn_number;
    end if;
    update delivery_notes set status = 'in_transit', cod_required = false, cod_amount = 0 where id = note.id;
    perform complete_delivery_note(note.company_id, note.id, null, (
      select jsonb_agg(jsonb_build_object('item_id', id, 'qty', ordered_quantity))
      from delivery_note_items where delivery_note_id = note.id));
  end loop;
  return null;
end $$;

create trigger hand_over_the_rest after update of status on sales_orders
for each row when (new.status = 'delivered' and old.status <> 'delivered') execute function hand_over_the_rest();

-- What the customer pays in the showroom meanwhile is not asked for again at the door.
create function follow_invoice_balance() returns trigger language plpgsql as $$
begin
  perform ask_at_the_door(coalesce(new.sales_order_id, new.parent_sales_order_id));
  return null;
end $$;

create trigger follow_invoice_balance after insert or update of balance_due, status on invoices
for each row execute function follow_invoice_balance();

-- All of the notes or none. They join the end of the driver's day, in the order given. Whoever tells which drivers he saw on them
-- takes none from a driver whom a colleague has chosen since.
create function assign_driver_to_deliveries(p_driver_id uuid, p_delivery_ids uuid[], p_seen_drivers uuid[] default null)
returns jsonb language plpgsql as $$
declare
  company uuid;
  taken text;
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
  select format('%s was given to %s meanwhile', dn_number, coalesce(driver.name, 'another driver')) into taken
  from delivery_notes note join users driver on driver.id = driver_id
  where note.id = any (p_delivery_ids) and driver_id <> p_driver_id and p_seen_drivers is not null
    and driver_id is distinct from p_seen_drivers[array_position(p_delivery_ids, note.id)]
  order by dn_number limit 1;
  if found then
    raise exception '%. Nothing was assigned. Go back to choose again.', taken;
  end if;

  update delivery_notes note
  set driver_id = p_driver_id, status = 'assigned', updated_at = now(), route_sequence = given.place + (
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

-- What was delivered leaves the shelves, a set as its pieces: the default warehouse first, then the fullest. The customer has the
-- goods whatever the count says, so a shortage refuses nothing and leaves the count at zero. What was booked before has left already.
create function issue_delivered_goods(note delivery_notes, booked jsonb) returns void language plpgsql as $$
declare
  brought record;
  shelf warehouse_stock;
  due numeric;
  taken numeric;
begin
  for brought in
    select products.id as product_id, products.cost_price,
      sum((delivered_quantity - (booked ->> line.id::text)::numeric) * coalesce(piece.quantity, 1)) as quantity
    from delivery_note_items line join products sold on sold.id = line.product_id
    left join bom_components piece on parent_product_id = sold.id and is_kit and piece.is_active
    join products on products.id = coalesce(component_product_id, sold.id)
    where delivery_note_id = note.id and delivered_quantity > 0 group by 1, 2 order by 1
  loop
    due := brought.quantity;
    for shelf in
      select stock.* from warehouse_stock stock join warehouses on warehouses.id = warehouse_id
      where stock.company_id = note.company_id and product_id = brought.product_id and quantity_on_hand > 0
      order by is_default desc, quantity_on_hand desc, stock.id for no key update of stock
    loop
      taken := least(due, shelf.quantity_on_hand);
      update warehouse_stock set quantity_on_hand = quantity_on_hand - taken,
        quantity_reserved = least(quantity_reserved, quantity_on_hand - taken), last_movement_at = now(), updated_at = now()
      where id = shelf.id;
      insert into inventory_movements (company_id, product_id, warehouse_id, movement_type, quantity, quantity_before,
        quantity_after, reference_type, reference_id, unit_cost, notes, created_by)
      values (note.company_id, shelf.product_id, shelf.warehouse_id, 'sale', -taken, shelf.quantity_on_hand,
        shelf.quantity_on_hand - taken, 'delivery_note', note.id, coalesce(brought.cost_price, 0), 'Delivered on ' || note.dn_number,
        note.delivered_by);
      due := due - taken;
      exit when due = 0;
    end loop;
  end loop;
end $$;

-- What was marked at the door is final once the note is completed or given up, also on a screen that was left open.
create function keep_delivered_quantities() returns trigger language plpgsql as $$
begin
  if exists (select from delivery_notes where id = new.delivery_note_id and not delivery_is_open(status)) then
    raise exception 'This delivery is closed: its quantities can no longer be changed';
  end if;
  return new;
end $$;

create trigger keep_delivered_quantities before update of delivered_quantity on delivery_note_items
for each row execute function keep_delivered_quantities();

-- What a proof brings of each line, and what a colleague has booked of it before. Without quantities that is all, unless the driver has
-- marked what it was.
create function goods_brought(note delivery_notes, p_items jsonb) returns table (line_id uuid, sold_id uuid, qty numeric, booked numeric)
language sql stable as $$
  with lines as (
    select *, case when note.status = 'partial' then delivered_quantity else 0 end as booked from delivery_note_items
    where delivery_note_id = note.id
  )
  select id, sales_order_item_id, coalesce(
    (select max(qty) from jsonb_to_recordset(p_items) given(item_id uuid, qty numeric) where item_id = line.id),
    case when p_items is null and not exists (select from lines where delivered_quantity > lines.booked) then ordered_quantity
      else delivered_quantity end), booked
  from lines line
$$;

-- Takes the proof of a note in transit, once, and carries what was delivered into the stock and the order. A driver without a network
-- can also hand over what the office has reported as failed, or booked in part, meanwhile: then the goods don't go out again.
create function complete_delivery_note(
  p_company_id uuid, p_dn_id uuid, p_actor uuid, p_items jsonb default null, p_signature_url text default null,
  p_photo_urls text[] default null, p_proof_notes text default null, p_receiver_name text default null,
  p_location_lat double precision default null, p_location_lng double precision default null
) returns jsonb language plpgsql as $$
declare
  note delivery_notes;
  refusal text;
  brought jsonb;
  booked jsonb;
begin
  -- The order first, as whoever moves it on or pays it does: its other notes wait too.
  perform from sales_orders where id = (select sales_order_id from delivery_notes where id = p_dn_id) for no key update;
  select * into note from delivery_notes where id = p_dn_id and company_id = p_company_id for no key update;
  refusal := case
    when note.id is null then 'Delivery note not found'
    when note.status = 'delivered' or note.status = 'partial' and (
      note.driver_id = p_actor and note.delivered_by is distinct from p_actor and note.signature_url is null
      and (select bool_and(qty >= goods.booked) and bool_or(qty > goods.booked) from goods_brought(note, p_items) goods)
    ) is not true then 'This delivery is already completed'
    when note.status in ('cancelled', 'returned') then 'This delivery was ' || note.status
    when exists (select from sales_orders where id = note.sales_order_id and status = 'cancelled') then 'This order was cancelled'
    when note.status in ('failed', 'partial') and exists (
      select from goods_brought(note, p_items) goods join sales_order_items sold on sold.id = sold_id
      where qty - goods.booked > quantity_remaining
    ) then 'This delivery was reported as failed, and its goods were delivered since'
    when note.status not in ('in_transit', 'failed', 'partial') then 'This delivery has not been started'
    when exists (
      select from jsonb_to_recordset(coalesce(p_items, '[]')) given(item_id uuid, qty numeric)
      left join delivery_note_items line on line.id = item_id and line.delivery_note_id = note.id
      where (qty between 0 and line.ordered_quantity) is not true
    ) then 'The delivered quantities do not fit the delivery note'
  end;
  if refusal is not null then
    return jsonb_build_object('success', false, 'error', refusal);
  end if;
  select jsonb_object_agg(line_id, qty), jsonb_object_agg(line_id, goods.booked) into brought, booked
  from goods_brought(note, p_items) goods;
  if note.status <> 'in_transit' then
    perform recall_notes(note.sales_order_id);
    update delivery_notes set status = 'in_transit' where id = note.id;
  end if;

  update delivery_note_items set delivered_quantity = (brought ->> id::text)::numeric where delivery_note_id = note.id;
  update delivery_notes set
    status = case when exists (
      select from delivery_note_items where delivery_note_id = note.id and delivered_quantity < ordered_quantity
    ) then 'partial' else 'delivered' end,
    delivered_at = now(), delivered_by = p_actor, receiver_name = p_receiver_name, signature_url = p_signature_url,
    photo_urls = p_photo_urls, proof_notes = p_proof_notes, delivery_location_lat = p_location_lat,
    delivery_location_lng = p_location_lng, updated_at = now()
  where id = note.id returning * into note;
  perform issue_delivered_goods(note, booked);

  update sales_order_items sold set quantity_delivered = quantity_delivered + brought.quantity, updated_at = now(),
    delivery_status = case when quantity_delivered + brought.quantity >= sold.quantity then 'delivered' else 'partial' end
  from (
    select sales_order_item_id, sum(delivered_quantity - (booked ->> id::text)::numeric) as quantity
    from delivery_note_items where delivery_note_id = note.id group by 1
  ) brought
  where sold.id = sales_order_item_id and brought.quantity > 0;

  update sales_orders set updated_at = now(), status = case
    when exists (select from sales_order_items where order_id = note.sales_order_id and quantity_remaining > 0) then 'partial_delivery'
    else 'delivered' end
  where id = note.sales_order_id and status in ('ready', 'partial_delivery');
  perform open_delivery_note(note.sales_order_id);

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

-- Cash on delivery counts towards its invoice as the payment is written.
create function count_delivery_payment() returns trigger language plpgsql as $$
begin
  update invoices set paid_amount = paid_amount + new.amount, updated_at = now(), status = case
    when status in ('cancelled', 'refunded') then status when balance_due - new.amount < 0.005 then 'paid' else 'partial' end
  where id = new.invoice_id and company_id = new.company_id;
  return null;
end $$;

create trigger count_delivery_payment after insert on payments
for each row when (new.delivery_note_id is not null and new.status = 'completed') execute function count_delivery_payment();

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

-- A cashier takes over the cash of these notes, all or none, and the history gets its row. Asked again under the same id it only
-- tells whether this was recorded: `recorded` holds what was settled under that id instead.
create function settle_driver_cash(
  p_id uuid, p_company_id uuid, p_driver_id uuid, p_settled_by uuid, p_note_ids uuid[], p_amount numeric, p_reference text, p_notes text
) returns jsonb language plpgsql as $$
declare
  known cod_settlements;
  held numeric[];
begin
  -- Two cashiers, or two tries, wait for each other here.
  select array_agg(case when cod_settled then null else coalesce(cod_collected_amount, 0) end) into held from (
    select * from delivery_notes
    where id = any (p_note_ids) and company_id = p_company_id and driver_id = p_driver_id and cod_collected
    order by id for no key update
  ) chosen;
  select * into known from cod_settlements where id = p_id;
  if found then
    return jsonb_build_object('success', true) || case
      when (known.driver_id, known.reference_number, known.notes) is not distinct from (p_driver_id, p_reference, p_notes)
        and known.collections_count = cardinality(p_note_ids) and known.collections_count = (
          select count(*) from delivery_notes where id = any (p_note_ids) and cod_settled_at = known.settled_at)
      then '{}' else jsonb_build_object('recorded', known) end;
  elsif cardinality(held) is distinct from cardinality(p_note_ids) or array_position(held, null) is not null
    or (select round(sum(amount), 2) from unnest(held) amount) is distinct from round(p_amount, 2)
  then
    return jsonb_build_object('success', false);
  end if;

  insert into cod_settlements (id, company_id, driver_id, settled_amount, collections_count, reference_number, settled_by, notes)
  values (p_id, p_company_id, p_driver_id, round(p_amount, 2), cardinality(p_note_ids), p_reference, p_settled_by, p_notes);
  update delivery_notes set cod_settled = true, cod_settled_at = now(), cod_settled_by = p_settled_by,
    cod_settlement_reference = p_reference, updated_at = now()
  where id = any (p_note_ids);
  return jsonb_build_object('success', true);
end $$;
