/*
 * Lets the user pick a tag colour from a fixed palette. A field shows the current colour and its
 * label, and pressing it opens or closes a grid of swatches. The chosen colour belongs to the
 * parent, which gets a new one through `onChange` and passes it back as `color`; only the open
 * state lives here. Colours are compared as exact strings, so one outside the palette shows its
 * dot but no label.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { PickerField } from '@/ui/asking/PickerField';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Dot } from '@/ui/cards/Dot';
import { chosenState } from '@/ui/chosenState';
import { theme } from '@/ui/theme';
import { TAG_COLORS } from './tagColors';

const { white } = theme.colors.neutral;

export function ColorField({
  color: chosen,
  onChange,
}: {
  color: string;
  onChange: (color: string) => void;
}) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <PickerField
        label="Color"
        value={TAG_COLORS.find(({ color }) => color === chosen)?.label}
        leading={<Dot color={chosen} size={20} />}
        icon={isOpen ? 'chevron-up' : 'chevron-down'}
        onPress={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <View style={[cardStyles.wrap, styles.grid]}>
          {TAG_COLORS.map(({ label, color }) => (
            <Pressable
              key={color}
              accessibilityRole="button"
              accessibilityLabel={label}
              {...chosenState(color === chosen)}
              onPress={() => {
                // Pressing the colour that is already chosen reports it again and closes the grid
                // like any other.
                onChange(color);
                setOpen(false);
              }}
              style={[styles.swatch, { backgroundColor: color }, color === chosen && styles.ring]}
            >
              {color === chosen && <Ionicons name="checkmark" size={20} color={white} />}
            </Pressable>
          ))}
        </View>
      )}
    </>
  );
}

/**
 * A radius of 22 is half of 44, which makes the swatch a circle. The ring's border counts within
 * those 44, so choosing a colour doesn't move its neighbours.
 */
const styles = StyleSheet.create({
  grid: {
    justifyContent: 'center',
    gap: 16,
    padding: theme.spacing.sm,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.neutral.card,
  },
  swatch: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  ring: { borderWidth: 3, borderColor: white },
});
