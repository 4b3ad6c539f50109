import { StyleSheet, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Fact } from '@/ui/cards/Fact';
import { Labelled } from '@/ui/cards/Labelled';
import { Tallies } from '@/ui/cards/Tally';

/** The colour is that of the value; false leaves it as it is. */
type Values = { of: [label: string, value: string | number, color?: string | false][] };

const named = ({ of }: Values) =>
  of.map(([label, value, color]) => ({ label, value, color: color || undefined }));

export const Counters = (values: Values) => <Tallies of={named(values)} />;

export const FactRows = (values: Values) => named(values).map((fact) => <Fact key={fact.label} {...fact} />);

/** Short facts side by side, each under its label. */
export const Facts = ({ even, ...values }: Values & { even?: boolean }) => (
  <View style={[styles.columns, !even && styles.wrapping]}>
    {named(values).map((fact) => (
      <Labelled key={fact.label} {...fact} style={even && cardStyles.fill} />
    ))}
  </View>
);

const styles = StyleSheet.create({
  columns: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  wrapping: { flexWrap: 'wrap' },
});
