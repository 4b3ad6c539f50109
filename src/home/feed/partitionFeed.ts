import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import type { FeedJourney } from './feedJourney';

type FeedPost =
  | { kind: 'journey'; item: InsightDeckItem }
  | { kind: 'legacy'; item: InsightDeckItem; journey: FeedJourney };

const isJourneyFeedItem = ({ thread }: InsightDeckItem) => Array.isArray(thread?.sections);

/** The items that can be drawn as posts. The others are only told as stories. */
export const partitionFeed = (items: InsightDeckItem[]): FeedPost[] =>
  items.flatMap((item): FeedPost[] => {
    if (isJourneyFeedItem(item)) return [{ kind: 'journey', item }];
    if (!item.journey || !item.subject_type || !item.subject_id) return [];
    return [{ kind: 'legacy', item, journey: item.journey as unknown as FeedJourney }];
  });
