import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Remark } from '@/ui/cards/DetailCard';
import { Dot } from '@/ui/cards/Dot';
import { IconTile } from '@/ui/cards/IconTile';
import type { FeatherName } from '@/ui/iconName';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';

const { colors } = theme;

interface SectionProps {
  title: string;
  icon: FeatherName;
  color: string;
  /** Stands at the right of the title. */
  aside?: ReactNode;
  children: ReactNode;
}

export const Section = ({ title, icon, color, aside, children }: SectionProps) => (
  <Card style={styles.section}>
    <View style={text.row}>
      <IconTile icon={`feather:${icon}`} color={color} size={28} />
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      {aside}
    </View>
    {children}
  </Card>
);

interface RowsSectionProps<Row> extends Omit<SectionProps, 'children'> {
  /** Null when they could not be read. */
  rows: readonly Row[] | null | undefined;
  /** Said when there are none. Without it the card is left out. */
  none?: string;
  children: (rows: readonly Row[]) => ReactNode;
}

export function RowsSection<Row>({ rows, none, children, ...section }: RowsSectionProps<Row>) {
  if (rows && !rows.length && !none) return null;
  return (
    <Section {...section}>
      {rows?.length ? children(rows) : <Remark>{rows ? none : 'Could not be loaded'}</Remark>}
    </Section>
  );
}

interface EntryProps {
  leading?: ReactNode;
  title: string;
  /** Small lines under the title; what is not a text is left out. */
  lines?: (string | false | null)[];
  /** Stands under the lines. */
  below?: ReactNode;
  /** Stands at the right edge. */
  children?: ReactNode;
}

/** One row of a card. */
export const Entry = ({ leading, title, lines = [], below, children }: EntryProps) => (
  <View style={styles.entry}>
    {leading}
    <View style={styles.main}>
      <Text numberOfLines={2} style={text.strong}>
        {title}
      </Text>
      {[...new Set(lines)].map((line) =>
        line ? (
          <Text key={line} numberOfLines={2} style={text.small}>
            {line}
          </Text>
        ) : null,
      )}
      {below}
    </View>
    <View style={styles.side}>{children}</View>
  </View>
);

export const RailDot = ({ color, line }: { color: string; line?: boolean }) => (
  <View style={styles.rail}>
    <Dot color={color} size={10} />
    {line && <View style={styles.line} />}
  </View>
);

export const text = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12, rowGap: 6 },
  strong: { fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.semibold, color: colors.text.primary },
  small: { fontSize: theme.fontSize.xs, color: colors.text.secondary },
});

const styles = StyleSheet.create({
  section: { gap: 14, marginHorizontal: 16, padding: 14 },
  title: { flex: 1, fontSize: 15, fontWeight: theme.fontWeight.bold, color: colors.text.primary },
  entry: { flexDirection: 'row', gap: 10 },
  main: { flex: 1, gap: 3 },
  side: { alignItems: 'flex-end', gap: 4, maxWidth: '50%' },
  rail: { alignItems: 'center', paddingTop: 4 },
  line: { flex: 1, width: 2, marginTop: 4, marginBottom: -14, backgroundColor: colors.neutral.border },
});
