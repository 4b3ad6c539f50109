/*
 * Computes salaries for the running month and the six before it, almost wholly inside the
 * database. Components and periods are stored first; then entries count days from the attendance,
 * lines turn them into amounts, and totals add the lines up. Workers and attendance must therefore
 * be seeded earlier. GROWING_PAYROLL separately adds ten flat months for added workers without
 * entries; it joins the periods it inserts to the stored ones by union, because a statement
 * doesn't see its own new rows in the table.
 */
import type { Database } from '../../server/postgres/database';
import { COMPANIES } from '../company/companies';
import { day } from '../days';

/**
 * The codes are matched in LINES. Its last branch takes whatever isn't BASIC, HRA or OT as
 * absence, so a new component needs a case of its own there.
 */
const COMPONENTS = [
  { code: 'BASIC', name: 'Basic Salary', component_type: 'earning', display_order: 1 },
  { code: 'HRA', name: 'Housing Allowance', component_type: 'earning', display_order: 2 },
  { code: 'OT', name: 'Overtime', component_type: 'earning', display_order: 10 },
  { code: 'ABS', name: 'Absence Deduction', component_type: 'deduction', display_order: 22 },
];

/** Six months are paid; the running one is calculated only, and no worker sees it. */
const PERIODS = `
  insert into wos_payroll_periods (company_id, name, start_date, end_date, pay_date, status)
  select id, to_char(month, 'FMMonth YYYY'), month, month + interval '1 month - 1 day', month::date + 26,
    case when n = 0 then 'calculated' else 'paid' end
  from companies, generate_series(0, 6) n, date_trunc('month', $1::timestamp - n * interval '1 month') month`;

/** Days and overtime come from the attendance, as far back as there is any. */
const ENTRIES = `
  insert into wos_payroll_entries (company_id, payroll_period_id, worker_id, status, paid_at, working_days, present_days, leave_days,
    overtime_hours, payment_mode, component_breakdown)
  select p.company_id, p.id, w.id, p.status, case when p.status = 'paid' then (pay_date + time '06:00') at time zone 'UTC' end,
    due, due - absent - on_leave, on_leave, overtime, 'bank_transfer',
    '[{"componentId": "__meals", "componentType": "deduction", "name": "Staff meals", "amount": 120.6}]'
  from wos_payroll_periods p join wos_workers w using (company_id),
    lateral (select count(*) as due from internal.wos_weekdays(start_date, end_date)) weekdays,
    lateral (
      select count(*) filter (where status = 'absent') as absent, count(*) filter (where status = 'leave') as on_leave,
        coalesce(round(sum(overtime_hours), 1), 0) as overtime
      from wos_attendance_daily where worker_id = w.id and work_date between start_date and end_date) days
  where w.is_active and w.joining_date <= start_date`;

/**
 * The basic salary is multiplied by a factor for each component. With 8800 a month and 22 working
 * days, an hour is worth 8800 / 22 / 8 = 50, so four hours of overtime at 1.25 bring 250, and
 * housing adds 2200. Absence is what remains of the working days after presence and leave. Amounts
 * of zero get no line, so a month without overtime or absence shows neither.
 */
const LINES = `
  insert into wos_payroll_entry_components (company_id, payroll_entry_id, component_id, component_type, amount, calculation_details)
  select e.company_id, e.id, c.id, c.component_type, amount, jsonb_build_object('name', c.name)
  from wos_payroll_entries e join wos_workers w on w.id = e.worker_id
  join wos_salary_components c on c.company_id = e.company_id
  cross join round(basic_salary * case c.code
    when 'BASIC' then 1
    when 'HRA' then 0.25
    when 'OT' then overtime_hours * 1.25 / 8 / working_days
    else (working_days - present_days - leave_days) / working_days end, 2) amount
  where amount > 0
  order by e.id, c.display_order`;

/**
 * The 120.6 is the staff meals deduction, which ENTRIES writes into the breakdown and which has no
 * line of its own; the two figures must stay equal. Earnings of 8800 + 2200 + 250 = 11250 without
 * absence leave 11129.40. The coalesce matters for such months: without a deduction line the sum
 * is null, and so would be the net salary.
 */
const TOTALS = `
  update wos_payroll_entries e set total_earnings = earned, total_deductions = deducted, net_salary = earned - deducted
  from (
    select payroll_entry_id, sum(amount) filter (where component_type = 'earning') as earned,
      coalesce(sum(amount) filter (where component_type = 'deduction'), 0) + 120.6 as deducted
    from wos_payroll_entry_components group by 1) sums
  where e.id = payroll_entry_id`;

export async function seedPayroll(db: Database) {
  await db.insert(
    'wos_salary_components',
    COMPANIES.flatMap(({ id }) => COMPONENTS.map((component) => ({ ...component, company_id: id }))),
  );
  // Makes seven periods for each company, from the first to the last day of a month and paid on
  // the 27th. Only the running month is 'calculated', and its entries take over that status and
  // have no payment time.
  await db.query(PERIODS, [day(0)]);
  // The order is fixed, as each statement reads what the one before it wrote. Only active workers
  // who had joined by the first day of a period get an entry for it. Months older than the
  // attendance have no absences to count, so they come out as fully worked.
  for (const step of [ENTRIES, LINES, TOTALS]) await db.query(step);
}

/** Ten paid months for each of the added workers, with the periods that the company lacks for it. */
export const GROWING_PAYROLL = `
  with months as (select date_trunc('month', current_date - n * interval '1 month')::date as month from generate_series(1, 10) n),
  earlier as (
    insert into wos_payroll_periods (company_id, name, start_date, end_date, pay_date, status)
    select $1, to_char(month, 'FMMonth YYYY'), month, month + interval '1 month - 1 day', month + 26, 'paid'
    from months where month not in (select start_date from wos_payroll_periods where company_id = $1)
    returning *
  ), periods as (
    select *, (select count(*) from internal.wos_weekdays(start_date, end_date)) as due
    from (select * from wos_payroll_periods where company_id = $1 and status = 'paid' union all select * from earlier) paid
  ), hired as (
    select id, 3000 + abs(hashtext(employee_code) % 30) * 100 as pay from wos_workers
    where company_id = $1 and employee_code like 'TMP-%' and id not in (select worker_id from wos_payroll_entries)
    limit $2::int / 10
  ), entries as (
    insert into wos_payroll_entries (company_id, payroll_period_id, worker_id, status, paid_at, working_days, present_days,
      payment_mode, total_earnings, total_deductions, net_salary)
    select $1, periods.id, hired.id, 'paid', pay_date, due, due, 'bank_transfer', pay, 0, pay from hired, periods
    returning id, total_earnings
  )
  insert into wos_payroll_entry_components (company_id, payroll_entry_id, component_id, component_type, amount)
  select $1, entries.id, basic.id, 'earning', total_earnings
  from entries join wos_salary_components basic on basic.company_id = $1 and basic.code = 'BASIC'`;
