-- Shifts and rosters, punches, the days worked out from them, and requests to correct a day.

create table wos_shifts (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  code text not null,
  start_time time not null,
  end_time time not null,
  overnight boolean not null default false,
  break_duration_minutes int not null default 0,
  grace_period_minutes int,
  color text,
  is_active boolean not null default true,
  unique (company_id, code)
);

create table wos_shift_breaks (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  shift_id uuid not null references wos_shifts on delete cascade,
  name text,
  start_time time,
  duration_minutes int
);

create table wos_rosters (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text,
  start_date date not null,
  end_date date
);

create table wos_roster_assignments (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  roster_id uuid references wos_rosters on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  work_date date not null,
  shift_id uuid references wos_shifts,
  is_off boolean not null default false,
  off_reason text,
  notes text,
  work_location_id uuid references wos_work_locations,
  created_at timestamptz not null default now(),
  unique (worker_id, work_date)
);

create table wos_holidays (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text,
  holiday_date date not null
);

-- Whether punches are checked against the geofence of a work location. Not in a company without a row.
create table internal.wos_attendance_rules (
  company_id uuid primary key references companies on delete cascade,
  geofence_enabled boolean not null default false,
  -- When set, it replaces the radius of every location.
  geofence_radius_meters numeric
);

create table wos_attendance_events (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  event_type text not null check (event_type in ('in', 'out', 'break_start', 'break_end')),
  event_time timestamptz not null default now(),
  latitude numeric,
  longitude numeric,
  location_accuracy_meters numeric,
  photo_url text,
  source text,
  work_mode_applied text,
  -- A punch outside the fence doesn't count until a supervisor takes this off.
  geofence_enforced boolean not null default false,
  geofence_distance_meters int,
  is_within_geofence boolean,
  work_location_id uuid references wos_work_locations
);
create index on wos_attendance_events (worker_id, event_time);

-- The business day that each punch belongs to.
create table internal.wos_punch_days (
  punch_id uuid primary key references wos_attendance_events on delete cascade,
  worker_id uuid not null,
  work_date date not null
);
create index on internal.wos_punch_days (worker_id, work_date);

create table wos_attendance_daily (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  work_date date not null,
  status text not null check (status in ('present', 'absent', 'late', 'half_day', 'leave', 'week_off', 'holiday')),
  shift_id uuid references wos_shifts,
  first_in timestamptz,
  last_out timestamptz,
  total_hours numeric,
  overtime_hours numeric,
  is_regularized boolean not null default false,
  unique (worker_id, work_date)
);
create index on wos_attendance_daily (company_id, work_date);

