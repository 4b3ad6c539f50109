-- Quotes, sales orders and the numbers they carry.

-- Such as SO-2026-00042. A company may have a prefix of its own.
create function internal.next_order_number(p_company_id uuid, p_year integer) returns text language sql as $$
  select internal.next_code(p_company_id, 'sales_order', coalesce((
    select prefix from number_sequences where company_id = p_company_id and sequence_type = 'sales_order'
  ), 'SO-') || to_char(p_year, 'FM0000-'), 'sales_orders', 'order_number')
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

create function internal.number_new_quote() returns trigger language plpgsql as $$
begin
  new.quote_number := internal.next_code(new.company_id, 'quote', to_char(new.quote_date, '"QT-"YYYY-'), 'quotes', 'quote_number');
  return new;
end $$;

create trigger number_new_quote before insert on quotes
for each row when (new.quote_number is null) execute function internal.number_new_quote();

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
  estimated_delivery_days integer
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
  -- What is still to be delivered: nothing of a line that the office has called off.
  quantity_remaining numeric generated always as (
    case when delivery_status = 'cancelled' then 0 else quantity - quantity_delivered end
  ) stored,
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
  received_qty numeric default 0,
  created_at timestamptz not null default now()
);

create index on sales_order_items (order_id);
create index on sales_order_items (company_id, product_id);
create index on sales_order_items (company_id, created_at desc) where custom_product_id is not null;

-- A cancelled quote leaves its approvers nothing to decide, and changed lines may no longer have the discounts that they were asked about.
create function internal.close_quote_requests() returns trigger language plpgsql as $$
begin
  perform internal.end_open_requests('sales_discount', new.id, 'cancelled');
  return null;
end $$;

create trigger close_quote_requests after update of status, items on quotes
for each row when (new.status = 'cancelled' and old.status <> 'cancelled' or new.items <> old.items)
execute function internal.close_quote_requests();
