-- Leave: its types, the yearly balances, applications and their decision.

create table wos_leave_types (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  code text not null,
  color text,
  is_paid boolean not null default true,
  annual_quota numeric not null default 0,
  is_encashable boolean not null default false,
  min_days_notice int,
  is_active boolean not null default true,
  unique (company_id, code)
);

create table wos_leave_balances (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  leave_type_id uuid not null references wos_leave_types,
  year int not null,
  opening_balance numeric not null default 0,
  accrued numeric not null default 0,
  used numeric not null default 0,
  current_balance numeric generated always as (opening_balance + accrued - used) stored,
  unique (worker_id, leave_type_id, year)
);

create table wos_leave_applications (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  leave_type_id uuid not null references wos_leave_types,
  start_date date not null,
  end_date date not null check (end_date >= start_date),
  total_days numeric not null check (total_days > 0),
  is_half_day boolean not null default false,
  half_day_type text,
  reason text,
  status text not null default 'pending',
  approver_id uuid references users,
  approved_at timestamptz,
  rejection_reason text,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on wos_leave_applications (company_id, status);
create index on wos_leave_applications (worker_id, created_at);

create function internal.wos_weekdays(p_from date, p_to date) returns setof date
language sql immutable as $$
  select p_from + n from generate_series(0, p_to - p_from) n where extract(isodow from p_from + n) < 6
$$;

create function internal.wos_check_leave() returns trigger
language plpgsql as $$
begin
  -- Locks the worker, so that of two applications at once the second sees the first.
  perform from wos_workers where id = new.worker_id for no key update;
  if new.status in ('pending', 'approved') and exists (
    select from wos_leave_applications
    where worker_id = new.worker_id and id <> new.id and status in ('pending', 'approved')
      and start_date <= new.end_date and end_date >= new.start_date
      and not (is_half_day and new.is_half_day and half_day_type <> new.half_day_type)
  ) then
    raise 'These dates overlap another leave request';
  end if;
  if tg_op = 'UPDATE' and new.status <> old.status and new.status in ('approved', 'rejected') then
    if not exists (
      select from users u join mobile_screen_permissions p on p.role_id = u.role_id
      where u.id = new.approver_id and u.company_id = new.company_id and u.status = 'active'
        and lower(p.screen_name) = 'leavelist' and p.can_approve
    ) then
      raise 'You are not allowed to decide leave requests';
    end if;
    if exists (
      select from wos_workers w join users u on u.id = new.approver_id
      where w.id = new.worker_id and coalesce(w.user_id = u.id, lower(w.email) = lower(u.email))
    ) then
      raise 'You cannot decide your own leave request';
    end if;
  end if;
  return new;
end $$;
create trigger wos_check_leave before insert or update on wos_leave_applications for each row execute function internal.wos_check_leave();

-- Adds a leave's days to what is used, or with -1 gives them back. A leave across New Year is shared among its years.
create function internal.wos_charge_leave(p_leave wos_leave_applications, p_sign int) returns void
language sql as $$
  insert into wos_leave_balances as balance (company_id, worker_id, leave_type_id, year, opening_balance, used)
  select p_leave.company_id, p_leave.worker_id, p_leave.leave_type_id, extract(year from coalesce(day, p_leave.start_date)),
    min(annual_quota), p_sign * trim_scale(round(p_leave.total_days * count(*) / sum(count(*)) over (), 2))
  from wos_leave_types left join internal.wos_weekdays(p_leave.start_date, p_leave.end_date) day on true
  where id = p_leave.leave_type_id
  group by 4
  on conflict (worker_id, leave_type_id, year) do update set used = balance.used + excluded.used
$$;

-- Updates the leave balance and the attendance days whenever an application's status changes, whoever has changed it.
create function internal.wos_book_leave() returns trigger
language plpgsql as $$
begin
  if old.status = 'approved' then
    perform internal.wos_charge_leave(old, -1);
    delete from wos_attendance_daily
    where worker_id = old.worker_id and work_date between old.start_date and old.end_date and status = 'leave' and not is_regularized;
  end if;
  if new.status = 'approved' then
    perform internal.wos_charge_leave(new, 1);
    insert into wos_attendance_daily as daily (company_id, worker_id, work_date, status)
    select new.company_id, new.worker_id, day, 'leave' from internal.wos_weekdays(new.start_date, new.end_date) day where not new.is_half_day
    on conflict (worker_id, work_date) do update set status = 'leave' where daily.status = 'absent' and not daily.is_regularized;
  end if;
  return null;
end $$;
create trigger wos_book_leave after insert or update on wos_leave_applications for each row execute function internal.wos_book_leave();

create function approve_leave_application(p_company_id uuid, p_application_id uuid, p_approver_email text) returns void
language plpgsql as $$
declare
  application_status text;
begin
  select status into application_status from wos_leave_applications
  where id = p_application_id and company_id = p_company_id for update;
  if not found then
    raise 'Leave request not found';
  elsif application_status <> 'pending' then
    raise 'This leave request has already been %', application_status;
  end if;
  update wos_leave_applications set status = 'approved', approved_at = now(), updated_at = now(), approver_id = (
    select id from users
    where company_id = p_company_id and lower(email) = lower(p_approver_email) and status = 'active' and not is_deleted
    order by created_at limit 1)
  where id = p_application_id;
end $$;
