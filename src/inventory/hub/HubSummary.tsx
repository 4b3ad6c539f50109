/*
 * Draws the summary card above the lists and the tabs that switch between them. It keeps no state:
 * counts, the chosen tab and the incomplete filter come in as props, and presses go back through
 * callbacks. The tab keys are the source of the HubTab type that HubLists uses to index its lists.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { Tally } from '@/ui/cards/Tally';
import { chosenState } from '@/ui/chosenState';
import { IconTabs } from '@/ui/fields/IconTabs';
import { Card } from '@/ui/kit';
import { colors } from '@/ui/theme';
import type { Catalogue } from './productList';

const TABS = [
  { key: 'products', label: 'Products', icon: 'cube-outline' },
  { key: 'warehouses', label: 'Warehouses', icon: 'business-outline' },
  { key: 'alerts', label: 'Alerts', icon: 'alert-circle-outline' },
] as const;

/**
 * Derived from the constant above, so a new tab there makes HubLists fail to compile until it has
 * rows for it.
 */
export type HubTab = (typeof TABS)[number]['key'];

const { danger, warning, warningSoft } = colors.semantic;

interface HubSummaryProps {
  counts: Catalogue['counts'];
  /**
   * The same filter as the "Incomplete" chip in FilterBar; HubLists holds it, so the two agree.
   */
  incompleteOnly: boolean;
  onToggleIncomplete: () => void;
  tab: HubTab;
  onTab: (tab: HubTab) => void;
}

/** The figures of the whole catalogue, which a search doesn't change, and the tabs of the three lists. */
export function HubSummary({ counts, incompleteOnly, onToggleIncomplete, tab, onTab }: HubSummaryProps) {
  // A product has one stock state, so none is counted twice: 3 low and 1 out give 4.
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
      <IconTabs
        tabs={TABS.map((each) => (each.key === 'alerts' ? { ...each, alerts } : each))}
        selected={tab}
        style={styles.tabs}
        onSelect={onTab}
      />
    </>
  );
}

/**
 * The toggle starts from zero width and grows, so it takes a share of the row rather than the
 * width of its text.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    marginHorizontal: 16,
    paddingVertical: 10,
    paddingHorizontal: 4,
  },
  divider: { alignSelf: 'center', width: 1, height: 28, backgroundColor: colors.neutral.border },
  toggle: { flexGrow: 1, flexBasis: 0, flexDirection: 'row', borderRadius: 8 },
  tabs: { marginHorizontal: 16 },
});
