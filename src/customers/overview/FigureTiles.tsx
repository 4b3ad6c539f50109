import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { roundedSumBy } from '@/ui/amounts/sums';
import { IconTile } from '@/ui/cards/IconTile';
import type { FeatherName } from '@/ui/iconName';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import type { Customer360Data } from './customer360';
import { text } from './sections';

const UNKNOWN = '—';
const GREEN = '#10B981';

function balanceLook(balance: number | null) {
  if (balance === null) return { value: UNKNOWN, note: 'Balance unavailable', color: '#6B7280' };
  const value = formatCurrency(balance);
  return balance > 0
    ? { value, note: 'Awaiting payment', color: '#EF4444' }
    : { value, note: 'Fully paid', color: GREEN };
}

export const FigureTiles = ({ profile, totals, months, balance }: Customer360Data) => (
  <View style={styles.tiles}>
    <Tile
      label="Total Orders"
      icon="shopping-bag"
      color="#6366F1"
      value={totals ? String(totals.total_orders) : UNKNOWN}
      note={profile.payment_terms_days === null ? 'No terms set' : `${profile.payment_terms_days}d terms`}
    />
    <Tile
      label="Total Spent"
      icon="trending-up"
      color={GREEN}
      value={totals ? formatCurrency(totals.total_spent) : UNKNOWN}
      note={`6-mo: ${months ? formatCurrency(roundedSumBy(months, ({ amount }) => amount)) : UNKNOWN}`}
    />
    <Tile label="Outstanding" icon="alert-circle" {...balanceLook(balance)} />
    <Tile
      label="Credit Limit"
      icon="credit-card"
      color="#F59E0B"
      value={formatCurrency(profile.credit_limit)}
      note={profile.status ?? ''}
    />
  </View>
);

interface TileProps {
  label: string;
  icon: FeatherName;
  color: string;
  value: string;
  note: string;
}

function Tile({ label, icon, color, value, note }: TileProps) {
  // A browser does not shrink a text to fit, and half an amount says nothing.
  const room = useWindowDimensions().width / 2 - 48;
  const fontSize = Math.min(17, Math.floor(room / (value.length * 0.64)));
  return (
    <Card style={styles.tile}>
      <View accessible accessibilityLabel={`${label}: ${value}, ${note}`} style={styles.figure}>
        <IconTile icon={`feather:${icon}`} color={color} size={28} />
        <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.value, { fontSize }]}>
          {value}
        </Text>
        <Text style={text.small}>{label}</Text>
        <Text style={[text.small, { color }]}>{note}</Text>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, marginHorizontal: 16 },
  tile: { flexBasis: '40%', flexGrow: 1, padding: 12 },
  figure: { gap: 3 },
  value: { marginTop: 4, fontWeight: theme.fontWeight.bold, color: theme.colors.text.primary },
});
