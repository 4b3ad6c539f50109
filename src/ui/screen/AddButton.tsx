import { Pressable, StyleSheet } from 'react-native';
import { touch } from '../buttons/touch';
import { Glyph, type GlyphName } from '../Glyph';
import { theme } from '../theme';

/** Its height, of which the last row of a list must stay clear. */
export const ADD_BUTTON = 56;

/** The round button that floats at the lower right of a list. */
export const AddButton = ({
  label,
  icon = 'add',
  bottom,
  onPress,
}: {
  label: string;
  icon?: GlyphName;
  bottom: number;
  onPress: () => void;
}) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    style={({ pressed }) => [styles.add, { bottom }, pressed && touch.pressed]}
  >
    <Glyph name={icon} size={26} color={theme.colors.text.inverse} />
  </Pressable>
);

const styles = StyleSheet.create({
  add: {
    position: 'absolute',
    right: theme.spacing.md,
    width: ADD_BUTTON,
    height: ADD_BUTTON,
    borderRadius: ADD_BUTTON / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.brand.primary,
    ...theme.shadow.lg,
  },
});
