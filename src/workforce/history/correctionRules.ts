import { readTypedNumber } from '@/ui/fields/typedNumber';
import type { AttendanceEventRecord, DailyStatus } from '../records';

export const CORRECTION_STATUS_OPTIONS: DailyStatus[] = [
  'present',
  'half_day',
  'leave',
  'week_off',
  'holiday',
  'absent',
];
const HHMM_PATTERN = /^([01]\d|2[0-3]):[0-5]\d$/;

export const EMPTY_CORRECTION = {
  status: 'present' as DailyStatus,
  checkIn: '',
  checkOut: '',
  minutes: '0',
  reason: '',
};

const LONGEST_BREAK = 6 * 3_600_000;

/**
 * The minutes of the day's breaks, as the punches have them. How long a break was that runs into the "out" nobody knows. Whoever was away
 * for longer than six hours was at home: a day can begin with the end of the night before.
 */
export function punchedBreak(punches: Pick<AttendanceEventRecord, 'event_type' | 'event_time'>[]): number {
  const inOrder = [...punches].sort((a, b) => Date.parse(a.event_time) - Date.parse(b.event_time));
  const away = inOrder.map(({ event_type, event_time }, index) => {
    const next = inOrder[index + 1];
    const [type, nextType] = [event_type, next?.event_type].map((made) => made?.toLowerCase());
    const isAway = type === 'out' || (type === 'break_start' && nextType !== 'out');
    const time = next && isAway ? Date.parse(next.event_time) - Date.parse(event_time) : 0;
    return time < LONGEST_BREAK ? time : 0;
  });
  return Math.round(away.reduce((sum, time) => sum + time, 0) / 60_000);
}

const problem = (title: string, message: string) => ({ problem: [title, message] as const });

/** Reads the form. Answers the request, or the title and message of the first mistake in it. */
export function readCorrection(form: typeof EMPTY_CORRECTION) {
  const firstIn = form.checkIn.trim() || null;
  const lastOut = form.checkOut.trim() || null;
  const breakMinutes = readTypedNumber(form.minutes);
  const reason = form.reason.trim();
  if ([firstIn, lastOut].some((time) => time && !HHMM_PATTERN.test(time)))
    return problem('Check the times', 'Enter times as HH:MM on a 24-hour clock, e.g. 09:00.');
  if (firstIn && lastOut && lastOut <= firstIn)
    return problem('Check the times', 'Check-out must be after check-in.');
  if (breakMinutes === null || breakMinutes < 0 || !Number.isInteger(breakMinutes))
    return problem('Check the break', 'Break minutes must be 0 or more.');
  if (!reason) return problem('Reason required', 'Tell your supervisor why the day needs correcting.');
  return { requestedStatus: form.status, firstIn, lastOut, breakMinutes, reason };
}
