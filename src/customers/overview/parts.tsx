import Feather from '@expo/vector-icons/Feather';
import type { ReactNode } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { Remark } from '@/ui/cards/DetailCard';
import type { FeatherName } from '@/ui/iconName';
import { Badge, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import type { PillLook } from './wording';

const { colors } = theme;

export const IconTile = ({ icon, color, size = 28 }: { icon: FeatherName; color: string; size?: number }) => (
  <View style={[styles.tile, { width: size, height: size, backgroundColor: `${color}1F` }]}>
    <Feather name={icon} size={size / 2} color={color} />
  </View>
);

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
      <IconTile icon={icon} color={color} />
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
      <Text numberOfLines={1} style={text.strong}>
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

export const Pill = ({ look }: { look: PillLook }) => (
  <Badge label={look.label} color={look.color} backgroundColor={look.background} style={styles.pill} />
);

export const Dot = ({ color, line }: { color: string; line?: boolean }) => (
  <View style={styles.rail}>
    <View style={[styles.dot, { backgroundColor: color }]} />
    {line && <View style={styles.line} />}
  </View>
);

export const ProductPicture = ({ uri }: { uri: string | null }) =>
  uri ? (
    <Image source={{ uri }} style={[styles.tile, styles.picture]} />
  ) : (
    <IconTile icon="box" color={colors.text.muted} size={40} />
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
  tile: { alignItems: 'center', justifyContent: 'center', borderRadius: theme.radius.sm },
  picture: { width: 40, height: 40 },
  entry: { flexDirection: 'row', gap: 10 },
  main: { flex: 1, gap: 3 },
  side: { alignItems: 'flex-end', gap: 4, maxWidth: '50%' },
  pill: { alignSelf: 'flex-end' },
  rail: { alignItems: 'center', paddingTop: 4 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  line: { flex: 1, width: 2, marginTop: 4, marginBottom: -14, backgroundColor: colors.neutral.border },
});
