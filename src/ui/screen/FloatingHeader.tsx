import Ionicons from '@expo/vector-icons/Ionicons';
import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, useState } from 'react';
import { Animated, type LayoutChangeEvent, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { IconName } from '../iconName';
import { QUIBO_GREEN_BOTTOM } from '../theme';
import { VorkaMark } from '../VorkaMark';
import { HeaderTitle } from './HeaderTitle';
import { useLowerInset } from './useLowerInset';
import { slidingUp, useScrollHide } from './useScrollHide';

/** The header's height below the status bar, until it has measured itself. */
const FLOATING_HEADER_ESTIMATE = 96;
/** No screen uses it yet. Keeps a tab screen's last row clear of the floating tab bar. */
export const TAB_CLEARANCE = 104;
/** About what two lines of a subtitle hold. */
const SUBTITLE_LETTERS_PER_POINT = 0.3;

/** One for each screen: the header slides away with that screen's scrolling. */
export function useFloatingHeaderScroll() {
  const { progress, onScroll, show } = useScrollHide();
  return { hideProgress: progress, onScroll, show };
}

export interface HeaderContent {
  title: string;
  subtitle?: string;
  /** Makes the title the way back; without it the brand mark stands before the title. */
  onBack?: () => void;
  /** Buttons at the right end, normally `FloatingHeaderAction`. */
  actions?: ReactNode;
  /** Stands in place of the title, beside the actions. */
  replace?: ReactNode;
  /** The field of `useHeaderSearch`: while it is open it takes the whole row, and the actions give way too. */
  searchField?: ReactNode;
}

interface FloatingHeaderProps extends HeaderContent {
  onHeight?: (height: number) => void;
  scroll: ReturnType<typeof useFloatingHeaderScroll>;
}

/** The dark-green band that floats over a screen's content. */
export function FloatingHeader({
  actions,
  replace,
  searchField,
  onHeight,
  scroll,
  title,
  subtitle,
  onBack,
}: FloatingHeaderProps) {
  const insets = useSafeAreaInsets();
  const [height, setHeight] = useState<number | null>(null);
  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    const measured = nativeEvent.layout.height;
    if (height !== null && Math.abs(measured - height) < 1) return;
    setHeight(measured);
    onHeight?.(measured);
  };
  const [room, setRoom] = useState(Infinity);
  const inPlaceOfTitle = searchField ?? replace;
  // Squeezed in beside the buttons, a long subtitle would be a column of single words.
  const subtitleBelow = !inPlaceOfTitle && (subtitle?.length ?? 0) > room * SUBTITLE_LETTERS_PER_POINT;

  return (
    <Animated.View
      onLayout={measure}
      style={[styles.band, slidingUp(scroll.hideProgress, height ?? insets.top + FLOATING_HEADER_ESTIMATE)]}
    >
      <LinearGradient colors={['#0C4830', QUIBO_GREEN_BOTTOM]} style={{ paddingTop: insets.top + 10 }}>
        <View style={styles.row}>
          <View style={styles.title}>
            {inPlaceOfTitle ?? (
              <TitleRow title={title} onBack={onBack}>
                {/* A browser lays a covered screen out at no width. */}
                <View
                  style={styles.texts}
                  onLayout={({ nativeEvent }) => setRoom((last) => nativeEvent.layout.width || last)}
                >
                  <HeaderTitle title={title} room={room} style={styles.titleText} />
                  {subtitle && !subtitleBelow ? <Text style={styles.subtitle}>{subtitle}</Text> : null}
                </View>
              </TitleRow>
            )}
          </View>
          {actions && !searchField && <View style={styles.actions}>{actions}</View>}
        </View>
        {subtitleBelow && <Text style={[styles.subtitle, styles.below]}>{subtitle}</Text>}
      </LinearGradient>
    </Animated.View>
  );
}

function TitleRow({
  title,
  onBack,
  children,
}: Pick<HeaderContent, 'title' | 'onBack'> & { children: ReactNode }) {
  if (!onBack)
    return (
      <View style={styles.titleRow}>
        <VorkaMark height={22} />
        {children}
      </View>
    );
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`Back — ${title}`}
      hitSlop={8}
      onPress={onBack}
      style={({ pressed }) => [styles.titleRow, pressed && styles.pressed]}
    >
      {children}
    </Pressable>
  );
}

interface HeaderActionProps {
  icon: IconName;
  /** What the button does, for a screen reader. */
  label: string;
  onPress: () => void;
  /** A dot on the button: something waits behind it, or a filter is on. */
  badge?: boolean;
}

export function FloatingHeaderAction({ icon, label, onPress, badge }: HeaderActionProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={6}
      onPress={onPress}
      style={({ pressed }) => [styles.action, pressed && styles.pressed]}
    >
      <Ionicons name={icon} size={20} color="#FFFFFF" />
      {badge && <View style={styles.badge} />}
    </Pressable>
  );
}

/** The same button, under the name that goes with the classic header. */
export const HeaderAction = FloatingHeaderAction;

/** A bar at the bottom of a screen for its main buttons. */
export function BottomActionBar({ children }: { children: ReactNode }) {
  const bottom = useLowerInset();
  return <View style={[styles.bottomBar, { paddingBottom: Math.max(bottom, 12) }]}>{children}</View>;
}

const styles = StyleSheet.create({
  band: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 20 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    gap: 12,
    paddingHorizontal: 16,
    marginBottom: 14,
  },
  title: { flex: 1 },
  titleRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  texts: { flex: 1 },
  titleText: { color: '#FFFFFF', fontSize: 18, fontWeight: '700', lineHeight: 24, letterSpacing: 0.2 },
  subtitle: { color: 'rgba(255,255,255,0.7)', fontSize: 12, marginTop: 1 },
  below: { marginTop: -10, marginBottom: 10, paddingHorizontal: 16 },
  actions: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  action: {
    width: 38,
    height: 38,
    borderRadius: 19,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.16)',
  },
  badge: {
    position: 'absolute',
    top: 6,
    right: 6,
    width: 8,
    height: 8,
    borderRadius: 4,
    backgroundColor: '#FBBF24',
  },
  pressed: { opacity: 0.7 },
  bottomBar: {
    backgroundColor: '#FFFFFF',
    borderTopWidth: 1,
    borderTopColor: '#E8EAEE',
    paddingHorizontal: 16,
    paddingTop: 10,
  },
});
