/** No screen uses this file yet. */

import { commit } from '@/app/backend/commit/commit';
import { mayFail, upsert } from '@/app/backend/commit/writes';
import { failedTo } from '@/app/backend/failures';

/**
 * Paid unless the entry says otherwise: Unpaid Leave sets is_paid to false after spreading these
 * values, and the order matters because the later value wins.
 */
const leave = (name: string, code: string, annual_quota: number, color: string) => ({
  name,
  code,
  annual_quota,
  color,
  is_paid: true,
});
/**
 * The display order leaves gaps between groups: 1 to 4 for regular earnings, 10 for overtime and
 * 20 to 22 for deductions, so a component can be added without renumbering the rest.
 */
const component = (
  name: string,
  code: string,
  component_type: string,
  calculation_type: string,
  display_order: number,
) => ({ name, code, component_type, calculation_type, display_order });
/**
 * The times include the break: 08:00 to 17:00 is nine hours, of which eight are worked after the
 * 60 minutes. A shift that ends on the next day, such as 22:00 to 07:00, also needs the overnight
 * flag.
 */
const shift = (name: string, code: string, start_time: string, end_time: string, color: string) => ({
  name,
  code,
  start_time,
  end_time,
  color,
  break_duration_minutes: 60,
});

/**
 * Keyed by table name, and written in this order. A row is recognised by its code, so changing a
 * code here would add a second row to companies already set up, whereas changing another value
 * updates the row they have. The housing allowance points to its base by code too: with a basic
 * salary of 4000, its 25 percent is 1000.
 */
const SETUP = {
  wos_engagement_types: [
    { name: 'Full-Time Employee', code: 'FTE', pay_basis: 'monthly', requires_shift: true },
    { name: 'Part-Time Employee', code: 'PTE', pay_basis: 'hourly', requires_shift: true },
    { name: 'Daily Wage Worker', code: 'DWW', pay_basis: 'daily', requires_shift: false },
    { name: 'Contractor', code: 'CON', pay_basis: 'monthly', requires_shift: false },
    { name: 'Piece Rate Worker', code: 'PRW', pay_basis: 'piece_rate', requires_output_tracking: true },
  ],
  wos_leave_types: [
    { ...leave('Annual Leave', 'AL', 30, '#10B981'), is_encashable: true },
    { ...leave('Sick Leave', 'SL', 15, '#EF4444'), min_days_notice: 0 },
    { ...leave('Unpaid Leave', 'UL', 0, '#6B7280'), is_paid: false },
    leave('Maternity Leave', 'ML', 45, '#EC4899'),
    leave('Paternity Leave', 'PL', 5, '#3B82F6'),
  ],
  wos_salary_components: [
    component('Basic Salary', 'BASIC', 'earning', 'fixed', 1),
    {
      ...component('Housing Allowance', 'HRA', 'earning', 'percentage', 2),
      percentage_of: 'BASIC',
      percentage_value: 25,
    },
    component('Transport Allowance', 'TA', 'earning', 'fixed', 3),
    component('Food Allowance', 'FA', 'earning', 'fixed', 4),
    { ...component('Overtime', 'OT', 'earning', 'formula', 10), is_prorated: false },
    component('Salary Advance', 'ADV', 'deduction', 'fixed', 20),
    component('Loan Deduction', 'LOAN', 'deduction', 'fixed', 21),
    component('Absence Deduction', 'ABS', 'deduction', 'formula', 22),
  ],
  wos_compensation_rules: [
    {
      name: 'Standard UAE Rules',
      code: 'STD-UAE',
      pay_frequency: 'monthly',
      applicable_worker_types: ['employee', 'contractor'],
      standard_hours_per_day: 8,
      standard_days_per_week: 6,
      standard_days_per_month: 26,
      ot_threshold_hours_daily: 8,
      ot_rate_multiplier: 1.25,
      double_ot_threshold_hours: 12,
      double_ot_rate_multiplier: 1.5,
      holiday_rate_multiplier: 2,
      weekend_rate_multiplier: 1.5,
      late_grace_minutes: 15,
    },
  ],
  wos_shifts: [
    shift('Morning Shift', 'MORNING', '08:00', '17:00', '#3B82F6'),
    shift('Evening Shift', 'EVENING', '14:00', '23:00', '#F59E0B'),
    { ...shift('Night Shift', 'NIGHT', '22:00', '07:00', '#6366F1'), overnight: true },
    shift('General Shift', 'GENERAL', '09:00', '18:00', '#10B981'),
  ],
};

/** Gives a company the usual set-up, or restores it. A refused row doesn't stop the others, and is told at the end. */
export async function initializeWosForCompany(companyId: string) {
  // One flat list of 23 rows, whose order is kept so that each answer below can be matched to its
  // row by index.
  const rows = Object.entries<{ name: string }[]>(SETUP).flatMap(([table, entries]) =>
    entries.map((entry) => ({ table, row: { ...entry, company_id: companyId } })),
  );
  // Each row is wrapped in mayFail by itself, so a refusal stays with that row. The conflict key
  // of company and code makes a repeated run overwrite the existing row, including values that the
  // company has changed since.
  const answers = await commit<{ refused: unknown }[]>(
    { on: ['companies', companyId], typed: 'set up' },
    rows.map(({ table, row }) => mayFail([upsert(table, row, ['company_id', 'code'])])),
  );
  const refused = rows.filter((_, index) => answers[index]?.refused).map(({ row }) => row.name);
  // The message names all the refused rows, but only the first refusal is passed on as the cause.
  if (refused.length)
    throw failedTo(`set up ${refused.join(', ')}`, answers.find((answer) => answer.refused)?.refused);
}
