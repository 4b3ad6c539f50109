import type { InsightAction, InsightDeckItem } from '@/app/assistant/assistantRecords';

/** A post as its source writes it. `deckOf` adds the columns that all posts have in common. */
export type Post = Pick<
  InsightDeckItem,
  'id' | 'category' | 'title' | 'narrative' | 'subject_type' | 'subject_id'
> &
  Partial<InsightDeckItem>;

export const link = (label: string, route: string, params?: Record<string, unknown>): InsightAction => ({
  action_type: 'navigate',
  label,
  route,
  params,
  primary: true,
});
