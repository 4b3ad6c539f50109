import type { InsightAction } from '@/app/assistant/assistantRecords';
import { ROUTES } from '@/app/navigation/routes';
import { targetAmong } from './linkTargets';

type InsightActionOption = Omit<InsightAction, 'label'>;

/** Where a link leads among all of the app's routes. */
export const insightTarget = (link?: string | null, given?: Record<string, unknown>) =>
  targetAmong(['MainTabs', ...Object.keys(ROUTES)], link, given);

const targetOf = (action?: InsightActionOption | null) =>
  action?.action_type === 'navigate' ? insightTarget(action.route, action.params) : null;

/** No screen uses it yet. Opens the action's screen. Answers false when the app has none for it. */
export function navigateToInsightAction(
  navigator: { navigate(route: string, params?: object): void },
  action?: InsightActionOption | null,
): boolean {
  const target = targetOf(action);
  if (target) navigator.navigate(target.route, target.params);
  return !!target;
}

/** No screen uses it yet. */
export function firstNavigableAction<Action extends InsightActionOption>(actions?: Action[] | null) {
  const navigable = actions?.filter(targetOf) ?? [];
  return navigable.find(({ primary }) => primary) ?? navigable[0] ?? null;
}
