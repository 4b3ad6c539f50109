import { localDate } from '@/app/company/tenantClock';
import { formatPattern } from '@/ui/time/datePattern';
import { clockText } from '../overview/formats';

export const toLocalDay = localDate;

/** "21:05:00" */
export const toLocalTime = (moment: Date) =>
  [moment.getHours(), moment.getMinutes(), 0].map((part) => String(part).padStart(2, '0')).join(':');

/** "Tue, 3 Mar 2026" */
export const prettyDate = (moment: Date) => formatPattern(moment, 'EEE, d MMM yyyy');

/** "09:05 pm" */
export const prettyTime = (moment: Date) => clockText(toLocalTime(moment)).toLowerCase();

export const nextFullHour = (now = new Date()) =>
  new Date(now.getFullYear(), now.getMonth(), now.getDate(), now.getHours() + 1);
