-- What is ordered from suppliers, and what has arrived of it.

create table purchase_orders (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  po_number text not null,
  supplier_id uuid not null references suppliers,
  warehouse_id uuid references warehouses,
  operating_company_id uuid references operating_companies,
  order_date date not null default current_date,
  expected_date date,
  received_date date,
  status text not null default 'draft' check (status in (
    'draft', 'sent', 'confirmed', 'partial', 'approved', 'pending', 'ordered', 'received', 'cancelled', 'closed', 'rejected'
  )),
  payment_status text not null default 'unpaid',
  currency text,
  exchange_rate numeric not null default 1,
  subtotal numeric not null default 0,
  discount_amount numeric not null default 0,
  tax_amount numeric not null default 0,
  shipping_cost numeric not null default 0,
  total_amount numeric not null default 0,
  amount_paid numeric not null default 0,
  payment_terms_days integer not null default 30,
  notes text,
  internal_notes text,
  shipping_address text,
  billing_address text,
  approved_by uuid references users,
  approved_at timestamptz,
  created_by uuid references users,
  updated_by uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (company_id, po_number)
);
create index on purchase_orders (company_id, created_at desc, id desc);
create index on purchase_orders (company_id, status, created_at desc, id desc);
create index on purchase_orders (company_id, order_date);
create index on purchase_orders (supplier_id, created_at desc);

-- A line belongs to its company through its order.
create table purchase_order_items (
  id uuid primary key default gen_random_uuid(),
  purchase_order_id uuid not null references purchase_orders on delete cascade,
  product_id uuid references products,
  custom_product_id uuid references custom_products,
  -- The sold line that this one buys for.
  sales_order_item_id uuid references sales_order_items,
  description text,
  sku text,
  quantity numeric not null check (quantity >= 0),
  unit text not null default 'pcs',
  unit_price numeric not null default 0,
  actual_unit_price numeric,
  discount_percent numeric not null default 0,
  tax_percent numeric not null default 0,
  -- Before tax.
  line_total numeric generated always as (quantity * unit_price * (100 - discount_percent) * 0.01) stored,
  received_quantity numeric not null default 0 check (received_quantity >= 0),
  status text not null default 'pending',
  notes text,
  category text,
  subcategory text,
  category_id uuid references product_categories,
  -- The clock, so that lines written together keep their order.
  created_at timestamptz not null default clock_timestamp()
);
create index on purchase_order_items (purchase_order_id, created_at);
create index on purchase_order_items (sales_order_item_id);
create index on purchase_order_items (product_id);

alter table sales_order_items
  add foreign key (purchase_order_item_id) references purchase_order_items on delete set null;
create index on sales_order_items (purchase_order_id) where purchase_order_id is not null;
create index on sales_order_items (purchase_order_item_id) where purchase_order_item_id is not null;

alter table transactions add foreign key (purchase_order_id) references purchase_orders;
create index on transactions (purchase_order_id) where purchase_order_id is not null;

create table goods_receipts (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  grn_number text not null,
  -- Empty for goods that came with a scanned delivery note and no order.
  purchase_order_id uuid references purchase_orders,
  supplier_id uuid references suppliers,
  warehouse_id uuid references warehouses,
  receipt_date date not null default current_date,
  status text not null default 'draft'
    check (status in ('draft', 'partial', 'pending_qc', 'approved', 'rejected', 'billed')),
  notes text,
  linked_document_id uuid, -- refers to the scanned document, see there
  vendor_bill_id uuid, -- refers to the vendor bill, see there
  created_by uuid references users,
  created_at timestamptz not null default now(),
  unique (company_id, grn_number)
);
create index on goods_receipts (company_id, created_at desc, id desc);
create index on goods_receipts (company_id, status, created_at desc, id desc);
create index on goods_receipts (company_id, receipt_date desc, id desc);
create index on goods_receipts (purchase_order_id);
create index on goods_receipts (supplier_id);

create table goods_receipt_items (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  goods_receipt_id uuid not null references goods_receipts on delete cascade,
  purchase_order_item_id uuid references purchase_order_items,
  product_id uuid references products,
  custom_product_id uuid references custom_products,
  sales_order_item_id uuid references sales_order_items,
  description text,
  ordered_qty numeric not null default 0,
  received_qty numeric not null default 0 check (received_qty >= 0),
  accepted_qty numeric not null default 0 check (accepted_qty >= 0),
  rejected_qty numeric not null default 0 check (rejected_qty >= 0),
  rejection_reason text,
  batch_number text,
  expiry_date date,
  unit text not null default 'pcs',
  unit_cost numeric not null default 0,
  warehouse_id uuid references warehouses,
  qa_status text not null default 'pending'
    check (qa_status in ('pending', 'passed', 'failed', 'partial', 'not_required')),
  qa_notes text,
  inspected_by uuid references users,
  inspected_at timestamptz,
  -- What a bill is made from. The phones never write these.
  sku text,
  unit_price numeric,
  tax_percent numeric,
  line_total numeric,
  created_at timestamptz not null default clock_timestamp(),
  constraint goods_receipt_items_one_per_order_line unique (goods_receipt_id, purchase_order_item_id)
);
create index on goods_receipt_items (purchase_order_item_id);

-- Photos and papers that came with the goods.
create table grn_documents (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  goods_receipt_id uuid not null references goods_receipts on delete cascade,
  goods_receipt_item_id uuid references goods_receipt_items on delete set null,
  document_type text not null default 'other',
  file_name text not null,
  -- A path in the bucket "documents", not an address.
  file_url text not null,
  file_size bigint,
  mime_type text,
  description text,
  uploaded_by uuid references users,
  uploaded_at timestamptz not null default now()
);
create index on grn_documents (goods_receipt_id, uploaded_at desc);
