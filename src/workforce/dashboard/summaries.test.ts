/** @jest-environment ./backend/testing/environment.ts */
import { insert } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { setTenantTimezone, shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { openTestCompany } from '../testRows';
import { getAttendanceSummary, getDashboardSummary } from './summaries';

// At any hour, one of these zones has another date than UTC.
test.each(['Pacific/Kiritimati', 'Pacific/Pago_Pago'])(
  "the figures are of the company's today in %s, and the late have attended",
  async (zone) => {
    const { company: company_id, hers } = await openTestCompany();
    setTenantTimezone(zone);
    const today = tenantToday();
    const days = ['present', 'late', 'half_day', 'absent', 'leave', 'week_off', 'holiday'].map((status) => ({
      company_id,
      worker_id: newId(),
      work_date: today,
      status,
    }));
    await insert(
      'wos_workers',
      days.map(({ worker_id, status }) => ({
        id: worker_id,
        company_id,
        status: status === 'leave' ? 'on_leave' : 'active',
      })),
    );
    await insert('wos_attendance_daily', days);
    await insert(
      'wos_compliance_alerts',
      [-40, 30, 31].map((ahead) => ({
        ...hers,
        title: 'Visa',
        due_date: shiftIsoDate(today, ahead),
        status: ahead < 0 ? 'overdue' : 'pending',
      })),
    );
    await insert(
      'wos_holidays',
      [-1, 0, 31].map((ahead) => ({ company_id, holiday_date: shiftIsoDate(today, ahead) })),
    );

    expect(await getAttendanceSummary(company_id, today)).toMatchObject({
      total_workers: 7,
      late: 1,
      on_leave: 1,
      attendance_percentage: 43,
    });
    expect((await getAttendanceSummary(company_id, '2020-01-01')).attendance_percentage).toBe(0);
    expect(await getDashboardSummary(company_id)).toEqual({
      total_workers: 8,
      active_workers: 7,
      on_leave_today: 1,
      present_today: 1,
      absent_today: 1,
      late_today: 1,
      pending_approvals: 0,
      expiring_documents: 2,
      upcoming_holidays: 1,
      pending_payroll: 0,
    });
  },
);
