-- Salaries, payroll and advances. The office calculates the payroll; this backend only stores it.

create table wos_salary_components (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  code text not null,
  component_type text not null,
  calculation_type text not null default 'fixed',
  percentage_of text,
  percentage_value numeric,
  is_prorated boolean not null default true,
  display_order int not null default 0,
  is_active boolean not null default true,
  unique (company_id, code)
);

create table wos_compensation_rules (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  code text not null,
  pay_frequency text,
  applicable_worker_types text[],
  standard_hours_per_day numeric,
  standard_days_per_week numeric,
  standard_days_per_month numeric,
  ot_threshold_hours_daily numeric,
  ot_rate_multiplier numeric,
  double_ot_threshold_hours numeric,
  double_ot_rate_multiplier numeric,
  holiday_rate_multiplier numeric,
  weekend_rate_multiplier numeric,
  late_grace_minutes int,
  is_active boolean not null default true,
  unique (company_id, code)
);

create table wos_worker_salary (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  status text not null default 'active',
  effective_from date not null
);

create table wos_worker_salary_components (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_salary_id uuid not null references wos_worker_salary on delete cascade,
  component_id uuid not null references wos_salary_components,
  amount numeric(14, 2)
);

create table wos_payroll_periods (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text,
  start_date date not null,
  end_date date not null,
  pay_date date,
  status text not null default 'open',
  updated_at timestamptz not null default now()
);

create table wos_payroll_entries (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  payroll_period_id uuid references wos_payroll_periods on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  status text not null default 'draft',
  total_earnings numeric(14, 2),
  total_deductions numeric(14, 2),
  net_salary numeric(14, 2),
  paid_at timestamptz,
  working_days numeric,
  present_days numeric,
  leave_days numeric,
  overtime_hours numeric,
  payment_mode text,
  payment_reference text,
  component_breakdown jsonb,
  updated_at timestamptz not null default now(),
  unique (worker_id, payroll_period_id)
);

create table wos_payroll_entry_components (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  payroll_entry_id uuid not null references wos_payroll_entries on delete cascade,
  component_id uuid references wos_salary_components,
  component_type text not null,
  amount numeric(14, 2),
  calculation_details jsonb
);
create index on wos_payroll_entry_components (payroll_entry_id);

create table wos_advances (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  amount numeric(14, 2),
  status text not null default 'pending',
  approved_by uuid references users,
  approved_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
