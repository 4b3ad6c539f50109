/*
 * Builds the row of rings as plain data, each with its look and the route it opens. The order is
 * For You, All, the insights, then the CRM summaries. Insight stories carry a continuation to the
 * first CRM summary, so the player can run on along the row. The number of insights decides which
 * opening rings exist and which ring is the anchor.
 */
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import type { Target } from '@/app/navigation/routes';
import type { SummaryPeriod } from '@/crm/overview/periods';
import { ringOf } from '@/crm/overview/SummaryStoryRings';
import type { SummaryStory } from '@/crm/overview/summaryStories';
import type { StoryRingItem } from '@/ui/story/StoryRings';
import { counted } from '@/ui/words';
import { FOR_YOU } from '../insights/forYou';
import { bandChipLabel, bandStyle, categoryIcon, categoryLabel } from '../insights/insightLabels';

type TodayRing = StoryRingItem & Target<'InsightStory' | 'InsightIndex' | 'CrmSummaryStory'>;

interface Today {
  insights: InsightDeckItem[];
  stories: SummaryStory[];
  period: SummaryPeriod;
  pendingFollowups: number;
}

const GREEN = { tint: '#15803D', soft: '#DCFCE7' };

/** A ring for each insight, then one for each CRM summary, in the order in which the player shows them. */
export function todayRings({ insights, stories, period, pendingFollowups }: Today): TodayRing[] {
  const summary = ({ key }: SummaryStory) =>
    ({ route: 'CrmSummaryStory', params: { startKey: key, ...period } }) as const;
  // Undefined without CRM stories, in which case the insight player has no screen to go on to.
  const continueTo = stories[0] && summary(stories[0]);
  const count = insights.length;
  const rings: TodayRing[] = [];

  // The same threshold of two as in withForYou, so this ring appears only when the deck really
  // gets its summary card.
  if (count > 1)
    rings.push({
      ...GREEN,
      key: FOR_YOU,
      label: 'For You',
      icon: 'sparkles',
      ring: ['#4ADE80', GREEN.tint],
      anchor: true,
      a11y: `For you. A summary of today's ${count} highlights, then each one in full.`,
      route: 'InsightStory',
      params: { startIndex: 0, includeForYou: true, continueTo },
    });
  // This ring is the anchor for a single insight; with more, For You has taken that place.
  if (count > 0)
    rings.push({
      ...GREEN,
      key: '__all__',
      label: 'All',
      icon: 'albums',
      ring: ['#22C55E', GREEN.tint],
      anchor: count === 1,
      a11y: `All ${counted(count, 'highlight')}, in full.`,
      route: 'InsightIndex',
    });
  // The index counts insights alone, because these params don't ask for the For You card. The
  // second insight therefore opens at 1, not 2.
  for (const [startIndex, { id, category, severity, title }] of insights.entries()) {
    const { fg: tint, bg: soft, ring } = bandStyle(severity);
    rings.push({
      key: id,
      label: categoryLabel(category),
      icon: categoryIcon(category),
      tint,
      soft,
      ring,
      badge: severity === 'critical',
      a11y: `${bandChipLabel(severity)}. ${title}. Open story.`,
      route: 'InsightStory',
      params: { startIndex, continueTo },
    });
  }
  for (const story of stories) {
    const everything = `${story.label}. Every CRM figure for ${period.periodLabel.toLowerCase()}, in one place.`;
    // The order of the spreads matters: the anchor text replaces what ringOf gave, and the key
    // comes last so that its prefix holds. The prefix keeps story keys apart from insight ids. A
    // story marked as anchor is the row's anchor only when there are no insights.
    rings.push({
      ...ringOf(story, pendingFollowups > 0 && story.key === 'inquiries'),
      ...(story.anchor && { anchor: count === 0, a11y: everything }),
      ...summary(story),
      key: `crm:${story.key}`,
    });
  }
  return rings;
}
