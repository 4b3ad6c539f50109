import { route } from '@/app/navigation/route';
import type { SummaryStoryParams } from '@/crm/routes';

interface InsightStoryParams {
  /** Counts the For You card where that is in the deck. */
  startIndex?: number;
  includeForYou?: boolean;
  /** The screen that takes the player's place after its last card. */
  continueTo?: { route: 'CrmSummaryStory'; params: SummaryStoryParams };
}

/** The params that are given choose what is shown: a whole domain, one kind of record of a customer or domain, or one record. */
export interface ThreadStoryParams {
  anchorType?: string;
  anchorId?: string;
  subjectType?: string;
  subjectId?: string;
  title?: string;
}

export const homeRoutes = {
  InsightIndex: route({ screen: () => require('./insights/InsightIndexScreen').InsightIndexScreen }),
  InsightStory: route<InsightStoryParams | undefined>({
    screen: () => require('./insights/InsightStoryScreen').InsightStoryScreen,
  }),
  ThreadStory: route<ThreadStoryParams>({
    screen: () => require('./threads/ThreadStoryScreen').ThreadStoryScreen,
  }),
};
