import type { ComponentProps, ReactNode } from 'react';
import { Animated, ScrollView, StyleSheet, View } from 'react-native';
import { Ground, Paper } from '../ink';
import { useLowerInset } from '../screen/useLowerInset';
import { theme } from '../theme';
import { Backdrop, Layer } from './Layer';
import { SheetHead } from './SheetHead';

interface BottomSheetProps {
  visible?: boolean;
  /** Asked by the phone's back button, and by a tap beside the sheet unless `firm`. */
  onClose: () => void;
  /** A tap beside the sheet does nothing. */
  firm?: boolean;
  /** A head with more than these two is a `SheetHead` among the children. */
  title?: string;
  message?: string;
  /** A dark colour in place of white; what stands on it is drawn light. */
  ground?: string;
  style?: ComponentProps<typeof Animated.View>['style'];
  children: ReactNode;
}

/** A sheet that slides up from the lower edge and stays above the keyboard. */
export function BottomSheet({
  visible,
  onClose,
  firm,
  title,
  message,
  ground,
  style,
  children,
}: BottomSheetProps) {
  const bottom = useLowerInset();
  const Surface = ground ? Ground : Paper;
  return (
    <Layer visible={visible} onClose={onClose} style={styles.frame}>
      <Backdrop onPress={firm ? undefined : onClose} />
      <Animated.View
        accessibilityViewIsModal
        style={[
          styles.sheet,
          style,
          { paddingBottom: bottom + 16, backgroundColor: ground ?? theme.colors.neutral.white },
        ]}
      >
        <SheetHandle />
        <Surface>
          {title ? <SheetHead title={title} message={message} /> : null}
          {children}
        </Surface>
      </Animated.View>
    </Layer>
  );
}

/** The bar at the top of a sheet. It lies in the padding there, so that it takes no height from what the sheet holds. */
export const SheetHandle = () => <View style={styles.handle} />;

/** The part of a sheet that scrolls, below its head. On a small phone, buttons outside it can end up behind the keyboard. */
export const SheetBody = ({ children }: { children: ReactNode }) => (
  <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
    {children}
  </ScrollView>
);

const styles = StyleSheet.create({
  frame: { justifyContent: 'flex-end' },
  sheet: {
    width: '100%',
    maxWidth: 520,
    maxHeight: '88%',
    alignSelf: 'center',
    gap: theme.spacing.sm,
    padding: theme.spacing.lg,
    borderTopLeftRadius: theme.radius.xl,
    borderTopRightRadius: theme.radius.xl,
  },
  handle: {
    position: 'absolute',
    top: 8,
    alignSelf: 'center',
    width: 40,
    height: 4,
    borderRadius: 2,
    backgroundColor: theme.colors.text.disabled,
  },
  body: { gap: theme.spacing.sm, paddingBottom: theme.spacing.xxs },
});
