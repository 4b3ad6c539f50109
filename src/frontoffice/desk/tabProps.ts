import type { ReactElement } from 'react';
import type { ScreenFrame } from '@/ui/screen/FloatingScreen';

export interface TabProps {
  frame: ScreenFrame;
  /** Stands at the head of the tab's list and scrolls away with it. */
  tabRow: ReactElement;
}
