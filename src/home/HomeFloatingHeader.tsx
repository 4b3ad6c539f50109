/*
 * Draws an absolutely placed band with the brand marks and a row of round-trip-free buttons that
 * hand a route name to `navigateTo`; the band itself never navigates. Its layout event drives the
 * sizing: the measured height is kept in local state for the slide and passed to the parent
 * through `onHeight`. The parent needs that number because an absolute band takes no room in the
 * layout, so content would otherwise start beneath it. `Bell` and `Face` draw what is inside two
 * of the buttons and hold no state.
 */
import { BlurView } from 'expo-blur';
import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, useState } from 'react';
import { Animated, Image, type LayoutChangeEvent, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAccess } from '@/app/access/access';
import { useAppSelector } from '@/app/store';
import { MaterialIcon } from '@/ui/MaterialIcon';
import { useTabBar } from '@/ui/screen/TabBarContext';
import { slidingUp } from '@/ui/screen/useScrollHide';
import { VorkaMark, VorkaWordmark } from '@/ui/VorkaMark';
import { getInitials } from '@/ui/words';
import { feedColors, glassIntensity } from './feedTheme';

/** The header's height below the safe area, assumed until it has been measured. */
export const FLOATING_HEADER_HEIGHT = 56;

const INK = feedColors.textPrimary;

interface HomeFloatingHeaderProps {
  user?: { name?: string | null; avatar?: string | null } | null;
  navigateTo: (route: string) => void;
  onHeight: (height: number) => void;
}

/** The frosted band over the feed. It slides away with the tab bar. */
export function HomeFloatingHeader({ user, navigateTo, onHeight }: HomeFloatingHeaderProps) {
  // The inset goes into the band's own padding, so the measured height already includes it and
  // must not have it added again.
  const { top } = useSafeAreaInsets();
  const { canView } = useAccess();
  const unread = useAppSelector((state) => state.notification.unreadCount);
  const [height, setHeight] = useState(0);
  // State starts at 0, so until the first measurement the estimate is used: an inset of 47 gives
  // 47 + 56 = 103. Without a tab bar context the offset is undefined, and `slidingUp` is still
  // called.
  const sliding = slidingUp(useTabBar()?.translateY, height || top + FLOATING_HEADER_HEIGHT);

  // Changes of less than one unit are dropped, so fractional layout differences do not render this
  // band and its parent again: after 103, a report of 102.6 is ignored and 104 is taken.
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    // Browsers report a height of 0 while another screen covers this one.
    if (!layout.height || Math.abs(layout.height - height) < 1) return;
    setHeight(layout.height);
    onHeight(layout.height);
  };
  // Called as a plain function rather than used as a component. Defined inside the render, a
  // component would be a new type each time and React would remount every button.
  const button = (route: string, label: string, face: ReactNode) => (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={10}
      onPress={() => navigateTo(route)}
      style={styles.button}
    >
      {face}
    </Pressable>
  );

  // The blur and the gradient fill the band and come before the row, so the row is painted over
  // them.
  return (
    <Animated.View onLayout={measure} style={[styles.band, { paddingTop: top + 8 }, sliding]}>
      <BlurView tint="dark" intensity={glassIntensity.band} style={StyleSheet.absoluteFill} />
      <LinearGradient colors={['rgba(7,10,9,0.62)', 'rgba(7,10,9,0.86)']} style={StyleSheet.absoluteFill} />
      <View style={styles.row}>
        <View style={styles.brand}>
          <VorkaMark height={24} />
          <VorkaWordmark width={84} tone="light" />
        </View>
        {canView('QRScanner') &&
          button('QRScanner', 'Scan product', <MaterialIcon name="qrcode-scan" size={21} color={INK} />)}
        {button('Inbox', unread > 0 ? `Inbox, ${unread} unread` : 'Inbox', <Bell unread={unread} />)}
        {button('Profile', 'Profile', <Face user={user} />)}
      </View>
    </Animated.View>
  );
}

/**
 * The badge is capped for width: 9 shows "9", 10 shows "9+", and 0 shows no badge. The exact
 * number is still spoken, since the button's label carries it.
 */
function Bell({ unread }: { unread: number }) {
  return (
    <>
      <MaterialIcon name="bell-outline" size={22} color={INK} />
      {unread > 0 && (
        <View style={styles.badge}>
          <Text style={styles.count}>{unread > 9 ? '9+' : unread}</Text>
        </View>
      )}
    </>
  );
}

/**
 * Tries the picture, then the initials, then a generic icon. Empty strings count as missing, so a
 * blank avatar address still leads to the initials.
 */
function Face({ user }: Pick<HomeFloatingHeaderProps, 'user'>) {
  if (user?.avatar)
    return <Image source={{ uri: user.avatar }} resizeMethod="resize" style={styles.avatar} />;
  if (user?.name) return <Text style={styles.initials}>{getInitials(user.name)}</Text>;
  return <MaterialIcon name="account-outline" size={22} color={INK} />;
}

/**
 * `as const` keeps the literal types; widened to string, the values would no longer fit the style
 * types they are spread into.
 */
const centred = { alignItems: 'center', justifyContent: 'center' } as const;

const styles = StyleSheet.create({
  band: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    zIndex: 10,
    paddingBottom: 10,
    overflow: 'hidden',
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 16, minHeight: 42, paddingHorizontal: 16 },
  brand: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  button: { ...centred, width: 32, height: 32 },
  badge: {
    ...centred,
    position: 'absolute',
    top: -1,
    right: -3,
    minWidth: 17,
    height: 17,
    paddingHorizontal: 3,
    borderRadius: 9,
    backgroundColor: '#EF4444',
  },
  count: { fontSize: 9.5, fontWeight: '700', color: INK },
  avatar: { width: 22, height: 22, borderRadius: 11 },
  initials: { fontSize: 14, fontWeight: '700', letterSpacing: 0.5, color: INK },
});
