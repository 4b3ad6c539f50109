/*
 * Draws the heading of one band in the work list, with a dot in the band's colours.
 */
import { StyleSheet, Text, View } from 'react-native';
import { bandMeta } from '@/app/assistant/bands';
import { SectionHeading } from '@/ui/cards/SectionHeading';

/** Heads the work items of one urgency ("critical", "high" …), and counts those that are overdue. */
export function BandHeading({ band, overdue }: { band: string; overdue: number }) {
  const { label, fg, bg } = bandMeta(band);
  // The comparison with 0 matters: "overdue && …" would yield a bare 0, and React Native cannot
  // draw a number outside a Text.
  return (
    <View style={styles.heading}>
      <SectionHeading
        capitals
        title={label.toUpperCase()}
        icon={<View style={[styles.dot, { backgroundColor: fg, borderColor: bg }]} />}
      >
        {overdue > 0 && <Text style={styles.overdue}>{overdue} overdue</Text>}
      </SectionHeading>
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { marginBottom: 6 },
  dot: { width: 11, height: 11, borderRadius: 6, borderWidth: 1 },
  overdue: { fontSize: 12, fontWeight: '600', color: '#FCA5A5' },
});
