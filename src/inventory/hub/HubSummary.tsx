import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { chosenState } from '@/ui/chosenState';
import { Card } from '@/ui/kit';
import { colors } from '@/ui/theme';
import { Tally } from '../pieces';
import type { Catalogue } from './productList';

const TABS = [
  { name: 'products', label: 'Products', icon: 'cube-outline' },
  { name: 'warehouses', label: 'Warehouses', icon: 'business-outline' },
  { name: 'alerts', label: 'Alerts', icon: 'alert-circle-outline' },
] as const;

export type HubTab = (typeof TABS)[number]['name'];

const { danger, warning, warningSoft } = colors.semantic;

interface HubSummaryProps {
  counts: Catalogue['counts'];
  incompleteOnly: boolean;
  onToggleIncomplete: () => void;
  tab: HubTab;
  onTab: (tab: HubTab) => void;
}

/** The whole catalogue in figures, whatever is searched, and the way to the three lists. */
export function HubSummary({ counts, incompleteOnly, onToggleIncomplete, tab, onTab }: HubSummaryProps) {
  const alerts = counts.low + counts.out;
  return (
    <>
      <Card style={styles.card}>
        <Tally label="Products" value={counts.all} />
        <View style={styles.divider} />
        <Tally label="Low Stock" value={counts.low} color={counts.low ? warning : undefined} />
        <View style={styles.divider} />
        <Tally label="Out of Stock" value={counts.out} color={counts.out ? danger : undefined} />
        {counts.incomplete > 0 && (
          <>
            <View style={styles.divider} />
            <Pressable
              accessibilityRole="button"
              {...chosenState(incompleteOnly)}
              onPress={onToggleIncomplete}
              style={[styles.toggle, incompleteOnly && { backgroundColor: warningSoft }]}
            >
              <Tally label="Incomplete" value={counts.incomplete} color={warning} />
            </Pressable>
          </>
        )}
      </Card>
      <Card style={[styles.card, styles.tabs]}>
        {TABS.map(({ name, label, icon }) => {
          const color = name === tab ? colors.brand.primaryDark : colors.text.secondary;
          return (
            <Pressable
              key={name}
              accessibilityRole="tab"
              aria-selected={name === tab}
              onPress={() => onTab(name)}
              style={[styles.tab, name === tab && styles.active]}
            >
              <Ionicons name={icon} size={16} color={color} />
              <Text style={[styles.label, { color }]}>
                {label}
                {name === 'alerts' && alerts > 0 && <Text style={{ color: danger }}>{` (${alerts})`}</Text>}
              </Text>
            </Pressable>
          );
        })}
      </Card>
    </>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    marginHorizontal: 16,
    paddingVertical: 10,
    paddingHorizontal: 4,
  },
  divider: { alignSelf: 'center', width: 1, height: 28, backgroundColor: colors.neutral.border },
  toggle: { flexGrow: 1, flexBasis: 0, minWidth: 72, flexDirection: 'row', borderRadius: 8 },
  tabs: { paddingVertical: 4 },
  tab: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    height: 44,
    borderRadius: 9,
  },
  active: { backgroundColor: colors.brand.primarySoft },
  label: { fontSize: 13, fontWeight: '600' },
});
