import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { BottomActionBar, type HeaderContent } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';

interface PageProps extends HeaderContent {
  /** Stands in a bar at the bottom. */
  footer?: ReactNode;
  /** Another one starts at the top again, with the header shown. */
  scrollKey?: string | number;
  children: ReactNode;
}

/** Cards that scroll between the header and a bar of buttons. */
export const Page = ({ footer, scrollKey, children, ...header }: PageProps) => (
  <FloatingScreen key={scrollKey} {...header}>
    {({ scrollProps: { onScroll, scrollEventThrottle }, contentInset }) => (
      <>
        <ScrollView
          onScroll={onScroll}
          scrollEventThrottle={scrollEventThrottle}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[cardStyles.page, contentInset]}
        >
          {children}
        </ScrollView>
        {footer && <BottomActionBar>{footer}</BottomActionBar>}
      </>
    )}
  </FloatingScreen>
);
