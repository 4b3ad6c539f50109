-- Quotes, sales orders and the numbers they carry.

-- Such as SO-2026-00042. Another taker waits until this transaction ends, so no number comes twice.
create function next_order_number(p_company_id uuid, p_year integer) returns text language sql as $$
  insert into number_sequences as counter (company_id, sequence_type, prefix, current_number)
  values (p_company_id, 'sales_order', 'SO-', 1)
  on conflict (company_id, sequence_type) do update
    set current_number = coalesce(counter.current_number, 0) + 1, updated_at = now()
  returning coalesce(prefix, 'SO-') || to_char(p_year, 'FM0000') || '-' || to_char(current_number, 'FM999999900000')
$$;

create table quotes (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  quote_number text not null,
  quote_date date not null default current_date,
  valid_until date,
  customer_id uuid references customers,
  customer_name text,
  items jsonb not null default '[]',
  original_price numeric not null default 0,
  discount_amount numeric not null default 0,
  taxable_amount numeric not null default 0,
  tax_percentage numeric not null default 0,
  tax_amount numeric not null default 0,
  freight_charges numeric not null default 0,
  grand_total numeric not null default 0,
  final_price numeric not null default 0,
  status text not null default 'draft',
  discount_approval_status text,
  -- An approval that was asked for earlier was about other lines.
  lines_changed_at timestamptz,
  notes text,
  created_by uuid references users,
  opportunity_id uuid references sales_opportunities,
  sent_via text,
  delivery_type text not null default 'pickup',
  delivery_address text,
  delivery_floor text,
  delivery_mobile text,
  delivery_building_name text,
  delivery_flat_no text,
  delivery_landmark text,
  delivery_area text,
  delivery_city text,
  delivery_pincode text,
  delivery_latitude double precision,
  delivery_longitude double precision,
  expected_delivery_date date,
  delivery_notes text,
  cancelled_at timestamptz,
  cancelled_by uuid,
  cancellation_reason text,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (company_id, quote_number)
);

create index on quotes (company_id, created_at desc, id desc);
create index on quotes (company_id, status, created_at desc, id desc);
create index on quotes (company_id, created_by, status, created_at desc);
create index on quotes (company_id, quote_date);
create index on quotes (customer_id, created_at desc);

create function number_new_quote() returns trigger language plpgsql as $$
begin
  new.quote_number := 'QT-' || to_char(new.quote_date, 'YYYY') || '-'
    || to_char(next_number(new.company_id, 'quote'), 'FM999999900000');
  return new;
end $$;

create trigger number_new_quote before insert on quotes
for each row when (new.quote_number is null) execute function number_new_quote();

create function note_changed_lines() returns trigger language plpgsql as $$
begin
  new.lines_changed_at := now();
  return new;
end $$;

create trigger note_changed_lines before update of items on quotes
for each row when (new.items is distinct from old.items) execute function note_changed_lines();

