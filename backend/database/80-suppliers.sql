-- What hangs on a supplier: people, addresses, terms for products, papers, tags, figures and conversations.

create table supplier_contacts (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  supplier_id uuid not null references suppliers on delete cascade,
  name text not null,
  role text,
  email text,
  phone text,
  alternate_phone text,
  whatsapp text,
  is_primary boolean not null default false,
  is_active boolean not null default true,
  created_by uuid,
  updated_at timestamptz not null default now()
);
create index on supplier_contacts (supplier_id);
create unique index supplier_contacts_one_is_primary on supplier_contacts (supplier_id) where is_primary and is_active;

create table supplier_addresses (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  supplier_id uuid not null references suppliers on delete cascade,
  address_type text not null default 'billing',
  label text,
  address_line1 text not null,
  address_line2 text,
  city text,
  state text,
  postal_code text,
  country text default 'UAE',
  latitude numeric,
  longitude numeric,
  is_default boolean not null default false,
  is_active boolean not null default true,
  created_by uuid,
  updated_at timestamptz not null default now()
);
create index on supplier_addresses (supplier_id);
create unique index supplier_addresses_one_is_default on supplier_addresses (supplier_id, address_type)
  where is_default and is_active;

create table supplier_products (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  supplier_id uuid not null references suppliers on delete cascade,
  product_id uuid not null references products on delete cascade,
  cost_price numeric,
  currency text default 'AED',
  discount_percentage numeric default 0,
  moq int default 1,
  lead_time_days int default 7,
  warranty_months int,
  contract_start_date date,
  contract_end_date date,
  contract_reference text,
  vendor_sku text,
  vendor_product_name text,
  is_preferred boolean not null default false,
  is_active boolean not null default true,
  created_by uuid,
  updated_by uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on supplier_products (product_id);
create unique index supplier_products_linked_once on supplier_products (supplier_id, product_id) where is_active;
create unique index supplier_products_one_is_preferred on supplier_products (product_id) where is_preferred and is_active;

create table supplier_documents (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  supplier_id uuid not null references suppliers on delete cascade,
  document_type text not null default 'other',
  name text not null,
  description text,
  file_url text not null,
  file_name text not null,
  file_size bigint,
  mime_type text,
  issue_date date,
  expiry_date date,
  is_verified boolean not null default false,
  verified_by uuid,
  verified_at timestamptz,
  is_deleted boolean not null default false,
  created_by uuid,
  created_at timestamptz not null default now()
);
create index on supplier_documents (supplier_id);
create index on supplier_documents (company_id, expiry_date) where not is_deleted;

create table supplier_tags (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  color text default '#6B7280',
  description text,
  is_system boolean not null default false
);
create index on supplier_tags (company_id);
create unique index on supplier_tags (company_id, name) where is_system;

-- Assignments go with their tag, in the same statement: a tag that stays loses none.
create table supplier_tag_assignments (
  id uuid primary key default gen_random_uuid(),
  supplier_id uuid not null references suppliers on delete cascade,
  tag_id uuid not null references supplier_tags on delete cascade,
  assigned_by uuid,
  unique (supplier_id, tag_id)
);
create index on supplier_tag_assignments (tag_id);

create function seed_supplier_tags_for_company(p_company_id uuid) returns void language sql as $$
  insert into supplier_tags (company_id, name, color, is_system)
  select p_company_id, name, color, true
  from (values ('Preferred', '#10B981'), ('Local', '#3B82F6'), ('Import', '#8B5CF6'), ('Under Review', '#F59E0B')) tags (name, color)
  on conflict do nothing
$$;

create table supplier_performance (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  supplier_id uuid not null references suppliers on delete cascade,
  metric_type text not null,
  metric_value numeric not null,
  period_start date,
  period_end date not null,
  notes text,
  recorded_by uuid,
  created_at timestamptz not null default now()
);
create index on supplier_performance (supplier_id, period_end desc);

create table supplier_threads (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  supplier_id uuid not null references suppliers on delete cascade,
  subject text not null,
  status text not null default 'open',
  priority text not null default 'normal',
  message_count int not null default 0,
  unread_count int not null default 0,
  last_message_at timestamptz,
  resolved_at timestamptz,
  created_by uuid,
  created_at timestamptz not null default now()
);
create index on supplier_threads (supplier_id);

create table supplier_messages (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  thread_id uuid not null references supplier_threads on delete cascade,
  sender_type text not null,
  sender_id uuid,
  sender_name text,
  content text not null,
  visibility text not null default 'external',
  is_read boolean not null default false,
  read_at timestamptz,
  created_at timestamptz not null default now()
);
create index on supplier_messages (thread_id, created_at);

create table supplier_message_attachments (
  id uuid primary key default gen_random_uuid(),
  message_id uuid not null references supplier_messages on delete cascade,
  file_name text not null,
  file_url text not null,
  file_size bigint,
  mime_type text
);
create index on supplier_message_attachments (message_id);

create function count_supplier_message() returns trigger language plpgsql as $$
begin
  update supplier_threads
  set message_count = message_count + 1, unread_count = unread_count + (not new.is_read)::int, last_message_at = new.created_at
  where id = new.thread_id;
  return null;
end
$$;
create trigger supplier_messages_count after insert on supplier_messages
  for each row execute function count_supplier_message();
