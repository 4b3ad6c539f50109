import { messageOf } from '@/app/backend/failures';
import { getTenantTimezone, localDate, shiftIsoDate, tenantDate } from '@/app/company/tenantClock';
import { getAttendanceDaily, getAttendanceEvents, instantsOfDays } from '../attendance/attendance';
import { getMyCorrectionRequests } from '../attendance/corrections';
import { businessDayStart } from '../punch/shiftRules';
import type { RosterAssignmentRecord } from '../records';
import { getRosterAssignments } from '../schedule/rosters';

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

/** A punch before its date's business day has begun belongs to the night before. */
function businessDayOf(time: string, roster: RosterAssignmentRecord[]): string {
  const shiftOn = (day: string) =>
    roster.find(({ work_date, is_off }) => work_date === day && !is_off)?.shift ?? null;
  const instant = new Date(time);
  const date = tenantDate(instant, getTenantTimezone());
  const before = shiftIsoDate(date, -1);
  return instant < businessDayStart(date, shiftOn(before), shiftOn(date)) ? before : date;
}

/** `requests` is null when they alone couldn't be read. */
export async function loadAttendance(companyId: string, workerId: string, month: Date) {
  const dates = daysOfMonth(month);
  const range = { startDate: dates[0] ?? '', endDate: dates.at(-1) ?? '' };
  // The month's last night ends in the next month, and its first morning may belong to the month before.
  const dayAfter = shiftIsoDate(range.endDate, 1);
  const [rows, events, roster, requests] = await Promise.all([
    getAttendanceDaily(companyId, { workerId, ...range }),
    getAttendanceEvents(companyId, { workerId, ...instantsOfDays(range.startDate, dayAfter) }),
    getRosterAssignments(companyId, {
      workerId,
      startDate: shiftIsoDate(range.startDate, -1),
      endDate: dayAfter,
    }),
    getMyCorrectionRequests(companyId, workerId, range).catch((error) => {
      console.warn('Correction requests unavailable:', messageOf(error));
      return null;
    }),
  ]);
  const punches = events
    .map((event) => ({ ...event, date: businessDayOf(event.event_time, roster) }))
    .filter(({ date }) => dates.includes(date));
  return { rows, punches, requests };
}

/** What the month holds of one day. */
export function dayIn(month: Month, date: string) {
  const row = month.rows.find(({ work_date }) => work_date === date);
  const punches = month.punches.filter((punch) => punch.date === date);
  const requests = month.requests?.filter(({ work_date }) => work_date === date) ?? [];
  const status = row?.status ?? (punches.length ? 'pending_review' : null);
  return {
    date,
    row,
    punches,
    style: status ? DAY_STATUS_STYLES[status] : undefined,
    request: requests.find((request) => request.status === 'pending') ?? requests[0],
  };
}
