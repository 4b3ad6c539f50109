import { route } from '@/app/navigation/route';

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
