-- What goes out to the customers, who drives it, and the cash that comes back.

create table delivery_notes (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  dn_number text,
  customer_id uuid references customers,
  sales_order_id uuid references sales_orders,
  invoice_id uuid references invoices,
  invoice_number text,
  driver_id uuid references users,
  status text not null default 'ready' check (status in (
    'draft', 'pending', 'ready', 'assigned', 'in_transit', 'delivered', 'partial', 'failed', 'cancelled', 'returned'
  )),
  delivery_date date,
  route_sequence integer,
  shipping_address text,
  customer_lat double precision,
  customer_lng double precision,
  estimated_duration_minutes integer,
  estimated_time text,
  package_count integer,
  notes text,
  started_at timestamptz,
  started_by uuid references users,
  start_location_lat double precision,
  start_location_lng double precision,
  -- The proof of delivery.
  delivered_at timestamptz,
  receiver_name text,
  signature_url text,
  photo_urls text[],
  proof_notes text,
  delivery_location_lat double precision,
  delivery_location_lng double precision,
  signature_captured boolean generated always as (coalesce(signature_url, '') <> '') stored,
  photo_proof boolean generated always as (coalesce(cardinality(photo_urls), 0) > 0) stored,
  failure_reason text,
  failed_at timestamptz,
  failed_by uuid references users,
  failure_photo_url text,
  -- Cash on delivery: what is due, what the driver took, and when a cashier took it over.
  cod_required boolean not null default false,
  cod_amount numeric not null default 0,
  cod_collected boolean not null default false,
  cod_collected_amount numeric,
  cod_collected_at timestamptz,
  cod_collected_by uuid references users,
  cod_payment_method text,
  cod_settled boolean not null default false,
  cod_settled_at timestamptz,
  cod_settled_by uuid references users,
  cod_settlement_reference text,
  created_at timestamptz not null default now(),
  unique (company_id, dn_number)
);
create index on delivery_notes (company_id, delivery_date desc nulls last, id desc);
create index on delivery_notes (company_id, status, delivery_date);
create index on delivery_notes (company_id, driver_id, delivery_date, route_sequence);
create index on delivery_notes (company_id, delivered_at) where delivered_at is not null;
create index on delivery_notes (company_id, cod_collected_by, cod_collected_at desc) where cod_collected;
create index on delivery_notes (company_id, driver_id, cod_collected_at desc) where cod_collected and not cod_settled;
create index on delivery_notes (customer_id, delivery_date desc);
create index on delivery_notes (sales_order_id);
create index on delivery_notes (invoice_id);

-- A line belongs to its company through its note.
create table delivery_note_items (
  id uuid primary key default gen_random_uuid(),
  delivery_note_id uuid not null references delivery_notes on delete cascade,
  sales_order_item_id uuid references sales_order_items,
  product_id uuid references products,
  custom_product_id uuid references custom_products,
  description text,
  ordered_quantity numeric not null check (ordered_quantity >= 0),
  delivered_quantity numeric not null default 0 check (delivered_quantity >= 0),
  unit text not null default 'pcs'
);
create index on delivery_note_items (delivery_note_id);
create index on delivery_note_items (sales_order_item_id);

create table driver_routes (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  driver_id uuid not null references users,
  route_date date not null,
  status text not null default 'planned',
  started_at timestamptz,
  start_location_lat double precision,
  start_location_lng double precision,
  created_by uuid references users,
  unique (company_id, driver_id, route_date)
);

-- The history of cash taken over from drivers. The notes that a row covers carry its reference.
create table cod_settlements (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  driver_id uuid not null references users,
  settled_amount numeric not null,
  collections_count integer not null,
  reference_number text not null,
  settled_by uuid references users,
  notes text,
  settled_at timestamptz not null default now()
);
create index on cod_settlements (company_id, settled_at desc, id desc);
create index on cod_settlements (driver_id);

alter table payments
  add foreign key (delivery_note_id) references delivery_notes,
  add foreign key (collected_by_driver) references users;
-- A delivery pays an invoice once, unless its payment was cancelled.
create unique index payments_one_per_delivery on payments (delivery_note_id, invoice_id) nulls not distinct
  where delivery_note_id is not null and status = 'completed';
