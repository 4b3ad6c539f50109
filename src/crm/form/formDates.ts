import { localDate } from '@/app/company/tenantClock';
import { formatPattern } from '@/ui/time/datePattern';

export const toLocalDay = localDate;

/** "21:05:00" */
export const toLocalTime = (moment: Date) => `${formatPattern(moment, 'HH:mm')}:00`;

/** "Tue, 3 Mar 2026" */
export const prettyDate = (moment: Date) => formatPattern(moment, 'EEE, d MMM yyyy');

/** "09:05 pm" */
export const prettyTime = (moment: Date) => formatPattern(moment, 'hh:mm a').toLowerCase();

export const nextFullHour = (now = new Date()) =>
  new Date(now.getFullYear(), now.getMonth(), now.getDate(), now.getHours() + 1);
