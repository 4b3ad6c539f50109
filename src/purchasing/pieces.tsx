import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { type StatusLook, shared } from './looks';

export const StatusBadge = ({ look: { label, color, background, icon } }: { look: StatusLook }) => (
  <View style={[styles.badge, { backgroundColor: background }]}>
    {icon && <Ionicons name={icon} size={13} color={color} />}
    <Text style={[styles.badgeText, { color }]}>{label}</Text>
  </View>
);

/** A white card with a small heading inside, if any. */
export const Panel = ({
  caption,
  color,
  children,
}: {
  caption?: string;
  color?: string;
  children: ReactNode;
}) => (
  <Card style={shared.card}>
    {caption && (
      <Text accessibilityRole="header" style={[shared.caption, !!color && { color }]}>
        {caption}
      </Text>
    )}
    {children}
  </Card>
);

/** A white card under a heading that stands on the ground. */
export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.section}>
    <SectionHeading capitals title={title} />
    <Panel>{children}</Panel>
  </View>
);

/** A colour is the value's; false leaves it plain. */
type Labelled = [label: string, value: string | number, color?: string | false];

/** Values side by side, each over its label. */
export const Counters = ({ of }: { of: Labelled[] }) => (
  <View style={[styles.columns, styles.wrapping]}>
    {of.map(([label, value, color]) => (
      <View key={label} style={styles.counter}>
        <Text style={[styles.count, !!color && { color }]}>{value}</Text>
        <Text style={styles.label}>{label}</Text>
      </View>
    ))}
  </View>
);

/** Short facts side by side, each under its label. */
export const Facts = ({ of, even }: { of: Labelled[]; even?: boolean }) => (
  <View style={[styles.columns, !even && styles.wrapping]}>
    {of.map(([label, value]) => (
      <View key={label} style={even ? shared.texts : styles.fact}>
        <Text style={styles.label}>{label}</Text>
        <Text style={styles.value}>{value}</Text>
      </View>
    ))}
  </View>
);

/** One below the other, each with its value at the right edge. */
export const Tally = ({ of }: { of: Labelled[] }) =>
  of.map(([label, value, color]) => (
    <View key={label} style={shared.row}>
      <Text style={[shared.detail, shared.fill]}>{label}</Text>
      <Text style={[styles.value, !!color && { color }]}>{value}</Text>
    </View>
  ));

export const IconLine = ({
  icon,
  color,
  children,
}: {
  icon: IconName;
  color: string;
  children: ReactNode;
}) => (
  <View style={shared.row}>
    <Ionicons name={icon} size={18} color={color} />
    <Text style={[shared.text, shared.fill, { color }]}>{children}</Text>
  </View>
);

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: 8,
  },
  badgeText: { fontSize: 12, fontWeight: '600' },
  section: { gap: 6 },
  columns: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  wrapping: { flexWrap: 'wrap' },
  counter: { flexGrow: 1, flexShrink: 1, alignItems: 'center', gap: 2 },
  count: { fontSize: 18, fontWeight: '700', textAlign: 'center', color: theme.colors.text.primary },
  fact: { flexShrink: 1, gap: 2 },
  label: { fontSize: 12, color: theme.colors.text.secondary },
  value: { fontSize: 13, fontWeight: '600', color: theme.colors.text.primary },
});
