-- How a quote becomes a sales order.

-- The discount of a whole line. A percentage wins over the amount per unit.
create function internal.quote_line_discount(p_gross numeric, p_percentage numeric, p_amount_per_unit numeric, p_quantity numeric)
returns numeric language sql immutable as $$
  select least(greatest(
    case when coalesce(p_percentage, 0) <> 0 then p_gross * p_percentage / 100
      else coalesce(p_amount_per_unit, 0) * p_quantity end,
    0), p_gross)
$$;

-- The made-to-order item that purchasing buys for a line which was written by hand.
create function internal.add_custom_product_for(line quote_items, p_company_id uuid, p_created_by uuid)
returns uuid language sql as $$
  insert into custom_products (
    company_id, name, sku, description, supplier_id, cost_price, selling_price, estimated_delivery_days,
    category_id, subcategory_id, material_id, finish_id, specifications, created_by
  )
  values (
    p_company_id, line.name, line.sku, line.description, line.supplier_id, coalesce(line.cost_price, 0), line.unit_price,
    coalesce(nullif(line.estimated_delivery_days, 0), 30),
    line.category_id, line.subcategory_id, line.material_id, line.finish_id,
    jsonb_strip_nulls(jsonb_build_object(
      'color', line.color, 'dimensions', line.dimensions, 'notes', line.custom_instructions
    )) || case jsonb_typeof(line.specifications)
      when 'object' then line.specifications
      when 'string' then jsonb_build_object('notes', line.specifications)
      else '{}' end,
    p_created_by
  )
  returning id
$$;

-- Rounds to cents. The phone's arithmetic can give 64.95499999999999 for 64.955, which is rounded up like it.
create function internal.in_cents(amount numeric) returns numeric language sql immutable as $$
  select round(round(amount, 8), 2)
$$;

-- The quote's discount in cents, so that the order asks for the quotation's total: adjusted by a cent where that would otherwise differ, and
-- raised by what the office has rounded off.
create function internal.quote_discount_in_cents(quote quotes) returns numeric language sql immutable as $$
  select case when quote.discount_amount <> 0 and abs(rest - quote.discount_amount) < 0.015
    or quote.grand_total > 0 and rest - quote.discount_amount >= 0.015 then rest
    else internal.in_cents(quote.discount_amount) end
  from (select internal.in_cents(quote.original_price) + internal.in_cents(quote.tax_amount) + internal.in_cents(quote.freight_charges)
    - internal.in_cents(quote.grand_total)) as parts (rest)
$$;

-- Rounds the lines' amounts (own) to cents so that they add up to exactly the quote's total, as shareOut does on the phone. When the
-- quote has more than its lines, such as a tax that only its own rate brings, the rest is shared out in proportion to room. The last
-- line with an amount takes the cent that rounding leaves.
create function internal.share_out(total numeric, own numeric[], room numeric[]) returns numeric[] language sql immutable as $$
  with lines as (
    select position, amount, space, sum(amount) over () as owned, total - sum(amount) over () as missing
    from unnest(own, room) with ordinality as line (amount, space, position)
  ), weighed as (
    select *, case when missing > 0 then space else amount end as weight from lines
  ), exact as (
    select position, amount + case when sum(weight) over () > 0 and (abs(missing) >= 0.015 or owned = 0)
      then missing * weight / sum(weight) over () else 0 end as amount
    from weighed
  ), running as (
    select position, case when position >= max(position) filter (where amount > 0) over () then total
      else least(internal.in_cents(sum(amount) over (order by position)), total) end as so_far
    from exact
  )
  select array(select so_far - lag(so_far, 1, 0) over (order by position) from running order by position)
$$;

-- Where the driver finds the customer, in the words in which the quote's form shows it (`wholeAddress`).
create function internal.delivery_place(quote quotes) returns text language sql immutable as $$
  select case when quote.delivery_type <> 'delivery' then 'Customer pickup' else nullif(concat_ws(', ',
    quote.delivery_flat_no, quote.delivery_building_name,
    case when quote.delivery_floor ~ '^\w{1,4}$' then 'Floor ' || quote.delivery_floor else quote.delivery_floor end,
    quote.delivery_address, quote.delivery_landmark, (
      select string_agg(part, ', ' order by place)
      from unnest(array[quote.delivery_area, quote.delivery_city, quote.delivery_pincode]) with ordinality region (part, place)
      where strpos(coalesce(quote.delivery_address, ''), part) = 0
    )
  ), '') end
$$;

-- Makes the one sales order of a quote and answers its id. A refusal is a code, with what is known about the quote as JSON
-- in the details. The branch and the customer's own order number are taken, since clients send them, and not kept.
create function convert_quote_to_order_atomic(
  p_quote_id uuid, p_company_id uuid, p_created_by uuid default null, p_branch_id uuid default null,
  p_expected_delivery_date date default null, p_customer_po_number text default null
) returns uuid language plpgsql as $$
declare
  quote quotes;
  made sales_orders;
  company companies;
  today date;
  prices numeric[];
  discounts numeric[];
  taxes numeric[];
  taxed_by_header boolean;
