import { getTenantTimezone, tenantWallTimeToInstant } from '@/app/company/tenantClock';
import type { FeatherName } from '@/ui/iconName';
import { counted } from '@/ui/words';
import type { ShiftRecord, ShiftTimes } from '../records';

export type PunchType = 'IN' | 'OUT' | 'BREAK_START' | 'BREAK_END';

export interface PunchEntry {
  id: string;
  type: PunchType;
  time: string;
  /** Made outside the geofence, so it waits for a supervisor. */
  isHeld?: boolean;
}

export type Shift = ShiftTimes & Pick<ShiftRecord, 'grace_period_minutes'>;

interface ShiftStatusBadge {
  label: string;
  icon: FeatherName;
  color: string;
}

const MINUTE = 60_000;
const USUAL_GRACE = 15;
const RED = 'rgba(239,68,68,0.8)';
const GREEN = 'rgba(16,185,129,0.8)';
const BLUE = 'rgba(59,130,246,0.8)';
const AMBER = 'rgba(245,158,11,0.8)';

const at = (date: string, time: string) =>
  tenantWallTimeToInstant(date, time.slice(0, 5), getTenantTimezone()).getTime();

const EARLY = 240 * MINUTE;

/**
 * From when on punches belong to the day's shift: from midnight, or some hours before a shift that begins soon after it. A night shift goes on
 * after midnight, so on the way to the next one its punches no longer count. Those since its end do: somebody may work by day as well.
 */
export function punchesFrom(day: string, shift: Shift | null, now: number): number {
  const midnight = at(day, '00:00');
  if (!shift) return midnight;
  const [start, end] = [at(day, shift.start_time), at(day, shift.end_time)];
  if (end > start) return Math.min(midnight, start - EARLY);
  const betweenNights = Math.min((start + end) / 2, start - EARLY);
  return now < betweenNights ? midnight : Math.min(end, betweenNights);
}

/** The badge beside the clock: how long until the shift starts, or whether the worker came late. Expects the newest punch first. */
export function shiftBadge(day: string, shift: Shift, punches: PunchEntry[], now: number): ShiftStatusBadge {
  const start = at(day, shift.start_time);
  const graceEnd = start + (shift.grace_period_minutes ?? USUAL_GRACE) * MINUTE;
  const firstIn = punches.filter(({ type }) => type === 'IN').at(-1);
  const late = Math.floor(((firstIn ? Date.parse(firstIn.time) : now) - graceEnd) / MINUTE);
  const until = (instant: number) => Math.ceil((instant - now) / MINUTE);

  if (firstIn && late > 0) return { label: `Punched in ${late} min late`, icon: 'alert-circle', color: RED };
  if (firstIn) return { label: 'Punched in on time', icon: 'check-circle', color: GREEN };
  if (now < start) return { label: `Shift starts in ${until(start)} min`, icon: 'clock', color: BLUE };
  if (now <= graceEnd)
    return { label: `Grace period · ${until(graceEnd)} min left`, icon: 'alert-triangle', color: AMBER };
  const by = late >= 60 ? `${Math.floor(late / 60)}h ${late % 60}m` : `${late} min`;
  return { label: `Late by ${by}`, icon: 'alert-circle', color: RED };
}

/**
 * "IN" and "OUT" can always be chosen. Only who is at work is offered "OUT" first: in a break it would lose the hours after it. None
 * is suggested while the latest punch isn't known, which is null.
 */
export const nextPunches = (latest: PunchType | null | undefined) => ({
  suggested: latest === null ? null : latest === 'IN' || latest === 'BREAK_END' ? 'OUT' : 'IN',
  canStartBreak: latest === 'IN' || latest === 'BREAK_END',
  canEndBreak: latest === 'BREAK_START',
});

/** "5 minutes ago" */
export function elapsedInWords(time: string, now: number): string {
  const minutes = Math.round((now - Date.parse(time)) / MINUTE);
  if (minutes < 1) return 'less than a minute ago';
  const [count, unit] = minutes < 60 ? [minutes, 'minute'] : [Math.round(minutes / 60), 'hour'];
  return `${minutes < 60 ? '' : 'about '}${counted(count, unit)} ago`;
}
