-- How a company books its money: settings, posting rules and the categories of expenses. The office maintains them.

create table company_settings (
  company_id uuid primary key references companies on delete cascade,
  -- Whether the payment form offers business units. The ledger goes by the column of the same name in companies.
  multi_entity_enabled boolean not null default false,
  -- Bills from this total on wait for approval; empty or 0 leaves it to the app.
  vendor_bill_approval_threshold numeric
);

-- The accounts that an event posts to. An event may have several rules, and a rule may leave a side open.
create table account_mappings (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  event_type text not null,
  debit_account_id uuid references chart_of_accounts,
  credit_account_id uuid references chart_of_accounts,
  priority integer not null default 0,
  is_active boolean not null default true
);
create index on account_mappings (company_id, event_type, priority);

create table expense_categories (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  category_name text not null,
  category_code text,
  parent_category_id uuid references expense_categories,
  -- The account that an expense of this category debits.
  coa_id uuid references chart_of_accounts,
  description text,
  is_active boolean not null default true,
  allocation_type text,
  default_business_model_id text references business_models,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (company_id, category_code)
);
create index on expense_categories (company_id, category_name);

alter table transactions add foreign key (expense_category_id) references expense_categories;
create index on transactions (company_id, expense_category_id, transaction_date desc) where is_expense;
