import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import type { MainStackParams, RouteName } from '@/app/navigation/routes';

/** The permissions of which any one opens a route from this tab, where that is not the route's own alone. */
const OPENED_BY: Partial<Record<RouteName, string[]>> = {
  LeadForm: ['leadform', 'leads'],
  LeadDetail: ['leads'],
  LogActivity: ['logactivity', 'leads'],
  ScheduleVisit: ['schedulevisit', 'leads'],
  Followups: ['followups', 'leads'],
  Reviews: ['reviews', 'customers'],
  QuoteForm: ['quotes'],
};

/** Gives what opens a route, or nothing where the role may not. */
export function useLink() {
  const navigation = useAppNavigation();
  const { canView } = useAccess();
  return <Name extends RouteName>(route: Name, params?: MainStackParams[Name]) =>
    (OPENED_BY[route] ?? [route]).some(canView)
      ? () => navigation.navigate(...([route, params] as never))
      : undefined;
}
