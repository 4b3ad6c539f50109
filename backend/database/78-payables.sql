-- What the company owes its suppliers, and the papers that were scanned for it.

create table document_uploads (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  file_name text not null,
  file_path text not null,
  file_size bigint,
  mime_type text,
  status text not null default 'pending',
  document_type text,
  extracted_data jsonb,
  normalized_data jsonb,
  validation_issues jsonb,
  confidence_score numeric check (confidence_score between 0 and 1),
  ocr_text text,
  processed_at timestamptz,
  processing_time_ms integer,
  ocr_time_ms integer,
  llm_time_ms integer,
  safe_to_post boolean not null default false,
  reviewed_at timestamptz,
  review_notes text,
  -- The record that the document became.
  posted_to_table text,
  posted_record_id uuid,
  posted_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on document_uploads (company_id, created_at desc, id desc);
create index on document_uploads (company_id, status, created_at desc, id desc);

-- The phone follows a document while it is being read.
alter publication supabase_realtime add table document_uploads;

create table document_processing_logs (
  id uuid primary key default gen_random_uuid(),
  document_id uuid not null references document_uploads on delete cascade,
  step text not null,
  step_order integer not null default 0,
  output_json jsonb,
  success boolean not null default true
);
create index on document_processing_logs (document_id, step_order);

-- A form on a computer that waits for a phone to photograph its document.
create table capture_sessions (
  id uuid primary key default gen_random_uuid(),
  status text not null default 'waiting',
  document_id uuid references document_uploads on delete set null
);
create index on capture_sessions (document_id);

create table vendor_bills (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  bill_number text not null,
  -- Empty where the receipt names no supplier.
  supplier_id uuid references suppliers,
  supplier_invoice_number text,
  supplier_invoice_date date,
  purchase_order_id uuid references purchase_orders,
  goods_receipt_id uuid references goods_receipts,
  document_id uuid references document_uploads on delete set null,
  bill_date date not null default current_date,
  due_date date,
  payment_terms_days integer not null default 30,
  subtotal numeric not null default 0,
  tax_amount numeric not null default 0,
  total_amount numeric not null default 0,
  amount_paid numeric not null default 0,
  currency text,
  status text not null default 'unpaid'
    check (status in ('unpaid', 'partial', 'paid', 'overdue', 'cancelled', 'pending_approval')),
  payment_status text not null default 'unpaid',
  -- Empty for a bill that never needed approval.
  approval_status text,
  approved_by uuid references users,
  approved_at timestamptz,
  match_status text not null default 'pending',
  source text not null default 'manual',
  notes text,
  created_by uuid references users,
  updated_by uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (company_id, bill_number)
);
-- A goods receipt or scanned invoice can have one bill. After that was cancelled, it can be billed again.
create unique index vendor_bills_one_per_receipt on vendor_bills (goods_receipt_id) where status <> 'cancelled';
create unique index vendor_bills_one_per_document on vendor_bills (document_id) where status <> 'cancelled';
create index on vendor_bills (company_id, created_at desc, id desc);
create index on vendor_bills (company_id, status, due_date);
create index on vendor_bills (supplier_id, bill_date desc);
create index on vendor_bills (purchase_order_id);
create index on vendor_bills (goods_receipt_id);

-- A line belongs to its company through its bill.
create table vendor_bill_items (
  id uuid primary key default gen_random_uuid(),
  vendor_bill_id uuid not null references vendor_bills on delete cascade,
  purchase_order_item_id uuid references purchase_order_items,
  product_id uuid references products,
  description text not null,
  sku text,
  quantity numeric not null,
  unit text not null default 'pcs',
  unit_price numeric not null default 0,
  tax_percent numeric not null default 0,
  -- Before tax, and as billed: it need not be quantity times price.
  line_total numeric not null default 0
);
create index on vendor_bill_items (vendor_bill_id);
create index on vendor_bill_items (purchase_order_item_id);

-- Receipts and bills point at each other, so a read that joins them names the key it means.
alter table goods_receipts
  add foreign key (linked_document_id) references document_uploads on delete set null,
  add foreign key (vendor_bill_id) references vendor_bills on delete set null;
create index on goods_receipts (linked_document_id) where linked_document_id is not null;
create index on goods_receipts (vendor_bill_id) where vendor_bill_id is not null;

alter table transactions add foreign key (vendor_bill_id) references vendor_bills;
create index on transactions (vendor_bill_id) where vendor_bill_id is not null;
