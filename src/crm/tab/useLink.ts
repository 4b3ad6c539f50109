import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import type { MainStackParams, RouteName } from '@/app/navigation/routes';

/** The permissions that allow a screen behind a list, where its own name isn't the only one. One is enough. */
const ALLOWED_BY: Partial<Record<RouteName, RouteName[]>> = {
  LeadDetail: ['Leads'],
  LeadForm: ['LeadForm', 'Leads'],
  LogActivity: ['LogActivity', 'Leads'],
  ScheduleVisit: ['ScheduleVisit', 'Leads'],
  Followups: ['Followups', 'Leads'],
  Reviews: ['Reviews', 'Customers'],
  QuoteForm: ['Quotes'],
};

/** `link('Leads')` answers a press handler that opens the route, or undefined where the role may not open it. */
export function useLink() {
  const navigation = useAppNavigation();
  const { canView } = useAccess();
  return <Name extends RouteName>(route: Name, params?: MainStackParams[Name]) =>
    canView(...(ALLOWED_BY[route] ?? [route]))
      ? () => navigation.navigate(...([route, params] as never))
      : undefined;
}
