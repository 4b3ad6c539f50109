/*
 * Gathers today's insights and the CRM summaries, has todayRings merge them into one row, and
 * opens the route that a tapped ring carries. The rings hold their own route and params, so this
 * component needs no knowledge of the separate stories.
 */
import { CommonActions } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { numberOrZero } from '@/app/backend/looseValues';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useAppSelector } from '@/app/store';
import { PERIOD_OPTIONS } from '@/crm/overview/periods';
import { useCrmPeriod, useCrmSummary } from '@/crm/overview/useCrmSummary';
import { StoryRings } from '@/ui/story/StoryRings';
import { feedColors } from '../feedTheme';
import { useInsightDeck } from '../useInsightDeck';
import { todayRings } from './todayRings';

/**
 * The row of rings at the top of Home, each of which opens a story. Shows nothing while loading or after a failure, which the
 * story screens report themselves.
 */
export function TodayInsightsSection() {
  const navigation = useAppNavigation();
  const deck = useInsightDeck();
  // The tabs decide whether the CRM summary is asked for: it depends on CrmScreen being among
  // them.
  const hasCrm = useAppSelector(({ navigationConfig }) =>
    navigationConfig.tabs.some(({ component }) => component === 'CrmScreen'),
  );
  const period = useCrmPeriod(PERIOD_OPTIONS[0]);
  const { overview, stories } = useCrmSummary(period, hasCrm);
  // The two sources fail apart: a failed CRM overview removes only its own rings, and a missing
  // insight count is taken as zero.
  const rings = todayRings({
    insights: numberOrZero(deck.count) > 0 ? deck.items : [],
    stories: overview.failed ? [] : stories,
    period,
    pendingFollowups: numberOrZero(overview.data?.pending_followup_count),
  });

  // Stays below the hooks, which must run in the same order on each render.
  if (!rings.length) return null;
  const open = (index: number) => {
    const ring = rings[index];
    if (ring) navigation.dispatch(CommonActions.navigate(ring.route, ring.params));
  };
  return (
    <View style={styles.edgeToEdge}>
      <StoryRings
        items={rings}
        ink={feedColors.textPrimary}
        inkSoft={feedColors.textSecondary}
        onOpen={open}
      />
    </View>
  );
}

/**
 * Widens the row by 16 on both sides, past its parent's content.
 */
const styles = StyleSheet.create({ edgeToEdge: { marginHorizontal: -16 } });