begin
  -- Of two phones the second waits here, and then finds the quote converted.
  select * into quote from quotes where id = p_quote_id and company_id = p_company_id for update;
  if not found then
    raise exception 'QUOTE_NOT_FOUND';
  end if;
  select * into made from sales_orders where quote_id = quote.id;
  if found or quote.status = 'converted' then
    raise exception 'QUOTE_ALREADY_CONVERTED' using detail = json_build_object(
      'order_id', made.id, 'order_number', made.order_number, 'status', quote.status
    );
  end if;
  if quote.discount_approval_status = 'pending_approval' then
    raise exception 'QUOTE_DISCOUNT_PENDING' using detail = json_build_object('status', quote.status);
  elsif quote.discount_approval_status = 'rejected' then
    raise exception 'QUOTE_DISCOUNT_REJECTED' using detail = json_build_object('status', quote.status);
  elsif not internal.quote_is_open(quote.status) then
    raise exception 'QUOTE_NOT_CONVERTIBLE' using detail = json_build_object('status', quote.status);
  end if;

  select * into company from companies where id = p_company_id;
  today := internal.company_day(p_company_id, now());

  -- An order is paid to the last coin, so its amounts are rounded first and then added up.
  insert into sales_orders (
    company_id, order_number, order_date, quote_id, customer_id, status,
    original_price, discount_amount, tax_amount, freight_charges, expected_delivery_date,
    shipping_address, delivery_lat, delivery_lng, notes, created_by, sales_representative_id
  )
  values (
    p_company_id, internal.next_order_number(p_company_id, extract(year from today)::integer), today, quote.id,
    quote.customer_id, 'confirmed',
    internal.in_cents(quote.original_price), internal.quote_discount_in_cents(quote), internal.in_cents(quote.tax_amount),
    internal.in_cents(quote.freight_charges), coalesce(p_expected_delivery_date, quote.expected_delivery_date),
    internal.delivery_place(quote), case quote.delivery_type when 'delivery' then quote.delivery_latitude end,
    case quote.delivery_type when 'delivery' then quote.delivery_longitude end, quote.notes,
    coalesce(p_created_by, quote.created_by), coalesce(quote.created_by, p_created_by)
  )
  returning * into made;
  update sales_orders
  set taxable_amount = original_price - discount_amount,
    grand_total = original_price - discount_amount + tax_amount + freight_charges,
    final_price = original_price - discount_amount + tax_amount + freight_charges
  where id = made.id;

  -- The lines come to exactly the order's amounts, since invoices are made from them.
  select array_agg(gross order by position), array_agg(discount order by position),
    array_agg(coalesce(line.tax_amount, 0) order by position), made.tax_amount > 0 and coalesce(sum(line.tax_amount), 0) = 0
  into prices, discounts, taxes, taxed_by_header
  from jsonb_array_elements(quote.items) with ordinality as item (fields, position)
  cross join lateral jsonb_populate_record(null::quote_items, item.fields) as line
  cross join lateral (select line.unit_price * line.quantity) as price (gross)
  cross join lateral internal.quote_line_discount(gross, line.discount_percentage, line.discount_amount, line.quantity) as discount;
  discounts := internal.share_out(made.discount_amount, discounts, array(select p - d from unnest(prices, discounts) as line (p, d)));
  prices := internal.share_out(made.original_price, prices, prices);
  taxes := internal.share_out(made.tax_amount, taxes, array(select p - d from unnest(prices, discounts) as line (p, d)));

  with rounded as (
    select position, line, prices[position] as gross, discounts[position] as discount, taxes[position] as tax
    from jsonb_array_elements(quote.items) with ordinality as item (fields, position)
    cross join lateral jsonb_populate_record(null::quote_items, item.fields) as line
  )
  insert into sales_order_items (
    company_id, order_id, product_id, custom_product_id, name, sku, description, image_url, quantity, unit_price,
    cost_price, discount_percentage, discount_amount, tax_percentage, tax_amount, taxable_amount, final_price, notes,
    supplier_id, supplier_name, operating_company_id, created_at
  )
  select
    p_company_id, made.id, (line).product_id,
    case
      when (line).custom_product_id is not null then (line).custom_product_id
      when (line).product_id is null and coalesce((line).is_custom, true)
        then internal.add_custom_product_for(line, p_company_id, coalesce(p_created_by, quote.created_by))
    end,
    (line).name, (line).sku, (line).description, product.image_url, (line).quantity, (line).unit_price,
    coalesce((line).cost_price, 0), coalesce((line).discount_percentage, 0), discount,
    case when taxed_by_header then quote.tax_percentage else coalesce((line).tax_percentage, 0) end,
    tax, gross - discount, gross - discount + tax, (line).custom_instructions,
    (line).supplier_id, coalesce((line).supplier_name, supplier.name),
    case when company.multi_entity_enabled then coalesce(
      supplier.operating_company_id,
      supplier_group.operating_company_id,
      (select id from operating_companies where company_id = p_company_id and is_default and is_active limit 1)
    ) end,
    -- Keeps the lines in the order of the quote.
    now() + position * interval '1 microsecond'
  from rounded
  left join products product on product.id = (line).product_id
  left join suppliers supplier on supplier.id = (line).supplier_id
  left join supplier_groups supplier_group on supplier_group.id = supplier.supplier_group_id
  order by position;

  update quotes set status = 'converted', updated_at = now() where id = quote.id;
  return made.id;
end $$;
