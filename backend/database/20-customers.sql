-- Customers, and the tags and sources that a company sorts them by.

create table customers (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  code text not null,
  name text not null,
  phone text,
  alternate_phone text,
  whatsapp_number text,
  email text,
  company_name text,
  address text,
  address_line2 text,
  floor text,
  city text,
  state text,
  postal_code text,
  country text,
  latitude numeric,
  longitude numeric,
  formatted_address text,
  geocoded_at timestamptz,
  customer_visit_date date,
  credit_limit numeric default 0,
  payment_terms_days int default 30,
  tax_id text,
  currency text,
  tags text[] default '{}',
  source text default 'direct',
  status text default 'active',
  notes text,
  assigned_sales_rep_id uuid references users,
  assigned_sales_rep_worker_id uuid references wos_workers,
  lead_id uuid,
  is_deleted boolean not null default false,
  created_by uuid references users,
  updated_by uuid,
  -- Kept up to date from the customer's visits and orders.
  last_visit_date date,
  total_visit_count int not null default 0,
  visit_count int generated always as (total_visit_count) stored,
  total_orders int not null default 0,
  total_spent numeric not null default 0,
  last_order_date date,
  is_vip boolean not null default false,
  is_blacklisted boolean not null default false,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (company_id, code)
);
create unique index customers_company_email_unique on customers (company_id, lower(email)) where not is_deleted and email <> '';
create index on customers (company_id, name, id);
create index on customers (company_id, created_at desc) where not is_deleted;
create index on customers (company_id, updated_at desc);
create index on customers (assigned_sales_rep_id);
create index on customers (created_by);
-- The list's rarer segments.
create index on customers (company_id, name, id) where is_blacklisted;
create index on customers (company_id, name, id) where total_orders <> 0;
create index on customers (company_id, total_spent);
create index on customers (company_id, last_order_date);

-- A new customer gets the next code of the company, and trades in its currency.
create function internal.complete_new_customer() returns trigger language plpgsql as $$
begin
  if new.code is null then
    new.code := internal.next_code(new.company_id, 'customer', 'CUS-', 'customers', 'code');
  end if;
  if new.currency is null then
    new.currency := (select currency from companies where id = new.company_id);
  end if;
  return new;
end $$;
create trigger complete_new_customer before insert on customers
  for each row execute function internal.complete_new_customer();

create table customer_tags (
  company_id uuid not null references companies on delete cascade,
  name text not null,
  category text,
  color text,
  icon text,
  sort_order int not null default 0,
  is_active boolean not null default true,
  primary key (company_id, name)
);

create table customer_sources (
  company_id uuid not null references companies on delete cascade,
  key text not null,
  label text not null,
  sort_order int not null default 0,
  is_active boolean not null default true,
  primary key (company_id, key)
);
