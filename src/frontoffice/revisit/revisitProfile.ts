import { daysBetween, localDate } from '@/app/company/tenantClock';

export interface LastSession {
  id: string;
  salesman_worker_id: string | null;
  status: string;
  started_at: string;
}

export interface RevisitProfile {
  is_revisit: boolean;
  /** The number that this visit would carry. */
  visit_number: number;
  days_since_last_visit: number | null;
  previous_salesman_worker_id: string | null;
  previous_session_id: string | null;
  prior_active_session_today: boolean;
}

interface KnownVisits {
  priorVisitDates: readonly string[];
  lastSession: LastSession | null;
  /** On this phone's calendar, as the visits are. */
  today: string;
}

export function computeRevisitProfile({ priorVisitDates, lastSession, today }: KnownVisits): RevisitProfile {
  // A phone in a time zone ahead of this one may have logged a visit for what is still tomorrow here.
  const days = priorVisitDates.map((date) => date.slice(0, 10)).map((day) => (day > today ? today : day));
  const latest = days.sort().at(-1);
  return {
    is_revisit: days.length > 0,
    visit_number: new Set(days.filter((day) => day < today)).size + 1,
    days_since_last_visit: latest ? Math.round(daysBetween(latest, today)) : null,
    previous_salesman_worker_id: lastSession?.salesman_worker_id ?? null,
    previous_session_id: lastSession?.id ?? null,
    prior_active_session_today:
      lastSession?.status === 'active' && localDate(new Date(lastSession.started_at)) === today,
  };
}
