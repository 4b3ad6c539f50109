/*
 * Builds the working calendar of the demo companies and fills its past with clock events. The
 * function first gives each company a site, shifts, a roster and holidays, then runs three
 * statements over all companies together: who works when, the punches on those days, and the
 * entries for days without any. Each statement relies on rows written before it, and the workers
 * and their designations must exist already. The figures come from hashes and employee codes
 * instead of random numbers, so the same worker and date give the same result.
 */
import type { Database } from '../../server/postgres/database';
import { COMPANIES } from '../company/companies';
import { day } from '../days';
import { demoId } from '../ids';
import { workerId } from './workers';

/**
 * The only company whose geofence is switched on. The punches use the same id to mark the fence as
 * enforced, so both have to change together.
 */
const OASIS = demoId('company:oasis');
/**
 * Counted in days before today, so a negative number lies ahead. From 62 back to 28 ahead the
 * roster covers 62 + 28 + 1 = 91 days.
 */
const FIRST_DAY = 62;
const LAST_DAY = -28;

/**
 * Each shift spans nine hours, which the one-hour break added at the insert reduces to eight.
 * NIGHT ends on the morning after its work date and is flagged for that. ROSTER picks shifts by
 * code, and a worker whose code is missing here would drop out of the join.
 */
const SHIFTS = [
  { code: 'MORNING', name: 'Morning Shift', start_time: '08:00', end_time: '17:00', color: '#3B82F6' },
  { code: 'GENERAL', name: 'General Shift', start_time: '09:00', end_time: '18:00', color: '#10B981' },
  { code: 'EVENING', name: 'Evening Shift', start_time: '14:00', end_time: '23:00', color: '#F59E0B' },
  {
    code: 'NIGHT',
    name: 'Night Shift',
    start_time: '22:00',
    end_time: '07:00',
    color: '#6366F1',
    overnight: true,
  },
];

/** The offices rest at the weekend, everybody else on two days of their own. The dispatcher loads the vans at night. */
const ROSTER = `
  insert into wos_roster_assignments (company_id, roster_id, worker_id, work_date, shift_id, is_off, off_reason)
  select w.company_id, r.id, w.id, day, case when not off then s.id end, off,
    case when off then coalesce(h.name, 'Weekly off') end
  from wos_workers w
  join wos_rosters r on r.company_id = w.company_id
  join wos_shifts s on s.company_id = w.company_id and s.code = case
    when w.position = 'Dispatch Coordinator' then 'NIGHT'
    when w.department in ('Warehouse', 'Deliveries') then 'MORNING'
    when w.id = $1 then 'EVENING'
    else 'GENERAL' end
  cross join lateral (select r.start_date + n as day from generate_series(0, r.end_date - r.start_date) n) days
  left join wos_holidays h on h.company_id = w.company_id and h.holiday_date = day
  cross join lateral (select h.id is not null or (extract(isodow from day)::int + case
    when w.department in ('Sales', 'Warehouse', 'Deliveries') then right(w.employee_code, 3)::int * 2 else 1 end) % 7 < 2 as off) rest
  where w.is_active`;

/** One day in forty is missed, one in twelve begun late, one in six runs long. Today is left to the workers in $1. */
const PUNCHES = `
  insert into wos_attendance_events (company_id, worker_id, event_type, event_time, latitude, longitude,
    location_accuracy_meters, source, work_mode_applied, geofence_enforced, geofence_distance_meters, is_within_geofence, work_location_id)
  select w.company_id, w.id, punch.type, punch.clock at time zone c.timezone, l.latitude, l.longitude,
    8 + luck % 15, 'mobile_gps', d.work_mode, d.work_mode = 'onsite' and c.id = $2, luck % 45, true, l.id
  from internal.wos_planned_shifts p
  join wos_workers w on w.id = p.worker_id
  join companies c on c.id = w.company_id
  join wos_designations d on d.id = w.designation_id
  join wos_work_locations l on l.id = w.work_location_id
  cross join abs(hashtext(w.employee_code || p.work_date) / 2) luck
  cross join lateral (values
    ('in', starts + (case when luck % 12 = 1 then 20 + luck % 25 else luck % 13 - 8 end) * interval '1 minute'),
    ('break_start', starts + (230 + luck % 20) * interval '1 minute'),
    ('break_end', starts + (290 + luck % 20) * interval '1 minute'),
    ('out', ends + (case when luck % 6 = 2 then 45 + luck % 50 else luck % 9 end) * interval '1 minute')
  ) punch(type, clock)
  where luck % 40 > 0 and punch.clock at time zone c.timezone < now()
    and not (w.id = any($1) and p.work_date >= $3)
    and not exists (select from wos_attendance_daily where worker_id = w.id and work_date = p.work_date)
  order by punch.clock`;

