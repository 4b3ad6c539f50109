import { supabase } from '@/app/backend/client';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { listRows } from '../companyRows';
import type { AttendanceDailyRecord, DailyStatus } from '../records';

const DAYS_AHEAD = 30;

export type AttendanceSummary = Awaited<ReturnType<typeof getAttendanceSummary>>;
export type WorkforceDashboardSummary = Awaited<ReturnType<typeof getDashboardSummary>>;

/** The day's rows by status. `total_workers` counts these rows, not the company's workers. */
export async function getAttendanceSummary(companyId: string, date: string) {
  const rows = await listRows<Pick<AttendanceDailyRecord, 'id' | 'status'>>(
    'wos_attendance_daily',
    companyId,
    {
      columns: 'id, status',
      equal: { work_date: date },
    },
  );
  const count = (...statuses: DailyStatus[]) => rows.filter(({ status }) => statuses.includes(status)).length;
  return {
    date,
    total_workers: rows.length,
    present: count('present'),
    absent: count('absent'),
    late: count('late'),
    half_day: count('half_day'),
    on_leave: count('leave'),
    week_off: count('week_off'),
    holiday: count('holiday'),
    attendance_percentage:
      rows.length && Math.round((100 * count('present', 'late', 'half_day')) / rows.length),
  };
}

export async function getDashboardSummary(companyId: string) {
  const today = tenantToday();
  const lastDay = shiftIsoDate(today, DAYS_AHEAD);
  const counting = (table: string, equal: Record<string, unknown> = {}) =>
    supabase
      .from(table)
      .select('id', { count: 'exact', head: true })
      .match({ ...equal, company_id: companyId });
  const workers = () => counting('wos_workers', { is_active: true });
  const days = (status: DailyStatus) => counting('wos_attendance_daily', { work_date: today, status });
  const queries = {
    total_workers: workers(),
    active_workers: workers().eq('status', 'active'),
    on_leave_today: workers().eq('status', 'on_leave'),
    present_today: days('present'),
    absent_today: days('absent'),
    late_today: days('late'),
    pending_approvals: counting('wos_leave_applications', { status: 'pending' }),
    expiring_documents: counting('wos_compliance_alerts')
      .in('status', ['pending', 'overdue', 'escalated'])
      .lte('due_date', lastDay),
    upcoming_holidays: counting('wos_holidays').gte('holiday_date', today).lte('holiday_date', lastDay),
    pending_payroll: counting('wos_payroll_periods').in('status', ['open', 'processing', 'calculated']),
  };
  const counts = await Promise.all(
    Object.entries(queries).map(async ([figure, query]) => [figure, (await query.throwOnError()).count ?? 0]),
  );
  return Object.fromEntries(counts) as Record<keyof typeof queries, number>;
}
