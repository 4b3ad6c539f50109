import { route } from '@/app/route';

export const homeRoutes = {
  InsightIndex: route(),
  InsightStory: route<{ startIndex?: number; includeForYou?: boolean; continueTo?: string } | undefined>(),
  ThreadStory: route<{
    subjectType: string;
    subjectId: string;
    anchorType?: string;
    anchorId?: string;
    title?: string;
  }>(),
};
