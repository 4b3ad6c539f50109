/** No screen uses this file yet. */

import Feather from '@expo/vector-icons/Feather';
import type { ReactNode } from 'react';
import { Animated, Platform, Pressable, StyleSheet, Text } from 'react-native';
import Swipeable from 'react-native-gesture-handler/Swipeable';
import type { FeatherName } from '@/ui/iconName';
import { theme } from '@/ui/theme';

interface SwipeProps {
  isRead: boolean;
  onToggleRead: () => void;
  onArchive: () => void;
  children: ReactNode;
}

/** Swiping right reads or unreads, swiping left archives; the pressed action closes the row. */
export function InboxCardSwipe({ isRead, onToggleRead, onArchive, children }: SwipeProps) {
  // Binds an action to the row that the render callback hands over. The row is told to close
  // before the action runs, since the action may change or remove it.
  const press = (row: Swipeable, action: () => void) => () => {
    row.close();
    action();
  };
  // Native animations are switched off on the web, where React Native has no native animation
  // driver.
  return (
    <Swipeable
      useNativeAnimations={Platform.OS !== 'web'}
      friction={2}
      leftThreshold={40}
      rightThreshold={40}
      renderLeftActions={(_progress, drag, row) => (
        <SwipeAction
          label={isRead ? 'Unread' : 'Read'}
          icon={isRead ? 'eye-off' : 'eye'}
          color="#3B82F6"
          position={drag}
          path={FOLLOW_DRAG}
          onPress={press(row, onToggleRead)}
        />
      )}
      renderRightActions={(progress, _drag, row) => (
        <SwipeAction
          label="Archive"
          icon="archive"
          color="#6B7280"
          position={progress}
          path={SLIDE_IN}
          onPress={press(row, onArchive)}
        />
      )}
    >
      {children}
    </Swipeable>
  );
}

/**
 * Points of an interpolation, paired by index: both lists need the same length, and `from` must
 * not decrease.
 */
interface Path {
  from: number[];
  to: number[];
}

/**
 * Maps the drag in points to a shift of the content: a drag of 25 gives -10, and 50 to 100 gives
 * 0. The last pair sets a slope of 1 that continues beyond it, so a drag of 120 shifts by 20.
 */
const FOLLOW_DRAG: Path = { from: [0, 50, 100, 101], to: [-20, 0, 0, 1] };
/**
 * Maps the opening progress: at 0 the content sits 100 points to the right, at 0.5 it is 50 away,
 * at 1 it is in place.
 */
const SLIDE_IN: Path = { from: [0, 1], to: [100, 0] };

interface SwipeActionProps {
  label: string;
  icon: FeatherName;
  color: string;
  /**
   * Drag distance for the left action but progress for the right one, so `path` must be written in
   * the same unit.
   */
  position: Animated.AnimatedInterpolation<number>;
  path: Path;
  onPress: () => void;
}

/**
 * Only the icon and label move; the coloured, pressable area keeps its place.
 */
function SwipeAction({ label, icon, color, position, path, onPress }: SwipeActionProps) {
  const moved = {
    transform: [{ translateX: position.interpolate({ inputRange: path.from, outputRange: path.to }) }],
  };
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={[styles.action, { backgroundColor: color }]}
    >
      <Animated.View style={[styles.content, moved]}>
        <Feather name={icon} size={20} color="#FFFFFF" />
        <Text style={styles.label}>{label}</Text>
      </Animated.View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  action: { width: 84, justifyContent: 'center', borderRadius: theme.card.radius },
  content: { alignItems: 'center', gap: theme.spacing.xxs },
  label: { fontSize: theme.fontSize.xs, fontWeight: theme.fontWeight.semibold, color: '#FFFFFF' },
});