create table wos_attendance_correction_requests (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  worker_id uuid not null references wos_workers on delete cascade,
  work_date date not null,
  requested_status text not null,
  requested_first_in time,
  requested_last_out time,
  requested_break_minutes int not null default 0 check (requested_break_minutes >= 0),
  reason text not null,
  status text not null default 'pending',
  requested_by uuid references users,
  decided_by uuid references users,
  decided_at timestamptz,
  decision_note text,
  attendance_daily_id uuid references wos_attendance_daily on delete set null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on wos_attendance_correction_requests (worker_id, work_date);
create unique index wos_corrections_one_pending_per_day on wos_attendance_correction_requests (worker_id, work_date)
  where status = 'pending';

-- The shift that a worker is rostered for, on the company's wall clock.
create view internal.wos_planned_shifts as
  select a.worker_id, a.work_date, s.id as shift_id, a.work_date + s.start_time as starts,
    a.work_date + (s.end_time <= s.start_time)::int + s.end_time as ends,
    coalesce(s.grace_period_minutes, 15) * interval '1 minute' as grace
  from wos_roster_assignments a join wos_shifts s on s.id = a.shift_id
  where not a.is_off;

-- When a worker's business day begins: at midnight, unless that is within four hours of a shift. Those hours belong to the shift's
-- day, and two shifts that are closer to each other share the time between them.
create function internal.wos_day_start(p_worker_id uuid, p_date date) returns timestamp
language plpgsql stable as $$
declare
  midnight timestamp := p_date;
  last_shift_ends timestamp := (select ends from internal.wos_planned_shifts where worker_id = p_worker_id and work_date = p_date - 1);
  shift_starts timestamp := (select starts from internal.wos_planned_shifts where worker_id = p_worker_id and work_date = p_date);
  halfway timestamp := last_shift_ends + (shift_starts - last_shift_ends) / 2;
  -- Null when there is no such shift. No comparison with null is true, so the day then begins at midnight.
  not_before timestamp := least(last_shift_ends + interval '4 hours', halfway);
  not_after timestamp := greatest(shift_starts - interval '4 hours', halfway);
begin
  return case when midnight < not_before then not_before when midnight > not_after then not_after else midnight end;
end $$;

-- The business day of an instant by the roster alone, whatever was punched.
create function internal.wos_planned_day_at(p_company_id uuid, p_worker_id uuid, p_instant timestamptz) returns date
language plpgsql stable as $$
declare
  clock timestamp := p_instant at time zone internal.company_zone(p_company_id);
  today date := clock::date;
begin
  return case
    when clock < internal.wos_day_start(p_worker_id, today) then today - 1
    when clock >= internal.wos_day_start(p_worker_id, today + 1) then today + 1
    else today
  end;
end $$;

-- The business day of an instant. Work that is under way, or has ended within the hour, stays on the day on which it began.
create function internal.wos_business_day_at(p_company_id uuid, p_worker_id uuid, p_instant timestamptz) returns date
language plpgsql stable as $$
declare
  last_punch record;
  is_at_work boolean;
  has_just_left boolean;
begin
  select event_type, event_time, work_date into last_punch
  from wos_attendance_events punch join internal.wos_punch_days on punch_id = id
  where punch.worker_id = p_worker_id and event_type in ('in', 'out') and event_time <= p_instant
  order by event_time desc, id desc limit 1;
  -- After 18 hours an "in" without an "out" counts as a forgotten "out".
  is_at_work := last_punch.event_type = 'in' and last_punch.event_time > p_instant - interval '18 hours';
  has_just_left := last_punch.event_type = 'out' and last_punch.event_time > p_instant - interval '1 hour';
  if is_at_work or has_just_left then
    return last_punch.work_date;
  end if;
  return internal.wos_planned_day_at(p_company_id, p_worker_id, p_instant);
end $$;

create function wos_attendance_business_day(p_company_id uuid, p_worker_id uuid) returns date
language sql stable as $$ select internal.wos_business_day_at(p_company_id, p_worker_id, now()) $$;

-- Whether a worker's punches are checked against a geofence. Not at home or on the road; for hybrid workers only on days whose
-- roster names a location.
create function resolve_worker_geofence(p_company_id uuid, p_worker_id uuid, p_work_date date) returns jsonb
language sql stable as $$
  select jsonb_build_object(
    'work_mode', mode,
    'geofence_enabled', coalesce(rules.geofence_enabled, false),
    'fence_applies', mode = 'onsite' or (mode = 'hybrid' and exists (
      select from wos_roster_assignments
      where worker_id = p_worker_id and work_date = p_work_date and not is_off and work_location_id is not null)),
    'rule_radius_meters', rules.geofence_radius_meters)
  from wos_workers w
  left join wos_designations d on d.id = w.designation_id
  left join internal.wos_attendance_rules rules on rules.company_id = w.company_id
  cross join coalesce(nullif(w.work_mode_override, ''), nullif(d.work_mode, ''), 'onsite') mode
  where w.id = p_worker_id and w.company_id = p_company_id
$$;

-- One day from the punches that count. Time runs from an "in" or the end of a break to the next punch. Less than four hours
-- are half a day, more than eight are overtime. A corrected day stays as it was corrected.
create function internal.wos_work_out_day(p_company_id uuid, p_worker_id uuid, p_date date) returns void
language plpgsql as $$
begin
  -- Locks the worker, so that of two punches at once the second counts the first one too.
  perform from wos_workers where id = p_worker_id for no key update;
  with counted as (
    select event_type, event_time, lead(event_time) over (order by event_time, id) as next_time
    from wos_attendance_events punch join internal.wos_punch_days on punch_id = id
    where punch.worker_id = p_worker_id and work_date = p_date
      and (not geofence_enforced or is_within_geofence)
  ), worked as (
    select min(event_time) filter (where event_type = 'in') as first_in,
      max(event_time) filter (where event_type = 'out') as last_out,
      bool_or(event_type = 'out' and next_time is null) as has_left,
      round(coalesce(extract(epoch from sum(next_time - event_time) filter (where event_type in ('in', 'break_end'))), 0) / 3600, 2) as hours
    from counted
  )
  insert into wos_attendance_daily as daily (company_id, worker_id, work_date, status, shift_id, first_in, last_out, total_hours, overtime_hours)
  select p_company_id, p_worker_id, p_date,
    case
      when has_left and hours < 4 then 'half_day'
      when first_in at time zone internal.company_zone(p_company_id) >= starts + grace + interval '1 minute' then 'late'
      else 'present'
    end,
    shift_id, first_in, last_out, hours, greatest(hours - 8, 0)
  from worked left join internal.wos_planned_shifts plan on plan.worker_id = p_worker_id and plan.work_date = p_date
  where first_in is not null
  on conflict (worker_id, work_date) do update
  set status = excluded.status, shift_id = excluded.shift_id, first_in = excluded.first_in, last_out = excluded.last_out,
    total_hours = excluded.total_hours, overtime_hours = excluded.overtime_hours
  where not daily.is_regularized;
end $$;

create function internal.wos_date_punch() returns trigger
language plpgsql as $$
begin
  insert into internal.wos_punch_days values (new.id, new.worker_id, case new.event_type
    when 'in' then internal.wos_planned_day_at(new.company_id, new.worker_id, new.event_time)
    else internal.wos_business_day_at(new.company_id, new.worker_id, new.event_time)
  end);
  return null;
end $$;
create trigger wos_date_punch after insert on wos_attendance_events for each row execute function internal.wos_date_punch();

create function internal.wos_count_punches() returns trigger
language plpgsql as $$
begin
  perform internal.wos_work_out_day(company_id, worker_id, work_date)
  from (
    select distinct company_id, punches.worker_id, work_date from punches join internal.wos_punch_days on punch_id = id order by 2, 3
  ) days;
  return null;
end $$;
create trigger wos_count_new_punches after insert on wos_attendance_events
  referencing new table as punches for each statement execute function internal.wos_count_punches();
create trigger wos_count_changed_punches after update on wos_attendance_events
  referencing new table as punches for each statement execute function internal.wos_count_punches();

create function submit_attendance_correction(
  p_company_id uuid, p_worker_id uuid, p_work_date date, p_requested_status text, p_first_in text, p_last_out text,
  p_break_minutes int, p_reason text, p_requested_by uuid
) returns void
language plpgsql as $$
begin
  if not exists (select from wos_workers where id = p_worker_id and company_id = p_company_id and is_active) then
    raise 'Worker profile not found';
  end if;
  if p_work_date >= internal.company_day(p_company_id, now()) then
    raise 'Only a past day can be corrected';
  end if;
  insert into wos_attendance_correction_requests (company_id, worker_id, work_date, requested_status,
    requested_first_in, requested_last_out, requested_break_minutes, reason, requested_by, attendance_daily_id)
  values (p_company_id, p_worker_id, p_work_date, p_requested_status, p_first_in::time, p_last_out::time, p_break_minutes,
    p_reason, p_requested_by, (select id from wos_attendance_daily where worker_id = p_worker_id and work_date = p_work_date));
end $$;

create function cancel_attendance_correction(p_company_id uuid, p_request_id uuid, p_worker_id uuid) returns void
language plpgsql as $$
begin
  update wos_attendance_correction_requests set status = 'cancelled', updated_at = now()
  where id = p_request_id and company_id = p_company_id and worker_id = p_worker_id and status = 'pending';
  if not found then
    raise 'This request is no longer pending';
  end if;
end $$;

-- The office approves a correction by setting its status. Its times are those of the corrected day on the company's clock, and one that
-- wasn't asked for stays as it is. A day that an earlier correction had made a leave has none, so there it comes from the punches.
create function internal.wos_apply_correction() returns trigger
language plpgsql as $$
declare
  zone text := internal.company_zone(new.company_id);
  punched_in timestamptz;
  punched_out timestamptz;
  came timestamptz;
  went timestamptz;
  hours numeric;
begin
  if new.requested_status in ('present', 'late', 'half_day') then
    select min(event_time) filter (where event_type = 'in'), max(event_time) filter (where event_type = 'out')
    into punched_in, punched_out
    from wos_attendance_events punch join internal.wos_punch_days on punch_id = punch.id
    where punch.worker_id = new.worker_id and work_date = new.work_date and (not geofence_enforced or is_within_geofence);
    select first_in, last_out into came, went from wos_attendance_daily where worker_id = new.worker_id and work_date = new.work_date;
    came := coalesce((new.work_date + new.requested_first_in) at time zone zone, came, punched_in);
    went := coalesce((new.work_date + new.requested_last_out) at time zone zone, went, punched_out);
    -- Whoever came in the evening left the next morning.
    if went < came then
      went := (new.work_date + 1 + new.requested_last_out) at time zone zone;
    end if;
  end if;
  hours := greatest(round(extract(epoch from went - came) / 3600 - new.requested_break_minutes / 60.0, 2), 0);
  insert into wos_attendance_daily (company_id, worker_id, work_date, status, first_in, last_out, total_hours, overtime_hours, is_regularized)
  values (new.company_id, new.worker_id, new.work_date, new.requested_status, came, went, hours, greatest(hours - 8, 0), true)
  on conflict (worker_id, work_date) do update
  set status = excluded.status, first_in = came, last_out = went, total_hours = hours, overtime_hours = excluded.overtime_hours,
    is_regularized = true
  returning id into new.attendance_daily_id;
  return new;
end $$;
create trigger wos_apply_correction before update on wos_attendance_correction_requests
  for each row when (new.status = 'approved' and old.status <> 'approved') execute function internal.wos_apply_correction();
