/*
 * Lays out a scrolling feed with a header floating over it, and connects the two. The header
 * reports its height, which becomes the feed's top padding and the offset of the refresh spinner.
 * Scrolling feeds the tab bar's handler, whose offset the header also follows. Pulling down runs
 * one shared reload of several reads, while the header's buttons come back here as route names to
 * be opened.
 */
import { useState } from 'react';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { MISSION } from '@/app/assistant/useMission';
import { useAppNavigation } from '@/app/navigation/navigation';
import { normalizeRoute } from '@/app/navigation/routeAliases';
import { useAppSelector } from '@/app/store';
import { DeliveryMissionCard } from '@/deliveries/homeCard/DeliveryMissionCard';
import { readAgain } from '@/ui/read/readAgain';
import { BUTTON_ROOM, useTopCoveredByButton } from '@/ui/screen/floatingButton';
import { ScreenStatusBar } from '@/ui/screen/ScreenStatusBar';
import { useTabBar } from '@/ui/screen/TabBarContext';
import { useSingleRun } from '@/ui/useSingleRun';
import { FeedCardBoundary } from './FeedCardBoundary';
import { HomeFeedSection } from './feed/HomeFeedSection';
import { feedColors, feedLayout } from './feedTheme';
import { FLOATING_HEADER_HEIGHT, HomeFloatingHeader } from './HomeFloatingHeader';
import { TodayInsightsSection } from './rings/TodayInsightsSection';
import { INSIGHT_DECK } from './useInsightDeck';
import { WIDGETS } from './widgets/useWidgets';

/**
 * The combined promise settles once all four reads have succeeded, or as soon as one fails.
 * Defined outside the component, it is the same function on every render.
 */
const readHomeAgain = () =>
  Promise.all([INSIGHT_DECK, MISSION, WIDGETS, ['driver-today-mission']].map(readAgain));

/** The first tab. Each section loads its own data, so that none waits for another. */
export function HomeScreen() {
  const navigation = useAppNavigation();
  const user = useAppSelector((state) => state.auth.user);
  const tabBar = useTabBar();
  const { top, bottom } = useSafeAreaInsets();
  const [measured, setMeasured] = useState(0);
  // Zero means not measured yet, so the first frame uses the inset plus the assumed height, and
  // the feed does not start under the header.
  const headerHeight = measured || top + FLOATING_HEADER_HEIGHT;
  // The larger of two needs wins: a header of 103 asks for 103 + 8 = 111, which stands unless the
  // floating button covers more than that.
  const paddingTop = Math.max(headerHeight + 8, useTopCoveredByButton());
  const [refresh, refreshing] = useSingleRun(readHomeAgain);

  // An empty route does nothing. Other names are normalised first, so callers may pass an alias.
  const navigateTo = (route: string) => {
    try {
      // The cast only satisfies the type checker; at run time the name may be any route, not just
      // this one.
      if (route) navigation.navigate(normalizeRoute(route) as 'Profile');
    } catch (error) {
      // An exception from normalising or navigating ends here, so a bad route name leaves the user
      // on this screen.
      console.warn('⚠️ Navigation failed for route:', route, error);
    }
  };

  // The header comes after the scroll view as its sibling, so it stays in place while the feed
  // moves beneath it.
  return (
    <View style={feedLayout.screen}>
      <ScreenStatusBar style="light" />
      <ScrollView
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={16}
        onScroll={tabBar?.handleScroll}
        contentContainerStyle={[styles.column, { paddingTop, paddingBottom: bottom + BUTTON_ROOM }]}
        refreshControl={
          <RefreshControl
            refreshing={refreshing}
            onRefresh={refresh}
            tintColor={feedColors.accent}
            colors={[feedColors.accent]}
            progressViewOffset={headerHeight}
          />
        }
      >
        <FeedCardBoundary cardId="rings">
          <TodayInsightsSection />
        </FeedCardBoundary>
        <HomeFeedSection />
        <DeliveryMissionCard />
      </ScrollView>
      <HomeFloatingHeader user={user} navigateTo={navigateTo} onHeight={setMeasured} />
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 14, paddingHorizontal: 16 } });
