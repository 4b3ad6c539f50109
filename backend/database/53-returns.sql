-- Goods that customers brought back. The office records them; the phones only show them.

create table returns (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  customer_id uuid not null references customers,
  return_number text,
  return_type text,
  reason text,
  return_value numeric not null default 0,
  status text not null default 'pending',
  return_date date not null default current_date,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create unique index returns_company_number_unique on returns (company_id, return_number) where return_number <> '';
create index on returns (customer_id, return_date desc);

create table return_items (
  company_id uuid not null references companies on delete cascade,
  return_id uuid not null references returns on delete cascade,
  product_id uuid references products,
  quantity numeric not null default 1
);
create index on return_items (company_id, product_id);
