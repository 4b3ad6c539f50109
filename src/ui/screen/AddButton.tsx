import { Pressable, StyleSheet, Text } from 'react-native';
import { touch } from '../buttons/touch';
import { Glyph, type GlyphName } from '../Glyph';
import { theme } from '../theme';

/** Its height, of which the last row of a list must stay clear. */
export const ADD_BUTTON = 56;

interface AddButtonProps {
  label: string;
  /** Shows the label beside the icon, where it says more than "add". */
  titled?: boolean;
  icon?: GlyphName;
  /** Normally `useFloor()`. */
  bottom: number;
  onPress: () => void;
}

/** The round button that floats at the lower right of a list. */
export const AddButton = ({ label, titled, icon = 'add', bottom, onPress }: AddButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    style={({ pressed }) => [styles.add, { bottom }, pressed && touch.pressed]}
  >
    <Glyph name={icon} size={26} color={theme.colors.text.inverse} />
    {titled && <Text style={styles.title}>{label}</Text>}
  </Pressable>
);

const styles = StyleSheet.create({
  add: {
    position: 'absolute',
    right: theme.spacing.md,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minWidth: ADD_BUTTON,
    height: ADD_BUTTON,
    paddingHorizontal: (ADD_BUTTON - 26) / 2,
    borderRadius: ADD_BUTTON / 2,
    backgroundColor: theme.colors.brand.primary,
    ...theme.shadow.lg,
  },
  title: { fontSize: 15, fontWeight: '700', color: theme.colors.text.inverse },
});
