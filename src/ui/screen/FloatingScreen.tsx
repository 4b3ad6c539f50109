import { type ReactNode, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { QUIBO_GREEN_BOTTOM } from '../theme';
import { AboveKeyboard } from './AboveKeyboard';
import { FloatingHeader, type HeaderContent, useFloatingHeaderScroll } from './FloatingHeader';
import { BUTTON_ROOM, useTopCoveredByButton } from './floatingButton';
import { useTabBar } from './TabBarContext';
import type { ScrollEvent } from './useScrollHide';

/** The height to assume for the header until it has been measured, so that the content doesn't jump then. */
const USUAL_HEADER = 68;

export interface ScreenFrame {
  /** Goes to the list or scroll view that the header and the tab bar follow. */
  scrollProps: {
    onScroll: (event: ScrollEvent) => void;
    scrollEventThrottle: number;
    /** Shows the header again when another list takes this one's place: the new list starts at its top, without a scroll event. */
    onLayout: () => void;
    /** Where a list's own refresh spinner comes to stand. */
    progressViewOffset: number;
  };
  /** For the content container: keeps the first and last row clear of the bars and of the assistant's button. */
  contentInset: { paddingTop: number; paddingBottom: number };
}

interface FloatingScreenProps extends HeaderContent {
  /** Whether the tab bar hides with this screen's scrolling. True by default for every screen inside the tabs. */
  tabScreen?: boolean;
  children: (frame: ScreenFrame) => ReactNode;
}

/** The frame of nearly every screen: a floating header over content that scrolls beneath it. */
export function FloatingScreen({ tabScreen, children, ...header }: FloatingScreenProps) {
  const insets = useSafeAreaInsets();
  const scroll = useFloatingHeaderScroll();
  const surroundingBar = useTabBar();
  const tabBar = tabScreen === false ? null : surroundingBar;
  const [measured, setMeasured] = useState<number | null>(null);
  const top = Math.max(measured ?? insets.top + USUAL_HEADER, useTopCoveredByButton());
  const bottom = insets.bottom + BUTTON_ROOM;

  const { onScroll, show } = scroll;
  const frame = useMemo<ScreenFrame>(
    () => ({
      scrollProps: {
        onScroll: (event) => {
          onScroll(event);
          tabBar?.handleScroll(event);
        },
        scrollEventThrottle: 16,
        onLayout: show,
        progressViewOffset: top,
      },
      contentInset: { paddingTop: top, paddingBottom: bottom },
    }),
    [onScroll, show, tabBar, top, bottom],
  );

  return (
    <View style={styles.root}>
      <AboveKeyboard style={styles.body}>{children(frame)}</AboveKeyboard>
      {/* Stays when the header slides away, so that rows never run behind the clock. */}
      <View style={[styles.statusBar, { height: insets.top }]} />
      <FloatingHeader {...header} scroll={scroll} onHeight={setMeasured} />
    </View>
  );
}

const styles = StyleSheet.create({
  root: { flex: 1, backgroundColor: QUIBO_GREEN_BOTTOM },
  body: { flex: 1 },
  statusBar: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    zIndex: 10,
    backgroundColor: QUIBO_GREEN_BOTTOM,
  },
});