-- The lines as the quote was first written. A later edit changes quotes.items only.
create table quote_items (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  quote_id uuid not null references quotes on delete cascade,
  product_id uuid references products,
  custom_product_id uuid references custom_products,
  is_custom boolean not null default false,
  name text not null,
  sku text,
  description text,
  quantity numeric not null,
  unit_price numeric not null,
  cost_price numeric not null default 0,
  discount_percentage numeric not null default 0,
  discount_amount numeric not null default 0,
  tax_percentage numeric not null default 0,
  tax_amount numeric not null default 0,
  taxable_amount numeric not null default 0,
  final_price numeric not null default 0,
  supplier_id uuid references suppliers,
  supplier_name text,
  category_id uuid,
  subcategory_id uuid,
  material_id uuid,
  finish_id uuid,
  color text,
  dimensions text,
  specifications jsonb,
  custom_instructions text,
  estimated_delivery_days integer,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create index on quote_items (quote_id);
create index on quote_items (company_id, product_id);

create table sales_orders (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  order_number text not null,
  order_date date not null default current_date,
  -- A quote becomes one order at most.
  quote_id uuid unique references quotes,
  customer_id uuid references customers,
  business_model_id uuid,
  branch_id uuid,
  customer_po_number text,
  status text not null default 'draft',
  payment_status text not null default 'unpaid',
  original_price numeric not null default 0,
  discount_amount numeric not null default 0,
  waived_amount numeric not null default 0,
  taxable_amount numeric not null default 0,
  tax_amount numeric not null default 0,
  freight_charges numeric not null default 0,
  insurance_charges numeric not null default 0,
  order_other_charges jsonb,
  grand_total numeric not null default 0,
  final_price numeric not null default 0,
  expected_delivery_date date,
  shipping_address text,
  delivery_lat double precision,
  delivery_lng double precision,
  notes text,
  created_by uuid references users,
  sales_representative_id uuid references users,
  updated_by uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (company_id, order_number)
);

create index on sales_orders (company_id, created_at desc, id desc);
create index on sales_orders (company_id, status, created_at desc, id desc);
create index on sales_orders (company_id, order_date);
create index on sales_orders (company_id, sales_representative_id, created_at desc);
create index on sales_orders (company_id, created_by, created_at desc);
create index on sales_orders (company_id, payment_status, order_date desc);
create index on sales_orders (customer_id, created_at desc);

create table sales_order_items (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  order_id uuid not null references sales_orders on delete cascade,
  product_id uuid references products,
  custom_product_id uuid references custom_products,
  name text not null,
  sku text,
  description text,
  image_url text,
  quantity numeric not null,
  quantity_delivered numeric not null default 0,
  quantity_remaining numeric generated always as (quantity - quantity_delivered) stored,
  unit_price numeric not null default 0,
  cost_price numeric not null default 0,
  discount_percentage numeric not null default 0,
  discount_amount numeric not null default 0,
  tax_percentage numeric not null default 0,
  tax_amount numeric not null default 0,
  taxable_amount numeric not null default 0,
  final_price numeric not null default 0,
  notes text,
  supplier_id uuid references suppliers,
  supplier_name text,
  operating_company_id uuid,
  item_type text generated always as (case when custom_product_id is null then 'product' else 'custom' end) stored,
  fulfillment_status text,
  delivery_status text not null default 'pending',
  -- Where a made-to-order line stands with its supplier.
  purchase_order_created boolean not null default false,
  purchase_order_id uuid,
  purchase_order_item_id uuid,
  po_created_at timestamptz,
  goods_received boolean not null default false,
  received_qty numeric not null default 0,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create index on sales_order_items (order_id);
create index on sales_order_items (company_id, product_id);
create index on sales_order_items (company_id, created_at desc) where custom_product_id is not null;

-- The discount of a whole line. A percentage wins over the amount per unit.
create function quote_line_discount(p_gross numeric, p_percentage numeric, p_amount_per_unit numeric, p_quantity numeric)
returns numeric language sql immutable as $$
  select least(greatest(
    case when coalesce(p_percentage, 0) <> 0 then p_gross * p_percentage / 100
      else coalesce(p_amount_per_unit, 0) * p_quantity end,
    0), p_gross)
$$;

-- The made-to-order item that purchasing buys for a line which was written by hand.
create function add_custom_product_for(line quote_items, p_company_id uuid, p_created_by uuid)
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

-- Makes the one sales order of a quote and answers its id. A refusal is a code, with what is known about the quote as JSON
-- in the details.
create function convert_quote_to_order_atomic(
  p_quote_id uuid, p_company_id uuid, p_created_by uuid default null, p_branch_id uuid default null,
  p_expected_delivery_date date default null, p_customer_po_number text default null
) returns uuid language plpgsql as $$
declare
  quote quotes;
  made sales_orders;
  company companies;
  today date;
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
  elsif quote.status not in ('draft', 'revised', 'sent', 'viewed', 'accepted') then
    raise exception 'QUOTE_NOT_CONVERTIBLE' using detail = json_build_object('status', quote.status);
  end if;

  select * into company from companies where id = p_company_id;
  today := (now() at time zone coalesce(nullif(company.timezone, ''), 'UTC'))::date;

  -- An order is paid to the last coin, so its amounts are rounded first and then added up.
  insert into sales_orders (
    company_id, order_number, order_date, quote_id, customer_id, branch_id, customer_po_number, status,
    original_price, discount_amount, tax_amount, freight_charges, expected_delivery_date,
    shipping_address, delivery_lat, delivery_lng, notes, created_by, sales_representative_id
  )
  values (
    p_company_id, next_order_number(p_company_id, extract(year from today)::integer), today, quote.id,
    quote.customer_id, p_branch_id, p_customer_po_number, 'confirmed',
    round(quote.original_price, 2), round(quote.discount_amount, 2), round(quote.tax_amount, 2),
    round(quote.freight_charges, 2), coalesce(p_expected_delivery_date, quote.expected_delivery_date),
    case quote.delivery_type when 'delivery' then nullif(
      concat_ws(', ', quote.delivery_flat_no, quote.delivery_building_name, quote.delivery_address), '') end,
    quote.delivery_latitude, quote.delivery_longitude, quote.notes, coalesce(p_created_by, quote.created_by),
    coalesce(quote.created_by, p_created_by)
  )
  returning * into made;
  update sales_orders
  set taxable_amount = original_price - discount_amount,
    grand_total = original_price - discount_amount + tax_amount + freight_charges,
    final_price = original_price - discount_amount + tax_amount + freight_charges
  where id = made.id;

  insert into sales_order_items (
    company_id, order_id, product_id, custom_product_id, name, sku, description, image_url, quantity, unit_price,
    cost_price, discount_percentage, discount_amount, tax_percentage, tax_amount, taxable_amount, final_price, notes,
    supplier_id, supplier_name, operating_company_id, created_at
  )
  select
    p_company_id, made.id, line.product_id,
    case
      when line.custom_product_id is not null then line.custom_product_id
      when line.product_id is null and coalesce(line.is_custom, true)
        then add_custom_product_for(line, p_company_id, coalesce(p_created_by, quote.created_by))
    end,
    line.name, line.sku, line.description, product.image_url, line.quantity, line.unit_price,
    coalesce(line.cost_price, 0), coalesce(line.discount_percentage, 0), round(discount, 2),
    coalesce(line.tax_percentage, 0), round(coalesce(line.tax_amount, 0), 2), round(gross, 2) - round(discount, 2),
    round(gross, 2) - round(discount, 2) + round(coalesce(line.tax_amount, 0), 2), line.custom_instructions,
    line.supplier_id, coalesce(line.supplier_name, supplier.name),
    case when company.multi_entity_enabled then coalesce(
      supplier.operating_company_id,
      supplier_group.operating_company_id,
      (select id from operating_companies where company_id = p_company_id and is_default and is_active limit 1)
    ) end,
    -- Keeps the lines in the order of the quote.
    now() + position * interval '1 microsecond'
  from jsonb_array_elements(quote.items) with ordinality as item (fields, position)
  cross join lateral jsonb_populate_record(null::quote_items, item.fields) as line
  cross join lateral (select line.unit_price * line.quantity) as price (gross)
  cross join lateral quote_line_discount(gross, line.discount_percentage, line.discount_amount, line.quantity) as discount
  left join products product on product.id = line.product_id
  left join suppliers supplier on supplier.id = line.supplier_id
  left join supplier_groups supplier_group on supplier_group.id = supplier.supplier_group_id
  order by position;

  update quotes set status = 'converted', updated_at = now() where id = quote.id;
  return made.id;
end $$;
