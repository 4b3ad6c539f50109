import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Glyph, type GlyphName } from '../Glyph';
import { theme } from '../theme';

interface IconFactProps {
  icon: GlyphName;
  color?: string;
  /** Where the icon differs from the words. */
  iconColor?: string;
  /** The line that a card is about. */
  strong?: boolean;
  /** The most it may take; without this it wraps as far as it needs. */
  lines?: number;
  children: ReactNode;
}

/** A few words behind their icon. */
export const IconFact = ({ icon, color, iconColor = color, strong, lines, children }: IconFactProps) => (
  <View style={styles.fact}>
    <View style={[styles.icon, strong && styles.strongIcon]}>
      <Glyph name={icon} size={14} color={iconColor ?? theme.colors.text.secondary} />
    </View>
    <Text numberOfLines={lines} style={[styles.text, strong && styles.strong, !!color && { color }]}>
      {children}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  fact: { flexShrink: 1, flexDirection: 'row', gap: 5, maxWidth: '100%' },
  // As high as one line, so that the icon stays beside the first of several.
  icon: { height: 18, justifyContent: 'center' },
  strongIcon: { height: 22 },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 18, color: theme.colors.text.secondary },
  strong: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: theme.colors.text.primary },
});
