import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Card } from '../kit';
import { theme } from '../theme';
import { SectionHeading } from './SectionHeading';

interface PanelProps {
  caption?: string;
  /** The caption's. */
  color?: string;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A white card with a small heading inside, if any. */
export const Panel = ({ caption, color = theme.colors.text.secondary, style, children }: PanelProps) => (
  <Card style={[styles.card, style]}>
    {caption ? (
      <Text accessibilityRole="header" style={[styles.caption, { color }]}>
        {caption}
      </Text>
    ) : null}
    {children}
  </Card>
);

/** A white card under a heading that stands on the ground. */
export const Section = ({ title, children }: { title?: string; children: ReactNode }) => (
  <View style={styles.section}>
    {title ? <SectionHeading capitals title={title} /> : null}
    <Panel>{children}</Panel>
  </View>
);

const styles = StyleSheet.create({
  card: { gap: 10 },
  caption: { fontSize: 12, fontWeight: '700', letterSpacing: 0.6, textTransform: 'uppercase' },
  section: { gap: 6 },
});
