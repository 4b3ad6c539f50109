/*
 * Builds a worker's week for display: it counts seven dates from a Sunday, reads that week's
 * roster assignments and the company's shifts together, and joins each date to its assignment in
 * memory.
 */
import { localDate, shiftIsoDate } from '@/app/company/tenantClock';
import { getRosterAssignments, getShifts } from './rosters';

export const sundayOf = (date: Date) => shiftIsoDate(localDate(date), -date.getDay());
export const daysOfWeek = (sunday: string) =>
  Array.from({ length: 7 }, (_, day) => shiftIsoDate(sunday, day));

/** "13:30:00" as "1:30 PM". */
export function timeOfDay(time: string): string {
  const [hour = '', minutes] = time.split(':');
  // Hours 0 and 12 both leave 0 after the modulo, so `|| 12` fills in: "00:15:00" becomes "12:15
  // AM" and "12:15:00" becomes "12:15 PM".
  return `${Number(hour) % 12 || 12}:${minutes} ${Number(hour) >= 12 ? 'PM' : 'AM'}`;
}

export type ScheduleDay = Awaited<ReturnType<typeof loadSchedule>>['days'][number];

export async function loadSchedule(companyId: string, workerId: string, sunday: string) {
  const [assignments, shifts] = await Promise.all([
    getRosterAssignments(companyId, { workerId, startDate: sunday, endDate: shiftIsoDate(sunday, 6) }),
    getShifts(companyId),
  ]);
  const days = daysOfWeek(sunday).map((date) => {
    // A date without an assignment still gets a day: `is_off` is false and `shift` undefined,
    // whereas a day off has null.
    const { is_off, shift, off_reason, notes } =
      assignments.find(({ work_date }) => work_date === date) ?? {};
    // A day off may still name its usual shift.
    return { date, is_off: !!is_off, shift: is_off ? null : shift, off_reason, notes };
  });
  return { days, shifts };
}
