import { dayOf } from '@/ui/time/dates';

/**
 * Why a typed date is refused, or undefined. Only "YYYY-MM-DD" is taken, since the backend could read "3/4/2026" as March or
 * April.
 */
export const dateFault = (text: string | undefined) =>
  text && !dayOf(text) ? 'Enter a real date as YYYY-MM-DD' : undefined;
