/*
 * Draws an icon with an optional count, as a button when there is a press handler and as a plain
 * view otherwise. The heart is the same mark with its own label, icons and colour.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { numberOrZero } from '@/app/backend/looseValues';
import { chosenState } from '@/ui/chosenState';
import type { IconName } from '@/ui/iconName';
import { feedColors, feedText } from '../feedTheme';

interface SocialMarkProps {
  label: string;
  icon: IconName;
  color?: string;
  /**
   * Goes through numberOrZero and is drawn only above 0, so a count of 0 leaves the icon alone.
   */
  count?: unknown;
  /**
   * Leave it undefined for a plain action such as Share: the button then gets no chosen state.
   */
  on?: boolean;
  /** Without it the mark only shows a state. */
  onPress?: () => void;
}

export function SocialMark({
  label,
  icon,
  color = feedColors.textSecondary,
  count,
  on,
  onPress,
}: SocialMarkProps) {
  const face = (
    <>
      <Ionicons name={icon} size={22} color={color} />
      {numberOrZero(count) > 0 && <Text style={feedText.small}>{numberOrZero(count)}</Text>}
    </>
  );
  if (!onPress) return <View style={styles.mark}>{face}</View>;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      {...(on !== undefined && chosenState(on))}
      hitSlop={6}
      onPress={onPress}
      style={styles.mark}
    >
      {face}
    </Pressable>
  );
}

/**
 * Defaults to false and not undefined, so that a pressable heart also reports its state while it
 * is off.
 */
export function Heart({ on = false, ...mark }: Pick<SocialMarkProps, 'on' | 'count' | 'onPress'>) {
  return (
    <SocialMark
      {...mark}
      label="Appreciate"
      on={on}
      icon={on ? 'heart' : 'heart-outline'}
      color={on ? '#F87171' : undefined}
    />
  );
}

const styles = StyleSheet.create({
  mark: { flexDirection: 'row', alignItems: 'center', gap: 5, minWidth: 36, minHeight: 32 },
});
