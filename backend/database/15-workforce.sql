-- Employees as workers: departments, designations, who reports to whom.

create table wos_departments (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  parent_id uuid references wos_departments,
  head_user_id uuid references users,
  is_active boolean not null default true,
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
  updated_at timestamptz not null default now()
);
create index on wos_designations (company_id, level);

create table wos_work_locations (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  latitude numeric,
  longitude numeric,
  geo_fence_radius_meters numeric,
  location_type text,
  is_active boolean not null default true
);

create table wos_engagement_types (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  code text not null,
  pay_basis text not null default 'monthly',
  requires_shift boolean not null default false,
  requires_output_tracking boolean not null default false,
  is_active boolean not null default true,
  unique (company_id, code)
);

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
  work_location_id uuid references wos_work_locations,
  engagement_type_id uuid references wos_engagement_types,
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

-- The worker behind a login: the one linked to it, else the one with its e-mail address. Somebody who was hired again has an
-- ended profile too, which then doesn't count.
create function resolve_my_worker(p_company_id uuid, p_user_id uuid, p_email text default null) returns jsonb
language sql stable as $$
  with candidates as (
    select *, rank() over (order by not is_active, user_id is distinct from p_user_id) as place
    from wos_workers
    where company_id = p_company_id and not is_deleted and (user_id = p_user_id or lower(email) = lower(p_email))
  ), verdict as (
    select case
        when count(*) = 0 then 'none'
        when not bool_or(is_active) then 'ended'
        when count(*) > 1 then 'ambiguous'
        when bool_or(user_id <> p_user_id) then 'linked_to_other'
        else 'found'
      end as status,
      min(id::text) as worker_id,
      coalesce(jsonb_agg(employee_code order by employee_code), '[]') as codes
    from candidates where place = 1
  )
  select jsonb_build_object('status', status, 'worker_id', case when status = 'found' then worker_id end, 'employee_codes', codes)
  from verdict
$$;

create table wos_compliance_alerts (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_id uuid references wos_workers on delete cascade,
  alert_category text,
  priority text not null default 'medium',
  status text not null default 'pending',
  title text not null,
  description text,
  due_date date,
  acknowledged_by uuid references users,
  acknowledged_at timestamptz,
  resolved_by uuid references users,
  resolved_at timestamptz,
  created_at timestamptz not null default now()
);
create index on wos_compliance_alerts (company_id, status, due_date);
