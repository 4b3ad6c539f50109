/*
 * Draws a row of filter chips that scrolls sideways and reports the key of a pressed one. It keeps
 * no choice itself: the caller stores the key and passes it back as `selected`, which alone
 * decides which chip is highlighted. Pressing the chosen chip reports its key again, so `onSelect`
 * must cope with a repeat.
 */
import type { Ref } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { chosenState } from '../chosenState';
import { PlainGlyph, type PlainName } from '../Glyph';
import { onGround } from '../ink';
import { theme } from '../theme';

interface Chip<Key extends string> {
  /**
   * Must be unique within the strip: it identifies the chip for React and is what `selected` is
   * compared with.
   */
  key: Key;
  label: string;
  icon?: PlainName;
  count?: number;
  /** The count is of things that wait for somebody, and is drawn amber. */
  urgent?: boolean;
  /** For the chosen chip, in place of white on green. */
  color?: string;
  /**
   * Applies only while the chip is chosen; otherwise the chip keeps its translucent veil.
   */
  background?: string;
}

interface FilterChipsProps<Key extends string> {
  chips: readonly Chip<Key>[];
  selected: Key;
  /** Shows a count of 0 too. */
  withZeros?: boolean;
  onSelect: (key: Key) => void;
  /**
   * Gives the caller the scroll view itself, for instance to scroll a chosen chip into sight.
   */
  strip?: Ref<ScrollView>;
}

const { brand } = theme.colors;

/** A strip of chips over a list, of which one is chosen. */
export function FilterChips<Key extends string>({
  chips,
  selected,
  withZeros,
  onSelect,
  strip,
}: FilterChipsProps<Key>) {
  return (
    <ScrollView
      ref={strip}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.row}
    >
      {chips.map(({ key, label, icon, count, urgent, color, background }) => {
        const active = key === selected;
        // Colours the icon, the label and the count alike. An urgent count comes later in its
        // style list and stays amber even on a chosen chip.
        const ink = (active && color) || onGround.text;
        // A count of 0 appears only with `withZeros`, and an undefined one in neither case. This
        // must be a real boolean: a bare 0 from `count &&` would be rendered as text outside a
        // `Text`, which React Native refuses.
        const counted = withZeros ? count !== undefined : !!count;
        return (
          <Pressable
            key={key}
            accessibilityRole="button"
            accessibilityLabel={label}
            // Without a text, Android would go on saying the count before.
            accessibilityValue={{ text: counted ? `${count}` : '' }}
            {...chosenState(active)}
            onPress={() => onSelect(key)}
            style={[styles.chip, active && { backgroundColor: background ?? brand.primary }]}
          >
            {icon && <PlainGlyph name={icon} size={15} color={ink} />}
            <Text style={[styles.label, { color: ink }]}>{label}</Text>
            {counted && (
              <View style={[styles.count, urgent && styles.urgent]}>
                <Text style={[styles.countText, { color: ink }, urgent && styles.urgentText]}>{count}</Text>
              </View>
            )}
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

/**
 * The chip's radius is half its height, 19 of 38, which makes its ends round; change both
 * together.
 */
const styles = StyleSheet.create({
  row: { gap: theme.spacing.xs, paddingHorizontal: theme.spacing.md, paddingVertical: theme.spacing.sm },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 38,
    paddingHorizontal: 14,
    borderRadius: 19,
    backgroundColor: onGround.veil,
  },
  urgent: { backgroundColor: theme.colors.semantic.warningSoft },
  urgentText: { color: theme.colors.semantic.warning },
  label: { fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.semibold },
  count: {
    minWidth: 20,
    alignItems: 'center',
    paddingHorizontal: 6,
    paddingVertical: 1,
    borderRadius: 10,
    backgroundColor: 'rgba(255, 255, 255, 0.22)',
  },
  countText: { fontSize: theme.fontSize.xs, fontWeight: theme.fontWeight.semibold },
});
