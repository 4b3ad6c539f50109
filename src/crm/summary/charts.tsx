import { StyleSheet, Text, View } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { sumBy } from '@/ui/amounts/sums';
import { common, LegendRow } from '../cards';
import { grouped, pctOf } from '../overview/formats';
import type { Segment } from '../overview/summaryStories';
import { Ring } from '../Ring';

const ink = (opacity: number) => `rgba(15, 23, 42, ${opacity})`;
const TRACK = 96;

interface CompareBarsProps {
  a: Omit<Segment, 'color'>;
  b: Omit<Segment, 'color'>;
  accent: string;
  format: (value: number) => string;
}

export function CompareBars({ a, b, accent, format }: CompareBarsProps) {
  const top = Math.max(a.value, b.value, 1);
  const column = ({ label, value }: typeof a, color: string) => (
    <View style={styles.column}>
      <Text style={common.title}>{format(value)}</Text>
      <View style={styles.track}>
        <View style={{ height: Math.max(6, Math.round((value / top) * TRACK)), backgroundColor: color }} />
      </View>
      <Text numberOfLines={1} style={common.small}>
        {label}
      </Text>
    </View>
  );
  return (
    <View style={common.row}>
      {column(a, accent)}
      {column(b, ink(0.18))}
    </View>
  );
}

export const wholeOf = (segments: readonly Segment[]) => sumBy(segments, ({ value }) => Math.max(0, value));

export function CompositionDonut({ segments, total }: { segments: readonly Segment[]; total: number }) {
  const sum = wholeOf(segments);
  return (
    <View style={styles.donut}>
      <Ring parts={segments} size={96} radius={41} stroke={14} track={ink(0.07)} round>
        <FittedText style={[common.title, styles.total]}>{grouped(total)}</FittedText>
        <Text style={common.small}>total</Text>
      </Ring>
      <View style={common.fill}>
        {segments.map(({ label, value, color }) => (
          <LegendRow
            key={label}
            color={color}
            label={label}
            value={`${grouped(value)} · ${sum ? `${Math.round(pctOf(value, sum))}%` : '—'}`}
          />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { flex: 1, alignItems: 'center', gap: 5 },
  track: {
    width: '62%',
    height: TRACK,
    justifyContent: 'flex-end',
    borderRadius: 10,
    overflow: 'hidden',
    backgroundColor: ink(0.05),
  },
  donut: { flexDirection: 'row', alignItems: 'center', gap: 18 },
  total: { maxWidth: 78, fontSize: 20 },
});
