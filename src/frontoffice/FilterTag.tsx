/*
 * Draws a pill with two touch targets side by side: the icon with its text, and the cross. It
 * keeps no state, so the caller has to take the tag away once the filter is cleared.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import type { IconName } from '@/ui/iconName';
import { onGround } from '@/ui/ink';
import { theme } from '@/ui/theme';
import { common } from './commonStyles';

interface FilterTagProps {
  icon: IconName;
  text: string;
  onPress: () => void;
  /**
   * Names the cross, which shows no text of its own.
   */
  clearLabel: string;
  onClear: () => void;
}

/** Shows a filter that is set. A tap opens its choices, the cross clears it. */
export function FilterTag({ icon, text, onPress, clearLabel, onClear }: FilterTagProps) {
  // The cross lies beside the Pressable, not inside it, so clearing the filter can't also open its
  // choices.
  return (
    <View style={[common.row, styles.tag]}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={text}
        hitSlop={8}
        onPress={onPress}
        style={common.row}
      >
        <Ionicons name={icon} size={15} color={onGround.text} />
        <Text style={styles.text}>{text}</Text>
      </Pressable>
      <IconButton small icon="close-circle" color={onGround.hint} label={clearLabel} onPress={onClear} />
    </View>
  );
}

/**
 * The radius is half the height, 34 / 2 = 17, which makes the ends round. Change both together.
 */
const styles = StyleSheet.create({
  tag: {
    alignSelf: 'flex-start',
    height: 34,
    paddingHorizontal: 12,
    borderRadius: 17,
    backgroundColor: onGround.veil,
  },
  text: { fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.medium, color: onGround.text },
});
