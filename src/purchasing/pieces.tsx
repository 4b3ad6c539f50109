import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Fact } from '@/ui/cards/Fact';
import { Labelled } from '@/ui/cards/Labelled';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { Tallies } from '@/ui/cards/Tally';
import { Card } from '@/ui/kit';
import { shared } from './looks';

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
type Values = { of: [label: string, value: string | number, color?: string | false][] };

const named = ({ of }: Values) =>
  of.map(([label, value, color]) => ({ label, value, color: color || undefined }));

export const Counters = (values: Values) => <Tallies of={named(values)} />;

export const FactRows = (values: Values) => named(values).map((fact) => <Fact key={fact.label} {...fact} />);

/** Short facts side by side, each under its label. */
export const Facts = ({ even, ...values }: Values & { even?: boolean }) => (
  <View style={[styles.columns, !even && styles.wrapping]}>
    {named(values).map((fact) => (
      <Labelled key={fact.label} {...fact} style={even && shared.fill} />
    ))}
  </View>
);

const styles = StyleSheet.create({
  section: { gap: 6 },
  columns: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  wrapping: { flexWrap: 'wrap' },
});
