import { deviceToday, localDate, shiftIsoDate } from '@/app/company/tenantClock';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { dayAndMonth } from '@/ui/time/dates';
import { capitalised } from '@/ui/words';

/** "07 Mar 2025", of a calendar day or an instant. */
export const dateText = (value: string) => formatPattern(value, 'dd MMM yyyy');

/** "04:05 PM" */
export const timeText = (instant: string) => formatPattern(instant, 'hh:mm a');

export const timeAndDate = (instant: string) => `${timeText(instant)} · ${dateText(instant)}`;

/** "Today · 04:05 PM", "7 Mar · 04:05 PM" */
export function startText(instant: string): string {
  const [date, today] = [new Date(instant), deviceToday()];
  const near = { [today]: 'Today', [shiftIsoDate(today, -1)]: 'Yesterday' };
  return `${near[localDate(date)] ?? dayAndMonth(date)} · ${timeText(instant)}`;
}

const { semantic, text, neutral } = theme.colors;
const tone = (name: 'success' | 'warning' | 'danger' | 'info') => ({
  color: semantic[name],
  backgroundColor: semantic[`${name}Soft`],
});
const PLAIN = { color: text.muted, backgroundColor: neutral.surface };

const STATUS_LOOKS = new Map([
  ['active', { label: 'Active', ...tone('success') }],
  ['pending', { label: 'Pending', ...tone('warning') }],
  ['completed', { label: 'Completed', ...tone('success') }],
  ['abandoned', { label: 'Abandoned', ...tone('danger') }],
  ['transferred', { label: 'Transferred', ...tone('info') }],
]);

/** A status at the front desk and on the session's own page. */
export const getStatusConfig = (status: string) => STATUS_LOOKS.get(status) ?? { label: status, ...PLAIN };

const BOARD_TONES = new Map([
  ['active', tone('success')],
  ['completed', tone('info')],
  ['transferred', tone('warning')],
  ['abandoned', tone('danger')],
]);

/** A status on the boards, where only a running session is green. */
export const boardStatus = (status: string) => ({ label: capitalised(status), ...BOARD_TONES.get(status) });

/** The minutes of a running session, which turn amber once it runs long. */
export const runningLook = (minutes: number) => ({
  label: `${minutes} min`,
  ...tone(minutes > 30 ? 'warning' : 'success'),
});
