// biome-ignore-all lint/suspicious/noArrayIndexKey: the parts of an answer have no ids, and never move.
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { columnWidth } from '../markdown/markdown';
import { night } from '../night';
import type { Block } from './answerFormat';
import { look } from './blockStyles';

/**
 * A `Map` answers for these four keys only, whereas a plain object would also find inherited names
 * such as 'constructor'.
 */
const SIGNALS = new Map([
  ['green', night.good],
  ['blue', '#60a5fa'],
  ['amber', night.warning],
  ['red', night.bad],
]);

export function TableBlock({ block }: { block: Block<'table'> }) {
  const { title, rows, signals, source, truncated } = block;
  const columns = block.columns.map(({ key, label, align }) => {
    // Counts the characters of the label and of each cell, with 0 for a cell that its row lacks:
    // label 'A' over '42' gives [1, 2]. The rows are laid out apart from each other, so columns
    // line up only because each row uses the same width from here.
    const lengths = [label.length, ...rows.map((row) => row[key]?.length ?? 0)];
    // Any other alignment, or none, falls back to left.
    const textAlign = align === 'right' ? 'right' : 'left';
    return { key, label, style: { width: columnWidth(lengths, 20, 64, 220), textAlign } as const };
  });
  // Without `signals` no row has an edge. With them the head and each row get the same 3 points,
  // transparent where the signal is missing or unknown, as cells would otherwise shift sideways
  // from row to row.
  const edge = (signal = '') =>
    signals && { borderLeftWidth: 3, borderLeftColor: SIGNALS.get(signal) ?? 'transparent' };
  // The title and the foot stand outside the `ScrollView`, so they stay in place while a wide
  // table is moved sideways.
  return (
    <View style={[look.card, styles.card]}>
      {title ? <Text style={[look.title, styles.inset]}>{title}</Text> : null}
      <ScrollView
        horizontal
        bounces={false}
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.fills}
      >
        <View style={styles.fills}>
          <View style={[styles.row, styles.head, edge()]}>
            {columns.map(({ label, style }, index) => (
              <Text key={index} numberOfLines={2} style={[look.eyebrow, styles.cell, style]}>
                {label}
              </Text>
            ))}
          </View>
          {rows.map((row, place) => (
            <View key={place} style={[styles.row, styles.ruled, edge(signals?.[place])]}>
              {columns.map(({ key, style }, index) => (
                <Text key={index} style={[look.text, styles.cell, style]}>
                  {row[key]}
                </Text>
              ))}
            </View>
          ))}
        </View>
      </ScrollView>
      <View style={[look.row, styles.inset, styles.foot]}>
        <Text numberOfLines={2} style={look.source}>
          {source}
        </Text>
        {truncated && <Text style={look.muted}>{`showing ${truncated.shown} of ${truncated.total}`}</Text>}
      </View>
    </View>
  );
}

/**
 * `fills` stretches a narrow table to the width of the card, and `cell` shares out the spare room
 * alike in each row. The card gives up its side padding so that rows reach its edges, and `inset`
 * puts space back around the title and the foot.
 */
const styles = StyleSheet.create({
  card: { paddingHorizontal: 0 },
  inset: { paddingHorizontal: 12 },
  fills: { flexGrow: 1 },
  row: { flexDirection: 'row' },
  head: { backgroundColor: night.card },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: night.line },
  cell: { flexGrow: 1, paddingHorizontal: 8, paddingVertical: 7 },
  foot: { justifyContent: 'space-between' },
});
