import type { InsightAction } from '@/app/assistant/assistantRecords';
import { objectsOf } from '@/app/backend/looseValues';
import { type InsightTarget, targetAmong } from '@/copilot/links/linkTargets';

/** A link with its target, or a question for the assistant. */
export type CardAction = InsightAction & { target: InsightTarget | null };

/** The actions of a card that the app can carry out, with the primary one apart. */
export function cardActions(options: unknown, routes: readonly string[]) {
  const valid: CardAction[] = objectsOf<InsightAction>(options)
    .map((action) => ({
      ...action,
      target: action.action_type === 'navigate' ? targetAmong(routes, action.route, action.params) : null,
    }))
    .filter(({ action_type, query, target }) => target || (action_type === 'run_query' && query));
  const primary = valid.find((action) => action.primary) ?? valid[0];
  return { primary, extras: valid.filter((action) => action !== primary) };
}