/** What the office enters at the end of a day on which somebody didn't punch. */
const DAYS_WITHOUT_PUNCHES = `
  insert into wos_attendance_daily (company_id, worker_id, work_date, shift_id, status)
  select company_id, worker_id, work_date, shift_id,
    case when not is_off then 'absent' when off_reason = 'Weekly off' then 'week_off' else 'holiday' end
  from wos_roster_assignments where work_date < $1::date - 1 or (is_off and work_date <= $1)
  on conflict do nothing`;

/** Sites, shifts, rosters and two months of punches. The approved leave is in the calendar by then. */
export async function seedAttendance(db: Database) {
  await db.query(
    'insert into internal.wos_attendance_rules (company_id, geofence_enabled) values ($1, true)',
    [OASIS],
  );
  for (const { id: company_id, latitude, longitude, address_line2 } of COMPANIES) {
    // The id is derived from the company's, so the update of the workers can use it without
    // reading the row back.
    const site = { id: demoId(`site:${company_id}`), company_id, latitude, longitude };
    const name = company_id === OASIS ? 'Al Quoz Showroom' : `${address_line2} Showroom`;
    // The punches claim a distance of luck % 45, at most 44 metres, and are all marked as inside
    // the fence. A radius below that would contradict them.
    await db.insert('wos_work_locations', [
      { ...site, name, geo_fence_radius_meters: 150, location_type: 'showroom' },
    ]);
    // The punches are joined through the worker's site and take its coordinates; a worker without
    // one would get no punches at all.
    await db.query('update wos_workers set work_location_id = $1 where company_id = $2', [
      site.id,
      company_id,
    ]);
    await db.insert(
      'wos_shifts',
      SHIFTS.map((shift) => ({ ...shift, company_id, break_duration_minutes: 60 })),
    );
    await db.insert('wos_rosters', [
      { company_id, name: 'Current season', start_date: day(FIRST_DAY), end_date: day(LAST_DAY) },
    ]);
    // One holiday lies 24 days back and one 19 days ahead, both within the roster's range. They
    // must be stored before ROSTER runs, which turns them into days off and takes the reason from
    // their name.
    await db.insert(
      'wos_holidays',
      [24, -19].map((ago) => ({ company_id, name: 'Public holiday', holiday_date: day(ago) })),
    );
  }
  // The parameter is the one worker on the evening shift. A day is off when (weekday + shift) % 7
  // is below 2, with Monday as 1. Offices use 1, so Saturday gives 0 and Sunday 1. In Sales,
  // Warehouse and Deliveries it is twice the number in the employee code: 005 gives 10, hence
  // Thursday (14 % 7 = 0) and Friday.
  await db.query(ROSTER, [workerId('omar')]);
  // The two workers listed get no punches from today on. For a luck of 25 and a start at 08:00, 25
  // % 12 = 1 makes the arrival 20 minutes late, the break runs from 11:55 to 12:55, and the end at
  // 17:00 becomes 17:07. Halving the hash before abs avoids an overflow at the smallest integer.
  // Punches after now are dropped, so a running shift stays open, and days already in the
  // calendar, such as leave, are skipped.
  await db.query(PUNCHES, [[workerId('sara'), workerId('samir')], OASIS, day(0)]);
  // Goes last, since it only fills gaps and leaves existing rows as they are. Working days count
  // as absent up to the day before yesterday, because a night shift begun yesterday ends only this
  // morning; days off are entered up to today.
  await db.query(DAYS_WITHOUT_PUNCHES, [day(0)]);
}

/** More workers, each with a day of attendance and an alert. */
export const GROWING_WORKFORCE = [
  `with hired as (
     insert into wos_workers (company_id, employee_code, first_name, last_name, work_location_id, status)
     select $1, 'TMP-' || n + (select count(*) from wos_workers), names[n % size + 1], surnames[n / 7 % size + 1], site, 'probation'
     from generate_series(1, $2::int / 10) n, (
       select array_agg(first_name) as names, array_agg(last_name) as surnames, count(*) as size,
         (array_agg(work_location_id))[1] as site
       from wos_workers where company_id = $1 and user_id is not null) known
     returning id
   ), attended as (
     insert into wos_attendance_daily (company_id, worker_id, work_date, status)
     select $1, id, internal.company_day($1, now()), 'present' from hired
   )
   insert into wos_compliance_alerts (company_id, worker_id, alert_category, title, due_date)
   select $1, id, 'contract', 'Probation ends', current_date + abs(hashtext(id::text) / 2) % 180 from hired`,
];
