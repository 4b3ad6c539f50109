import type { InsightAction, InsightDeckItem } from '@/app/assistant/assistantRecords';

/** What a source says of a post; the deck fills in the rest. */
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
