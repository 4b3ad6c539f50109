/*
 * Joins a floating screen's frame with pull to refresh: the frame's scroll handlers and insets go
 * to the scroll view, and the refresh state drives its spinner.
 */
import type { ComponentProps, ReactNode } from 'react';
import { RefreshControl, ScrollView } from 'react-native';
import { useSingleRun } from '../useSingleRun';
import type { FloatingScreen } from './FloatingScreen';

/**
 * Taken from the argument of `FloatingScreen`'s `children`, so a screen can spread its frame
 * straight into this component and the two can't drift apart.
 */
type Frame = Parameters<ComponentProps<typeof FloatingScreen>['children']>[0];

interface RefreshScrollProps extends Frame {
  onRefresh: () => Promise<unknown>;
  children: ReactNode;
}

/** The scrolled content of a floating screen that can be pulled to refresh. */
export function RefreshScroll({ scrollProps, contentInset, onRefresh, children }: RefreshScrollProps) {
  const [refresh, refreshing] = useSingleRun(onRefresh);
  return (
    <ScrollView
      {...scrollProps}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={contentInset}
      refreshControl={
        <RefreshControl
          refreshing={refreshing}
          onRefresh={refresh}
          progressViewOffset={scrollProps.progressViewOffset}
        />
      }
    >
      {children}
    </ScrollView>
  );
}
