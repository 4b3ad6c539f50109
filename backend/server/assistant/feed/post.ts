import type { InsightAction, InsightDeckItem } from '@/app/assistant/assistantRecords';

/**
 * A post of Home's feed as `insights.ts` and `journeyPosts.ts` write it. `deckOf` adds the columns that all posts have in
 * common.
 */
export type Post = Pick<
  InsightDeckItem,
  'id' | 'category' | 'title' | 'narrative' | 'subject_type' | 'subject_id'
> &
  Partial<InsightDeckItem>;

/** A button that opens a screen of the app. */
export const link = (label: string, route: string, params?: Record<string, unknown>): InsightAction => ({
  action_type: 'navigate',
  label,
  route,
  params,
  primary: true,
});
