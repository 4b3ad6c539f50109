/*
 * Puts the CRM tab together: a scrolling page of figures under a floating header. The period
 * chosen in the header is held here and turned into the dates that feed the summary query, the
 * panels and the story screen, so they speak of the same span. The header reports its real height,
 * which comes back as the page's top padding and as the header's own sliding distance. The page's
 * scroll events go to the tab bar, whose offset also moves the header.
 */
import { useState } from 'react';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { whyFailed } from '@/app/backend/failures';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { Paper } from '@/ui/ink';
import { Loading } from '@/ui/notices/Notice';
import { readAgain } from '@/ui/read/readAgain';
import { useReturn } from '@/ui/read/useReturn';
import { ScreenStatusBar } from '@/ui/screen/ScreenStatusBar';
import { useTabBar } from '@/ui/screen/TabBarContext';
import { MessageCard } from '../cards';
import { type CrmPeriodOption, PERIOD_OPTIONS } from '../overview/periods';
import { SummaryStoryRings } from '../overview/SummaryStoryRings';
import { useCrmPeriod, useCrmSummary } from '../overview/useCrmSummary';
import { CreateButton } from './CreateButton';
import { CrmHeader } from './CrmHeader';
import { Panels } from './Panels';
import { PeriodButton } from './PeriodButton';
import { CRM_PALETTE } from './palette';

/**
 * The header comes after the scroll view in the tree, so it is painted over the page. Without a
 * company the message card takes the place of the loading notice, and both header buttons are left
 * out.
 */
export function CrmScreen() {
  const navigation = useAppNavigation();
  const { companyId, currency } = useAuth();
  const insets = useSafeAreaInsets();
  const tabBar = useTabBar();
  // The single source of the period. The header's button reads it and replaces it, and a new
  // option gives a new period for the summary below.
  const [option, setOption] = useState<CrmPeriodOption>(PERIOD_OPTIONS[0]);
  // Zero means that the header hasn't been laid out yet.
  const [measured, setMeasured] = useState(0);
  // Spread into the story route's parameters too, so a story opens on the period shown here. If
  // the pressed index has no story, the route starts at 'summary'.
  const period = useCrmPeriod(option);
  const { overview, stories, hasModule } = useCrmSummary(period);
  // Reads the figures again whenever the tab comes back: quotes, orders and customers may have changed on other screens.
  useReturn(() => void readAgain(['crm']), false);
  // May be missing, so the panels wait for it and the badge on the inquiries story reads it with
  // `?.`. The error card is decided separately: where the query keeps its data after a failure,
  // card and figures stand together.
  const figures = overview.data;
  // Until the first layout an estimate stands in: an inset of 47 gives 217. Once the header
  // reports, say, 230, that number takes over. Padding, refresh spinner and header share the
  // value, so the first card starts 4 below the header's edge.
  const top = measured || insets.top + 170;

  return (
    <View style={styles.page}>
      <ScreenStatusBar style="dark" />
      <ScrollView
        onScroll={tabBar?.handleScroll}
        scrollEventThrottle={16}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingTop: top + 4, paddingBottom: insets.bottom + 112 }]}
        refreshControl={
          <RefreshControl
            refreshing={overview.refreshing}
            onRefresh={() => void overview.refresh()}
            progressViewOffset={top}
          />
        }
      >
        <Paper>
          {!companyId && (
            <MessageCard
              title="No company selected"
              message="CRM data is scoped to a company. Sign in again to continue."
            />
          )}
          {!!companyId && overview.status === 'loading' && <Loading label="Loading your CRM overview…" />}
          {!!overview.error && (
            <MessageCard
              title="Could not load CRM"
              message={whyFailed(
                overview.error,
                'This is a connection problem, not an empty pipeline. Pull to refresh.',
              )}
              onRetry={overview.retry}
            />
          )}
          {figures && (
            <Panels figures={figures} period={period} currency={currency || 'AED'} hasModule={hasModule} />
          )}
        </Paper>
      </ScrollView>
      <CrmHeader
        height={top}
        onHeight={setMeasured}
        left={!!companyId && <CreateButton />}
        right={!!companyId && <PeriodButton value={option} onChange={setOption} />}
      >
        <SummaryStoryRings
          items={stories}
          ink={CRM_PALETTE.ink}
          inkSoft={CRM_PALETTE.inkSoft}
          badgeKeys={figures?.pending_followup_count ? ['inquiries'] : []}
          onOpen={(index) =>
            navigation.navigate('CrmSummaryStory', { startKey: stories[index]?.key ?? 'summary', ...period })
          }
        />
      </CrmHeader>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: CRM_PALETTE.page },
  content: { gap: 12, paddingHorizontal: 16 },
});
