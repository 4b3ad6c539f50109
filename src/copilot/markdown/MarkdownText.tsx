// biome-ignore-all lint/suspicious/noArrayIndexKey: a piece of text has nothing but its place.
import { useMemo } from 'react';
import { Platform, ScrollView, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { night } from '../night';
import { type Item, parseInline, parseMarkdown, type Table } from './markdown';

export function MarkdownText({ children }: { children?: string | null }) {
  const items = useMemo(() => parseMarkdown(children ?? ''), [children]);
  return (
    <View style={styles.stack}>
      {items.map((item, index) => (
        <DrawnItem key={index} item={item} />
      ))}
    </View>
  );
}

const HEADING_SIZES = [17, 15, 14];

function DrawnItem({ item }: { item: Item }) {
  switch (item.kind) {
    case 'table':
      return <PipeTable table={item.table} />;
    case 'gap':
      return <View style={styles.gap} />;
    case 'heading':
      return (
        <InlineLine line={item.text} style={[styles.bold, { fontSize: HEADING_SIZES[item.level - 1] }]} />
      );
    case 'row':
      return (
        <View style={styles.listRow}>
          <Text style={[styles.body, styles.marker]}>{item.marker}</Text>
          <InlineLine line={item.text} style={styles.rest} />
        </View>
      );
    case 'line':
      return <InlineLine line={item.text} />;
  }
}

function InlineLine({ line, style }: { line: string; style?: StyleProp<TextStyle> }) {
  return (
    <Text style={[styles.body, style]}>
      {parseInline(line).map(({ text, bold, italic, code }, index) => (
        <Text key={index} style={[bold && styles.bold, italic && styles.italic, code && styles.code]}>
          {text}
        </Text>
      ))}
    </Text>
  );
}

function PipeTable({ table: { header, rows, align, widths } }: { table: Table }) {
  return (
    <ScrollView horizontal bounces={false} showsHorizontalScrollIndicator={false}>
      <View style={styles.table}>
        {[header, ...rows].map((cells, row) => (
          <View key={row} style={[styles.tableRow, row ? styles.ruled : styles.shaded]}>
            {cells.map((cell, column) => (
              <InlineLine
                key={column}
                line={cell}
                style={[
                  styles.cell,
                  !row && styles.bold,
                  { width: widths[column], textAlign: align[column] },
                ]}
              />
            ))}
          </View>
        ))}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  stack: { gap: 2 },
  gap: { height: 8 },
  body: { fontSize: 14, lineHeight: 20, color: night.text },
  bold: { fontWeight: '700', color: night.bright },
  italic: { fontStyle: 'italic' },
  code: { fontFamily: Platform.OS === 'ios' ? 'Menlo' : 'monospace', color: night.accent },
  listRow: { flexDirection: 'row', gap: 6 },
  marker: { minWidth: 14, color: night.accent },
  rest: { flexShrink: 1 },
  table: { overflow: 'hidden', borderWidth: 1, borderRadius: 8, borderColor: night.line },
  tableRow: { flexDirection: 'row' },
  shaded: { backgroundColor: night.card },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: night.line },
  cell: { paddingHorizontal: 8, paddingVertical: 5, fontSize: 13, lineHeight: 18 },
});
