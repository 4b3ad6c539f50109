/*
 * Wraps a screen so that a drag from its left edge opens a sheet of shortcuts over it. The wrapper
 * owns the gesture and the open flag; the sheet is mounted only while open, so its slide-in plays
 * afresh each time. Choosing an entry closes the sheet before anything else happens.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { Animated, PanResponder, Platform, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { showAlert } from '@/ui/asking/alerts';
import { Backdrop, Layer } from '@/ui/asking/Layer';
import type { IconName } from '@/ui/iconName';
import { theme } from '@/ui/theme';

/**
 * Phones with gestures take a finger that starts in the outermost 30 points for "back". In a browser, a wider edge would open the menu over
 * the row of sessions while that is drawn along.
 */
const EDGE = Platform.OS === 'web' ? 30 : 64;
/**
 * Used for the sheet's width and for its starting offset, so it begins exactly outside the screen.
 */
const WIDTH = 240;

/**
 * `as const` keeps each route as a literal type, which lets `navigate` check it, while `satisfies`
 * checks the shape without widening it.
 */
const ENTRIES = [
  { label: 'Leads', route: 'Leads', icon: 'people-outline' },
  { label: 'Quotes', route: 'Quotes', icon: 'document-text-outline' },
  { label: 'Orders', route: 'Orders', icon: 'bag-check-outline' },
  { label: 'Customers', route: 'Customers', icon: 'person-outline' },
  { label: 'Sessions', route: 'MySessions', icon: 'time-outline' },
] as const satisfies { label: string; route: string; icon: IconName }[];

/** Opens a short menu when the finger is drawn in from the left edge of the screen. */
export function QuickNavEdge({ children }: { children: ReactNode }) {
  const [open, setOpen] = useState(false);
  // One responder serves the wrapper for its whole life, since a new one in mid-drag would lose
  // the gesture's state. The empty dependency list works because the handlers use only constants
  // and the stable `setOpen`.
  const drag = useMemo(
    () =>
      PanResponder.create({
        // The capture phase asks this view before its children, so a list underneath cannot take
        // the drag first. `moveX - dx` is where the finger started: now at 70 after moving 20, it
        // began at 50, which is inside an edge of 64. The drag must also run more sideways than up
        // or down.
        onMoveShouldSetPanResponderCapture: (_event, { moveX, dx, dy }) =>
          moveX - dx <= EDGE && dx > 10 && dx > Math.abs(dy),
        onPanResponderRelease: (_event, { dx }) => {
          // A drag is claimed after 10 points but opens the menu only beyond 40, so a short pull
          // can be let go without effect.
          if (dx > 40) setOpen(true);
        },
      }),
    [],
  );
  return (
    <View style={styles.edge} {...drag.panHandlers}>
      {children}
      {open && <QuickNavSheet onClose={() => setOpen(false)} />}
    </View>
  );
}

function QuickNavSheet({ onClose }: { onClose: () => void }) {
  const navigation = useAppNavigation();
  const { canView } = useAccess();
  const insets = useSafeAreaInsets();
  // The initializer runs once, so later renders keep the same animated value.
  const [shown] = useState(() => new Animated.Value(0));
  useEffect(() => {
    Animated.timing(shown, { toValue: 1, duration: 250, useNativeDriver: Platform.OS !== 'web' }).start();
  }, [shown]);

  // Closing comes first, so that neither the alert nor the next screen appears with the sheet
  // still open.
  const open = ({ route }: (typeof ENTRIES)[number]) => {
    onClose();
    if (route === 'Quotes' && !canView(route))
      return showAlert('Access Denied', 'You do not have permission to access Quotes.');
    navigation.navigate(route);
  };

  // One value drives both effects: at 0.5 the layer is half opaque and the sheet stands at -120.
  // Both are properties that the native driver can animate.
  return (
    <Layer animationType="none" onClose={onClose}>
      <Animated.View style={[StyleSheet.absoluteFill, { opacity: shown }]}>
        <Backdrop onPress={onClose} />
        <Animated.View
          accessibilityViewIsModal
          style={[
            styles.sheet,
            { paddingTop: insets.top + 20 },
            {
              transform: [
                { translateX: shown.interpolate({ inputRange: [0, 1], outputRange: [-WIDTH, 0] }) },
              ],
            },
          ]}
        >
          <Text accessibilityRole="header" style={styles.title}>
            Quick Nav
          </Text>
          {ENTRIES.map((entry) => (
            <Pressable
              key={entry.route}
              accessibilityRole="button"
              accessibilityLabel={entry.label}
              onPress={() => open(entry)}
              style={({ pressed }) => [styles.entry, pressed && styles.pressed]}
            >
              <Ionicons name={entry.icon} size={20} color={theme.colors.brand.primary} />
              <Text style={styles.label}>{entry.label}</Text>
            </Pressable>
          ))}
        </Animated.View>
      </Animated.View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  edge: { flex: 1 },
  sheet: { width: WIDTH, height: '100%', backgroundColor: theme.colors.neutral.white },
  title: {
    paddingHorizontal: theme.spacing.lg,
    paddingBottom: theme.spacing.sm,
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.sm,
    minHeight: 52,
    paddingHorizontal: theme.spacing.lg,
  },
  label: { fontSize: theme.fontSize.base, color: theme.colors.text.primary },
  pressed: { backgroundColor: theme.colors.neutral.surface },
});
