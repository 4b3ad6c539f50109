import { deviceToday, shiftIsoDate } from '@/app/company/tenantClock';
import { shortDay } from '@/ui/time/dates';
import { keyAsPhrase } from '@/ui/words';

/** The change in per cent; null where there was nothing to grow from. */
export function deltaPct(current: number, previous: number | null | undefined): number | null {
  if (previous) return ((current - previous) / previous) * 100;
  return current > 0 ? null : 0;
}

export const pctOf = (part: number, total: number) => (total > 0 ? (part * 100) / total : 0);

export const grouped = (count: number) => count.toLocaleString();

/** "walk_in" reads "Walk in". */
export const pretty = keyAsPhrase;

/** "01:30 PM" for "13:30:00"; empty for what is no time. */
function clockText(time?: string | null): string {
  const [hours = Number.NaN, minutes] = time ? time.split(':').map(Number) : [];
  if (Number.isNaN(hours)) return '';
  const digits = [hours % 12 || 12, minutes || 0].map((part) => String(part).padStart(2, '0'));
  return `${digits.join(':')} ${hours < 12 ? 'AM' : 'PM'}`;
}

/** When a follow-up is due. Only its day makes it overdue. */
export function formatFollowupWhen(
  date: string | null,
  time?: string | null,
): { label: string; overdue: boolean } {
  if (!date) return { label: '', overdue: false };
  const today = deviceToday();
  const at = clockText(time) && `, ${clockText(time)}`;
  if (date < today) return { label: `Overdue · ${shortDay(date)}${at}`, overdue: true };
  const day = date === today ? 'Today' : date === shiftIsoDate(today, 1) ? 'Tomorrow' : shortDay(date);
  return { label: day + at, overdue: false };
}
