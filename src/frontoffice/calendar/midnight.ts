import { dayOf } from '@/ui/time/dates';

/** The instant at which a day begins on this phone. */
export const midnight = (day: string) => dayOf(day)?.toISOString();
