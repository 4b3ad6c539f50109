import { dayOf } from '@/ui/time/dates';

/** Why a typed date can't be taken, if so. The backend would read "3/4/2026" in its own way. */
export const dateFault = (text: string | undefined) =>
  text && !dayOf(text) ? 'Enter a real date as YYYY-MM-DD' : undefined;
