import { messageOf } from '@/app/backend/failures';
import { companyDay, localDate, shiftIsoDate, startOfDay } from '@/app/company/tenantClock';
import { getAttendanceDaily, getAttendanceEvents } from '../attendance/attendance';
import { getMyCorrectionRequests } from '../attendance/corrections';
import { punchedBreak } from './correctionRules';

export const DAY_STATUS_STYLES = {
  present: { label: 'Present', background: '#DCFCE7', color: '#16A34A' },
  absent: { label: 'Absent', background: '#FEE2E2', color: '#DC2626' },
  late: { label: 'Late', background: '#FEF3C7', color: '#D97706' },
  half_day: { label: 'Half Day', background: '#E0E7FF', color: '#4F46E5' },
  leave: { label: 'Leave', background: '#DBEAFE', color: '#2563EB' },
  week_off: { label: 'Week Off', background: '#F1F5F9', color: '#64748B' },
  holiday: { label: 'Holiday', background: '#FCE7F3', color: '#DB2777' },
  pending_review: { label: 'Awaiting review', background: '#FFF7ED', color: '#EA580C' },
};

export function daysOfMonth(month: Date): string[] {
  const [year, index] = [month.getFullYear(), month.getMonth()];
  return Array.from({ length: new Date(year, index + 1, 0).getDate() }, (_, day) =>
    localDate(new Date(year, index, day + 1)),
  );
}

export type Month = Awaited<ReturnType<typeof loadAttendance>>;
export type Day = ReturnType<typeof dayIn>;

/** A month's days, punches and correction requests. `requests` is null when only these couldn't be read. */
export async function loadAttendance(companyId: string, workerId: string, month: Date) {
  const dates = daysOfMonth(month);
  const range = { startDate: dates[0] ?? '', endDate: dates.at(-1) ?? '' };
  const [rows, punches, requests] = await Promise.all([
    getAttendanceDaily(companyId, { workerId, ...range }),
    getAttendanceEvents(companyId, {
      workerId,
      startDate: startOfDay(range.startDate),
      endDate: startOfDay(shiftIsoDate(range.endDate, 1)),
    }),
    getMyCorrectionRequests(companyId, workerId, range).catch((error) => {
      console.warn('Correction requests unavailable:', messageOf(error));
      return null;
    }),
  ]);
  return {
    rows,
    // The calendar looks through all punches for each of its days, and a slow phone takes long to work out the day of one.
    punches: punches.map((punch) => ({ ...punch, day: companyDay(punch.event_time) })),
    requests,
  };
}

/** One day of a loaded month, with its colours in the calendar and its correction request. */
export function dayIn(month: Month, date: string) {
  const row = month.rows.find(({ work_date }) => work_date === date);
  const punches = month.punches.filter(({ day }) => day === date);
  const requests = month.requests?.filter(({ work_date }) => work_date === date) ?? [];
  const corrected = requests.find((request) => request.status === 'approved');
  const status = row?.status ?? (punches.length ? 'pending_review' : null);
  return {
    date,
    row,
    punches,
    style: status ? DAY_STATUS_STYLES[status] : undefined,
    request: requests.find((request) => request.status === 'pending') ?? requests[0],
    /** As it was last corrected, or else punched. */
    breakMinutes: corrected?.requested_break_minutes ?? punchedBreak(punches),
  };
}
