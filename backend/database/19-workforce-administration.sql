-- What only the administration of the workforce touches.

create table wos_skills (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  is_active boolean not null default true
);

create table wos_certifications (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  is_active boolean not null default true
);

create table wos_work_order_types (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  is_active boolean not null default true
);

create table wos_designation_tasks (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  designation_id uuid not null references wos_designations on delete cascade,
  name text not null
);

create table wos_designation_responsibilities (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  designation_id uuid not null references wos_designations on delete cascade,
  name text not null
);

create table wos_designation_kpis (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  designation_id uuid not null references wos_designations on delete cascade,
  name text not null
);

create table wos_devices (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  device_name text not null,
  device_type text,
  work_location_id uuid references wos_work_locations,
  status text,
  last_sync_at timestamptz,
  is_active boolean not null default true,
  updated_at timestamptz not null default now()
);

create table wos_device_users (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  device_id uuid not null references wos_devices on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create table wos_work_orders (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  order_number text,
  title text not null,
  status text not null default 'open',
  department_id uuid references wos_departments,
  work_order_type_id uuid references wos_work_order_types,
  created_by uuid references users,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create table wos_time_entries (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  work_order_id uuid references wos_work_orders,
  work_date date not null,
  start_time timestamptz,
  end_time timestamptz,
  updated_at timestamptz not null default now()
);

create table wos_output_logs (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_id uuid references wos_workers on delete cascade,
  work_order_id uuid references wos_work_orders,
  work_date date,
  quantity numeric
);

create table wos_contracts (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  start_date date not null,
  end_date date
);
