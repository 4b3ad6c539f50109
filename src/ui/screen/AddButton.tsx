import { LinearGradient } from 'expo-linear-gradient';
import { Pressable, StyleSheet, Text } from 'react-native';
import { touch } from '../buttons/touch';
import { Glyph, type GlyphName } from '../Glyph';
import { theme } from '../theme';
import { HEADER_GRADIENT } from './GradientHeader';

/** Its height, of which the last row of a list must stay clear. */
export const ADD_BUTTON = 56;

const PLAIN = [theme.colors.brand.primary, theme.colors.brand.primary] as const;

interface AddButtonProps {
  label: string;
  icon?: GlyphName;
  /** Normally `useAddButtonBottom()`. */
  bottom: number;
  /** Shows the label beside the icon, where it says more than "add". */
  titled?: boolean;
  /** In the colours of the headers. */
  gradient?: boolean;
  onPress: () => void;
}

/** The round button that floats at the lower right of a list. */
export const AddButton = ({ label, icon = 'add', bottom, titled, gradient, onPress }: AddButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    style={({ pressed }) => [styles.add, { bottom }, pressed && touch.pressed]}
  >
    <LinearGradient colors={gradient ? HEADER_GRADIENT : PLAIN} style={styles.face}>
      <Glyph name={icon} size={26} color={theme.colors.text.inverse} />
      {titled && <Text style={styles.title}>{label}</Text>}
    </LinearGradient>
  </Pressable>
);

const styles = StyleSheet.create({
  add: {
    position: 'absolute',
    right: theme.spacing.md,
    borderRadius: ADD_BUTTON / 2,
    ...theme.shadow.lg,
  },
  face: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minWidth: ADD_BUTTON,
    height: ADD_BUTTON,
    paddingHorizontal: 15,
    borderRadius: ADD_BUTTON / 2,
  },
  title: { paddingRight: 6, fontSize: 15, fontWeight: '700', color: theme.colors.text.inverse },
});
