/*
 * Shows the headline figures as a wrapping grid of tiles, each with its change against the
 * previous period. A fixed table ties each figure to its look, its target screen and the module it
 * needs. The module decides whether a tile appears; the user's access decides only whether it can
 * be pressed.
 */
import { StyleSheet, View } from 'react-native';
import { compactMoney, getCurrencySymbol } from '@/ui/amounts/money';
import { IconTile } from '@/ui/cards/IconTile';
import { common } from '../cards';
import { deltaPct, grouped } from '../overview/formats';
import type { CrmOverviewStats } from '../overview/overview';
import { tinted } from './palette';
import { Delta, Figure, Link } from './SectionCard';
import { useLink } from './useLink';

/**
 * Listed in display order. A null module means the tile is shown to everyone. Revenue has no icon
 * because the currency's glyph fills its bubble. The `as const` keeps kpi, tint and route as
 * literals, which the lookups and the link below need for their types.
 */
const TILES = [
  {
    kpi: 'customers',
    label: 'Total Customers',
    icon: 'people',
    tint: 'green',
    route: 'Customers',
    module: null,
  },
  {
    kpi: 'inquiries',
    label: 'Total Inquiries',
    icon: 'person-add',
    tint: 'blue',
    route: 'Leads',
    module: 'crm',
  },
  {
    kpi: 'opportunities',
    label: 'Total Opportunities',
    icon: 'locate',
    tint: 'orange',
    route: 'Quotes',
    module: 'sales',
  },
  {
    kpi: 'revenue',
    label: 'Total Revenue',
    icon: undefined,
    tint: 'purple',
    route: 'Invoices',
    module: 'sales',
  },
] as const;

/**
 * A lookup that answers the code itself has found no symbol. The code is then cut to two letters
 * to fit the round tile: 'AED' would become 'AE', while a symbol such as '$' is used whole.
 */
function glyphOf(currency: string): string {
  const symbol = getCurrencySymbol(currency);
  return symbol === currency ? currency.slice(0, 2) : symbol;
}

interface KpiTilesProps {
  kpis: CrmOverviewStats['kpis'];
  currency: string;
  compareLabel: string;
  hasModule: (id: string) => boolean;
}

export function KpiTiles({ kpis, currency, compareLabel, hasModule }: KpiTilesProps) {
  const link = useLink();
  return (
    <View style={styles.grid}>
      {TILES.filter(({ module }) => !module || hasModule(module)).map(({ kpi, label, icon, tint, route }) => {
        // The large number is value; current and previous serve only the change below it.
        const { value, current, previous } = kpis[kpi];
        const isMoney = kpi === 'revenue';
        return (
          <Link key={kpi} onPress={link(route)} style={[common.card, styles.tile]}>
            <IconTile round icon={icon} text={isMoney ? glyphOf(currency) : undefined} {...tinted(tint)} />
            <Figure label={label} value={isMoney ? compactMoney(value, currency) : grouped(value)} />
            <Delta pct={deltaPct(current, previous)} compareLabel={compareLabel} />
          </Link>
        );
      })}
    </View>
  );
}

/**
 * Three tiles at a 40% basis would need 120% of the row, so at most two share one. A tile left
 * alone on the last row grows to the full width.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  tile: { flexGrow: 1, flexBasis: '40%', gap: 8 },
});
