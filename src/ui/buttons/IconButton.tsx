import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';
import { Glyph, type GlyphName } from '../Glyph';
import { onGround } from '../ink';
import { colors } from '../theme';
import { slopFor, touch } from './touch';

const LOOKS = {
  bare: { color: colors.text.secondary, background: 'transparent' },
  quiet: { color: colors.text.secondary, background: colors.neutral.card },
  soft: { color: colors.brand.primary, background: colors.brand.primarySoft },
  solid: { color: colors.text.inverse, background: colors.brand.primary },
  /** On something dark. */
  veiled: { color: onGround.text, background: onGround.veil },
};

interface IconButtonProps {
  icon: GlyphName;
  /** What a screen reader says. */
  label: string;
  onPress: () => void;
  look?: keyof typeof LOOKS;
  /** In place of the look's own. */
  color?: string;
  background?: string;
  /** Fits into a line of text or a field. */
  small?: boolean;
  /** Marks that something is switched on behind it, such as a filter. */
  dot?: boolean;
  disabled?: boolean;
  busy?: boolean;
}

/** A round button that shows nothing but its icon. */
export function IconButton({
  icon,
  label,
  onPress,
  look = 'bare',
  color = LOOKS[look].color,
  background = LOOKS[look].background,
  small,
  dot,
  // Android leaves a button disabled until it is told `false`, and then takes a press only on the icon.
  disabled = false,
  busy = false,
}: IconButtonProps) {
  const size = small ? 28 : 40;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={busy}
      disabled={disabled || busy}
      hitSlop={slopFor(size)}
      onPress={() => onPress()}
      style={({ pressed }) => [
        styles.button,
        { width: size, height: size, backgroundColor: background },
        pressed && touch.pressed,
        disabled && touch.disabled,
      ]}
    >
      {busy ? <ActivityIndicator color={color} /> : <Glyph name={icon} size={20} color={color} />}
      {dot && <View style={styles.dot} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center', borderRadius: 20 },
  dot: {
    position: 'absolute',
    top: '12%',
    right: '12%',
    width: 8,
    height: 8,
    borderRadius: 4,
    backgroundColor: '#4ADE80',
  },
});
