import { cleanSearchText } from '@/app/backend/searchText';
import { localDate } from '@/app/company/tenantClock';
import { monthFrom } from '@/ui/time/dates';
import { occursIn } from '@/ui/words';
import type { SessionListItem } from '../sessions/sessionListItem';
import type { SessionQuestion } from '../sessions/sessionLists';

export const QUEUE_STATUSES = {
  all: { label: 'All', icon: 'list-outline', none: 'No sessions found' },
  active: { label: 'Active', icon: 'time-outline', none: 'No active sessions' },
  pending: { label: 'Pending', icon: 'hourglass-outline', none: 'No pending sessions' },
  completed: { label: 'Completed', icon: 'checkmark-circle-outline', none: 'No completed sessions today' },
} as const;

export type QueueStatus = keyof typeof QUEUE_STATUSES;

export interface QueueFilter {
  status: QueueStatus;
  day: string | null;
  search: string;
  mode: 'customer' | 'employee';
}

/** The queue holds this month and the two before it. */
export const queueStart = (now: Date) => localDate(monthFrom(now, -2));

const startDay = ({ started_at }: Pick<SessionListItem, 'started_at'>) => localDate(new Date(started_at));

const ENDED = ['completed', 'abandoned', 'transferred'];

export const isInStatus = ({ status }: Pick<SessionListItem, 'status'>, wanted: QueueStatus) =>
  wanted === 'all' || (wanted === 'completed' ? ENDED.includes(status) : status === wanted);

export function passesFilter(session: SessionListItem, { status, day, search, mode }: QueueFilter): boolean {
  if (!isInStatus(session, status) || (day && startDay(session) !== day)) return false;
  const searched =
    mode === 'customer'
      ? [session.customer_name, session.customer_code]
      : [session.salesman_name, session.salesman_code];
  return !search.trim() || occursIn(search, ...searched);
}

/**
 * The words that the list shows for a missing customer or salesman. They stand in no column, so a search for them is done on the phone
 * alone.
 */
const NAMELESS = { customer: 'walk-in', employee: 'unknown' };

/**
 * Adds to a question for sessions what the backend can filter by: the status, the day and the longest word of the search. `passesFilter`
 * does the rest on the phone, such as a full name, whose parts are in several columns.
 */
export function withFilters(
  queue: SessionQuestion & { from: string },
  { status, day, search, mode }: QueueFilter,
): SessionQuestion {
  const [word] = cleanSearchText(search)
    .split(/[\s*"\\]+/)
    .sort((one, other) => other.length - one.length);
  return {
    ...queue,
    ...(status !== 'all' && { statuses: status === 'completed' ? ENDED : [status] }),
    ...(day && { from: day < queue.from ? queue.from : day, to: day }),
    ...(word && !NAMELESS[mode].includes(search.toLowerCase()) && { naming: { who: mode, word } }),
  };
}
