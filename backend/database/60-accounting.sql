-- The company's money: its chart of accounts, its legal entities, its invoices, what came in and went out, and the ledger.
-- Amounts are numeric without a scale: the phones add plain numbers and compare with what they read.

create table operating_companies (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  code text not null,
  legal_name text,
  gstin text,
  pan text,
  tan text,
  tax_regime text not null default 'presumptive',
  presumptive_tax_rate numeric not null default 6,
  annual_turnover_limit numeric not null default 20000000,
  turnover_warning_threshold numeric not null default 80,
  bank_name text,
  bank_account_number text,
  bank_ifsc_code text,
  bank_branch text,
  address_line1 text,
  address_line2 text,
  city text,
  state text,
  state_code text,
  postal_code text,
  country text not null default 'India',
  email text,
  phone text,
  invoice_prefix text,
  invoice_sequence integer not null default 0,
  current_fy_start date,
  current_fy_turnover numeric not null default 0,
  is_active boolean not null default true,
  is_default boolean not null default false,
  created_by uuid,
  updated_at timestamptz not null default now(),
  unique (company_id, code)
);

create unique index operating_companies_one_default on operating_companies (company_id) where is_default and is_active;

alter table companies add foreign key (default_operating_company_id) references operating_companies on delete set null;
alter table supplier_groups add foreign key (operating_company_id) references operating_companies;
alter table suppliers add foreign key (operating_company_id) references operating_companies;
alter table sales_order_items add foreign key (operating_company_id) references operating_companies;

create table chart_of_accounts (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  account_code text not null,
  account_name text not null,
  account_type text not null,
  account_subtype text,
  parent_account_id uuid references chart_of_accounts,
  description text,
  is_active boolean not null default true,
  is_system_account boolean not null default false,
  normal_balance text not null default 'debit',
  current_balance numeric default 0,
  opening_balance numeric not null default 0,
  opening_balance_date date,
  created_by uuid,
  updated_at timestamptz not null default now()
);

-- The code of a retired account can be used again.
create unique index chart_of_accounts_one_per_code on chart_of_accounts (company_id, account_code) where is_active;
create index on chart_of_accounts (company_id, account_code);

-- What each legal entity holds on each account.
create table internal.coa_oc_balances (
  coa_id uuid not null references chart_of_accounts on delete cascade,
  operating_company_id uuid not null references operating_companies on delete cascade,
  balance numeric not null default 0,
  updated_at timestamptz not null default now(),
  primary key (coa_id, operating_company_id)
);

create function get_coa_oc_balance(p_coa_id uuid, p_operating_company_id uuid) returns numeric language sql stable as $$
  select balance from internal.coa_oc_balances where coa_id = p_coa_id and operating_company_id = p_operating_company_id
$$;

-- Adds or takes the amount in one step and answers the new balance.
create function update_coa_oc_balance(p_coa_id uuid, p_operating_company_id uuid, p_amount numeric, p_action text)
returns numeric language sql as $$
  insert into internal.coa_oc_balances as held (coa_id, operating_company_id, balance)
  values (p_coa_id, p_operating_company_id, case when p_action = 'add' then p_amount else -p_amount end)
  on conflict (coa_id, operating_company_id) do update
    set balance = held.balance + excluded.balance, updated_at = now()
  returning balance
$$;

create view coa_with_oc_balances as
select account.id, account.company_id, entity.id as operating_company_id, account.account_code, account.account_name,
  account.account_type, account.account_subtype, coalesce(held.balance, 0) as oc_balance
from chart_of_accounts account
join operating_companies entity on entity.company_id = account.company_id
left join internal.coa_oc_balances held on held.coa_id = account.id and held.operating_company_id = entity.id
where account.is_active
order by account.account_code;

create table coa_balance_audit (
  id uuid primary key default gen_random_uuid(),
  coa_id uuid not null references chart_of_accounts on delete cascade,
  operating_company_id uuid references operating_companies on delete cascade,
  transaction_id uuid,
  old_balance numeric not null,
  new_balance numeric not null,
  change_amount numeric not null,
  change_type text not null,
  balance_scope text not null,
  changed_by uuid
);

create index on coa_balance_audit (coa_id);

