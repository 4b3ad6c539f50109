import { createContext, type ReactNode, useContext, useMemo } from 'react';
import type { Animated } from 'react-native';
import { type ScrollEvent, useScrollHide } from './useScrollHide';

interface TabBar {
  /** 0 while the tab bar shows, 1 while it is hidden. */
  translateY: Animated.Value;
  handleScroll: (event: ScrollEvent) => void;
  /** Brings the bar back; called whenever another tab comes up. */
  show: () => void;
}

const TabBarContext = createContext<TabBar | null>(null);

export function TabBarProvider({ children }: { children: ReactNode }) {
  const { progress, onScroll, show } = useScrollHide();
  const tabBar = useMemo(
    () => ({ translateY: progress, handleScroll: onScroll, show }),
    [progress, onScroll, show],
  );
  return <TabBarContext value={tabBar}>{children}</TabBarContext>;
}

/** The tab bar's hiding, or null on a screen outside the tabs. */
export const useTabBar = () => useContext(TabBarContext);
