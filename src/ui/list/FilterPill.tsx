import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet, Text, useWindowDimensions } from 'react-native';
import type { FeatherName } from '../iconName';
import { theme } from '../theme';

interface FilterPillProps {
  /** Names the filters that are set. */
  text: string;
  /** Whether other filters are set than usual. */
  active: boolean;
  icon?: FeatherName;
  onPress: () => void;
}

/** The header's button that opens the filters and shows which ones are set. */
export function FilterPill({ text, active, icon = 'filter', onPress }: FilterPillProps) {
  const ink = active ? theme.colors.brand.primaryDark : '#FFFFFF';
  // On a small phone the title needs the room, and the pill's colour alone shows that a filter is set. A period is always named.
  const hasWords = useWindowDimensions().width >= 360 || icon !== 'filter';
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`Filter: ${text}`}
      hitSlop={6}
      onPress={onPress}
      style={({ pressed }) => [styles.pill, active && styles.active, pressed && styles.pressed]}
    >
      <Feather name={icon} size={hasWords ? 13 : 16} color={ink} />
      {hasWords && (
        <>
          <Text numberOfLines={1} style={[styles.text, { color: ink }]}>
            {text}
          </Text>
          <Feather name="chevron-down" size={14} color={ink} />
        </>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    height: 38,
    maxWidth: 168,
    paddingHorizontal: 11,
    borderRadius: 19,
    backgroundColor: 'rgba(255,255,255,0.16)',
  },
  active: { backgroundColor: '#FFFFFF' },
  text: { flexShrink: 1, fontSize: 13, fontWeight: theme.fontWeight.semibold },
  pressed: { opacity: 0.7 },
});
