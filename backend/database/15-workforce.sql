-- Employees as workers: departments, designations, who reports to whom.

create table wos_departments (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  parent_id uuid references wos_departments,
  head_user_id uuid references users,
  is_active boolean not null default true,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on wos_departments (company_id, name);

create table wos_designations (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  code text,
  level int not null default 1,
  reports_to_designation_id uuid references wos_designations,
  department_id uuid references wos_departments,
  work_mode text,
  is_active boolean not null default true,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on wos_designations (company_id, level);

create table wos_workers (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  user_id uuid references users,
  employee_code text,
  first_name text,
  last_name text,
  display_name text,
  worker_type text,
  email text,
  phone text,
  photo_url text,
  department_id uuid references wos_departments,
  designation_id uuid references wos_designations,
  reporting_manager_id uuid references wos_workers,
  status text not null default 'active',
  employment_status text not null default 'active',
  is_active boolean not null default true,
  is_deleted boolean not null default false,
  work_mode_override text,
  joining_date date,
  last_working_date date,
  -- For the salary list, which reads no other table.
  position text,
  department text,
  basic_salary numeric,
  hire_date date,
  employment_type text,
  city text,
  bank_name text,
  bank_account_number text,
  iban text,
  created_by uuid,
  updated_by uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (company_id, employee_code)
);
create index on wos_workers (company_id, first_name);
create index on wos_workers (user_id);
create index on wos_workers (department_id);
