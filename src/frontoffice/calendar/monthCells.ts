import { localDate } from '@/app/company/tenantClock';
import { monthFrom } from '@/ui/time/dates';

/** A month's days, and how many cells stay empty before them in weeks that begin on Sunday. */
export function monthCells(month: Date) {
  const [year, index] = [month.getFullYear(), month.getMonth()];
  const length = new Date(year, index + 1, 0).getDate();
  return {
    empty: monthFrom(month).getDay(),
    days: Array.from({ length }, (_, before) => localDate(new Date(year, index, before + 1))),
  };
}