-- Cash boxes, bank accounts, cards and loans.
create table accounts (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  account_name text not null,
  account_number text,
  account_type text not null,
  bank_name text,
  coa_id uuid references chart_of_accounts,
  current_balance numeric not null default 0,
  is_default boolean not null default false,
  is_active boolean not null default true,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create index on accounts (company_id, account_name);

create table invoices (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  invoice_number text not null,
  invoice_date date,
  due_date date,
  sales_order_id uuid references sales_orders,
  parent_sales_order_id uuid references sales_orders,
  customer_id uuid references customers,
  customer_name text,
  subtotal numeric not null default 0,
  discount_amount numeric not null default 0,
  tax_amount numeric not null default 0,
  total numeric not null default 0,
  paid_amount numeric not null default 0,
  waived_amount numeric not null default 0,
  balance_due numeric generated always as (total - paid_amount - waived_amount) stored,
  status text not null default 'unpaid',
  notes text,
  operating_company_id uuid references operating_companies,
  gstin text,
  place_of_supply text,
  invoice_type text not null default 'regular',
  created_by uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (company_id, invoice_number)
);

create index on invoices (company_id, invoice_date desc nulls last, created_at desc, id desc);
create index on invoices (company_id, created_at desc, id);
create index on invoices (company_id, status, due_date);
create index on invoices (sales_order_id);
create index on invoices (parent_sales_order_id);
create index on invoices (customer_id, invoice_date desc);
-- The invoice list counts these by their status.
create index invoices_settled on invoices (company_id, status) include (created_by)
  where coalesce(balance_due, 0) = 0 and status not in ('overdue', 'unpaid', 'partial');

create table transactions (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  operating_company_id uuid references operating_companies,
  transaction_number text not null,
  transaction_date date not null default current_date,
  transaction_type text not null,
  transaction_subtype text,
  amount numeric not null default 0,
  deposit_amount numeric not null default 0,
  withdrawal_amount numeric not null default 0,
  account_id uuid references accounts,
  to_account_id uuid references accounts,
  coa_id uuid references chart_of_accounts,
  contra_coa_id uuid references chart_of_accounts,
  customer_id uuid references customers,
  supplier_id uuid references suppliers,
  employee_id uuid references wos_workers,
  expense_category_id uuid,
  is_expense boolean not null default false,
  sales_order_id uuid references sales_orders,
  invoice_id uuid references invoices,
  purchase_order_id uuid,
  vendor_bill_id uuid,
  payment_method text,
  reference_number text,
  description text,
  narration text,
  notes text,
  attachments jsonb not null default '[]',
  status text not null default 'draft',
  is_posted boolean not null default false,
  posted_at timestamptz,
  posted_by uuid,
  idempotency_key text,
  created_by uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (company_id, transaction_number),
  unique (company_id, idempotency_key)
);

create index on transactions (company_id, transaction_date desc, created_at desc, id desc);
create index on transactions (company_id, created_at);
create index on transactions (account_id, transaction_date);
create index on transactions (to_account_id, transaction_date) where to_account_id is not null;
create index on transactions (customer_id, transaction_date) where customer_id is not null;
create index on transactions (supplier_id, transaction_date) where supplier_id is not null;
create index on transactions (sales_order_id) where sales_order_id is not null;
create index on transactions (invoice_id) where invoice_id is not null;

-- Keeps what a cash or bank account holds in step with its transactions. The argument is 1 for rows as they are now, and -1 for rows as
-- they were before a change.
create function internal.count_on_accounts() returns trigger language plpgsql as $$
begin
  update accounts set current_balance = current_balance + tg_argv[0]::integer * change
  from (
    select account, sum(change) as change
    from moved cross join lateral (
      values (account_id, case transaction_type when 'receipt' then amount else -amount end), (to_account_id, amount)
    ) move (account, change)
    where status <> 'cancelled' group by account
  ) sums
  where id = account;
  return null;
end $$;

create trigger count_new_on_accounts after insert on transactions
  referencing new table as moved for each statement execute function internal.count_on_accounts('1');
create trigger take_old_off_accounts after update on transactions
  referencing old table as moved for each statement execute function internal.count_on_accounts('-1');
create trigger count_changed_on_accounts after update on transactions
  referencing new table as moved for each statement execute function internal.count_on_accounts('1');

-- Money received for an invoice outside the posting of transactions, such as cash on delivery.
create table payments (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  payment_type text not null,
  entity_type text,
  entity_id uuid,
  invoice_id uuid references invoices,
  sales_order_id uuid references sales_orders,
  amount numeric not null,
  payment_date date not null default current_date,
  payment_method text,
  reference_number text,
  notes text,
  status text default 'completed',
  is_cod_payment boolean not null default false,
  collected_by_driver uuid,
  delivery_note_id uuid
);

create index on payments (invoice_id);
create index on payments (sales_order_id) where sales_order_id is not null;
create index on payments (company_id, payment_date desc);

-- The double entry of each completed transaction.
create table shadow_journals (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  operating_company_id uuid references operating_companies,
  journal_number text not null,
  journal_type text not null,
  description text,
  transaction_date date not null,
  posting_date date not null,
  period text not null,
  fiscal_year text not null,
  source text not null default 'transaction',
  source_document_type text,
  source_document_id uuid,
  source_document_number text,
  total_debit numeric not null,
  total_credit numeric not null,
  currency text not null,
  status text not null default 'posted',
  created_by uuid,
  posted_at timestamptz,
  posted_by uuid,
  unique (company_id, journal_number)
);

create table shadow_ledger_entries (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  operating_company_id uuid references operating_companies,
  journal_id uuid not null references shadow_journals on delete cascade,
  line_number integer not null,
  account_id uuid not null references chart_of_accounts,
  account_code text,
  account_name text,
  direction text not null check (direction in ('debit', 'credit')),
  amount numeric not null,
  currency text not null,
  exchange_rate numeric not null default 1,
  amount_base numeric not null,
  transaction_date date not null,
  posting_date date not null,
  period text not null,
  fiscal_year text not null,
  source text not null default 'transaction',
  party_type text,
  party_id uuid,
  party_name text,
  narration text,
  status text not null default 'posted',
  created_by uuid,
  created_at timestamptz not null default now(),
  unique (journal_id, line_number)
);

create index on shadow_ledger_entries (company_id, transaction_date desc, created_at desc, id desc);
create index on shadow_ledger_entries (company_id, account_id, transaction_date desc, created_at desc, id desc);
-- For the sums of the ledger, with the columns that they add up.
create index shadow_ledger_entries_sums on shadow_ledger_entries (company_id, transaction_date) include (account_id, status, direction, amount);
