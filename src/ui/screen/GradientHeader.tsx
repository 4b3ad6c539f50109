/*
 * Draws a bright band for the top of a screen, and a plain page that can stand below such a band.
 * The two don't know each other: the caller hands the page its header as a ready element, and the
 * page stacks it above the content in normal layout, so nothing scrolls beneath it. Scroll events
 * of the page go to the surrounding tab bar only when the screen asks for that.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactElement, ReactNode } from 'react';
import {
  Pressable,
  type RefreshControlProps,
  ScrollView,
  StatusBar,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { FittedText } from '@/platform/FittedText';
import type { IconName } from '../iconName';
import type { HeaderContent } from './FloatingHeader';
import { BUTTON_ROOM } from './floatingButton';
import { HeaderTitle } from './HeaderTitle';
import { useTabBar } from './TabBarContext';

/**
 * The first colour is also the status bar's background, so the order of the two matters.
 */
export const HEADER_GRADIENT = ['#15803D', '#22C55E'] as const;

interface GradientHeaderProps extends HeaderContent {
  /**
   * Shows only where there is neither `onBack` nor `replace`, since the back arrow takes the same
   * place.
   */
  icon?: IconName;
}

/** The classic header: a bright band that stays in place. */
export function GradientHeader({ title, subtitle, onBack, icon, actions, replace }: GradientHeaderProps) {
  // The band reaches up behind the status bar, and the padding pushes its row down: an inset of 47
  // gives 59. `replace` takes the place of arrow, icon and texts, but `actions` still stand beside
  // it.
  const { top } = useSafeAreaInsets();
  return (
    <LinearGradient
      colors={HEADER_GRADIENT}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 1 }}
      style={[styles.band, { paddingTop: top + 12 }]}
    >
      <StatusBar barStyle="light-content" backgroundColor={HEADER_GRADIENT[0]} translucent={false} />
      <View style={styles.row}>
        {replace ?? (
          <>
            {onBack ? (
              <Pressable accessibilityRole="button" accessibilityLabel="Back" hitSlop={8} onPress={onBack}>
                <Ionicons name="chevron-back" size={24} color="#FFFFFF" />
              </Pressable>
            ) : (
              icon && <Ionicons name={icon} size={22} color="#FFFFFF" />
            )}
            <View style={styles.texts}>
              <HeaderTitle title={title} style={styles.title} />
              {subtitle ? <FittedText style={styles.subtitle}>{subtitle}</FittedText> : null}
            </View>
          </>
        )}
        {actions && <View style={styles.actions}>{actions}</View>}
      </View>
    </LinearGradient>
  );
}

/** What a screen outside the usual frame needs to keep clear of the bars. */
function useShellInsets(tabScreen: boolean) {
  // Both hooks run whatever `tabScreen` says, because hooks must be called in the same order on
  // each render; the choice is made afterwards. The padding is the inset plus 176 (112 + 56 + 8),
  // so 210 for an inset of 34.
  const insets = useSafeAreaInsets();
  const tabBar = useTabBar();
  return {
    insets,
    listBottomPadding: insets.bottom + BUTTON_ROOM,
    onScroll: tabScreen ? tabBar?.handleScroll : undefined,
  };
}

interface ScreenShellProps {
  header?: ReactNode;
  tabScreen?: boolean;
  mode?: 'scroll' | 'fixed';
  /**
   * Reaches only the scroll view, so it has no effect in `fixed` mode.
   */
  refreshControl?: ReactElement<RefreshControlProps>;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** No screen uses it yet. A screen under a header that stays in place. */
export function ScreenShell({
  header,
  tabScreen = false,
  mode = 'scroll',
  refreshControl,
  style,
  children,
}: ScreenShellProps) {
  const { listBottomPadding, onScroll } = useShellInsets(tabScreen);
  // `paddingBottom` overrides the 16 of `padding` at the lower edge. In `fixed` mode the children
  // get neither padding and must keep clear of the edges themselves.
  return (
    <View style={[styles.shell, style]}>
      {header}
      {mode === 'scroll' ? (
        <ScrollView
          contentContainerStyle={{ padding: 16, paddingBottom: listBottomPadding }}
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
          onScroll={onScroll}
          scrollEventThrottle={16}
          refreshControl={refreshControl}
        >
          {children}
        </ScrollView>
      ) : (
        <View style={styles.fill}>{children}</View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  band: { paddingHorizontal: 16, paddingBottom: 14 },
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 8 },
  texts: { flex: 1 },
  title: { color: '#FFFFFF', fontSize: 24, fontWeight: '800', lineHeight: 30, letterSpacing: 0.2 },
  subtitle: { color: 'rgba(255,255,255,0.85)', fontSize: 12, lineHeight: 16 },
  actions: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  shell: { flex: 1, backgroundColor: '#F7F8FA' },
  fill: { flex: 1 },
});
