import type { InsightAction } from '@/app/assistant/assistantRecords';
import type { RouteName } from '@/app/navigation/routes';
import { insightTarget } from '@/copilot/links/insightLinks';
import { objectsOf } from '../values';

/** The actions that lead somewhere the role may go, the primary one apart. */
export function cardActions(options: unknown, canOpen: (route: RouteName) => boolean) {
  const valid = objectsOf<InsightAction>(options).filter(({ action_type, route, params, query }) => {
    if (action_type === 'run_query') return !!query;
    const target = action_type === 'navigate' && insightTarget(route, params);
    return !!target && canOpen(target.route);
  });
  const primary = valid.find((action) => action.primary) ?? valid[0];
  return { primary, extras: valid.filter((action) => action !== primary) };
}
