import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import type { MainStackParams, RouteName } from '@/app/navigation/routes';

/** Some links also need the permission for a second route: a role that can't see the list of leads is offered no lead. */
const LIST_OF: Partial<Record<RouteName, RouteName>> = { LeadDetail: 'Leads', QuoteForm: 'Quotes' };

/** `link('Leads')` answers a press handler that opens the route, or undefined where the role may not open it. */
export function useLink() {
  const navigation = useAppNavigation();
  const { canOpen } = useAccess();
  return <Name extends RouteName>(route: Name, params?: MainStackParams[Name]) =>
    canOpen(route) && canOpen(LIST_OF[route] ?? route)
      ? () => navigation.navigate(...([route, params] as never))
      : undefined;
}
