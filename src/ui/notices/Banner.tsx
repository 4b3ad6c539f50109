import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Glyph, type GlyphName } from '../Glyph';
import { theme } from '../theme';

const { semantic } = theme.colors;

const TONES = {
  danger: { icon: 'feather:alert-triangle', color: '#991B1B', background: semantic.dangerSoft },
  warning: { icon: 'feather:alert-circle', color: '#92400E', background: semantic.warningSoft },
  info: { icon: 'feather:info', color: '#1E40AF', background: semantic.infoSoft },
  success: { icon: 'feather:check-circle', color: '#065F46', background: '#D1FAE5' },
} as const;

interface BannerProps {
  tone: keyof typeof TONES;
  text: string;
  /** In place of the tone's own. */
  icon?: GlyphName;
  /** Stands at the right end, normally what can be done about it. A text names what pressing the banner does. */
  action?: ReactNode;
  onPress?: () => unknown;
  /** A screen reader says it as soon as it appears. */
  alert?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A sentence on a tinted strip, among what a screen shows. */
export function Banner({ tone, text, icon = TONES[tone].icon, action, onPress, alert, style }: BannerProps) {
  const { color, background } = TONES[tone];
  const Frame = onPress ? Pressable : View;
  return (
    <Frame
      accessibilityRole={onPress ? 'button' : alert ? 'alert' : undefined}
      style={[styles.banner, { backgroundColor: background }, style]}
      {...(onPress && { onPress })}
    >
      <Glyph name={icon} size={18} color={color} />
      <Text style={[styles.text, { color }]}>{text}</Text>
      {typeof action === 'string' ? <Text style={[styles.action, { color }]}>{action}</Text> : action}
    </Frame>
  );
}

const styles = StyleSheet.create({
  banner: { flexDirection: 'row', alignItems: 'center', gap: 10, padding: 12, borderRadius: theme.radius.md },
  text: { flex: 1, fontSize: 13, lineHeight: 18 },
  action: { fontSize: 13, fontWeight: '700' },
});
