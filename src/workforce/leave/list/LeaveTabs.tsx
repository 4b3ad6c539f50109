/*
 * Draws the switch between a user's own leaves and the approvals. The parent owns the selection: a
 * press only reports its key through `onTab`, and the highlight moves once a new `tab` is passed
 * in.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { theme } from '@/ui/theme';
import { workforceStyles } from '../../workforceStyles';

const TABS = [
  { key: 'my_leaves', label: 'My Leaves' },
  { key: 'approvals', label: 'Approvals' },
] as const;

/**
 * Derived from `TABS`, whose `as const` keeps the keys as literals, so the type is `'my_leaves' |
 * 'approvals'` and follows any entry added there.
 */
export type LeaveTab = (typeof TABS)[number]['key'];

export const LeaveTabs = ({
  tab,
  waiting,
  onTab,
}: {
  tab: LeaveTab;
  /**
   * Shown as a badge on the approvals tab only, and only above zero.
   */
  waiting: number;
  onTab: (tab: LeaveTab) => void;
}) => (
  <View style={styles.tabs}>
    {TABS.map(({ key, label }) => (
      <Pressable
        key={key}
        accessibilityRole="tab"
        aria-selected={key === tab}
        onPress={() => onTab(key)}
        style={[workforceStyles.row, styles.tab, key === tab && styles.active]}
      >
        <Text style={[workforceStyles.title, key === tab && styles.activeLabel]}>{label}</Text>
        {key === 'approvals' && waiting > 0 && (
          <Text style={[workforceStyles.small, workforceStyles.white, workforceStyles.centred, styles.count]}>
            {waiting}
          </Text>
        )}
      </Pressable>
    ))}
  </View>
);

const { brand, semantic, neutral } = theme.colors;

/**
 * Each tab has the 3-point bottom border, white when inactive. Selection changes only its colour,
 * so the labels do not shift.
 */
const styles = StyleSheet.create({
  tabs: {
    flexDirection: 'row',
    marginHorizontal: 16,
    marginTop: 12,
    overflow: 'hidden',
    borderRadius: 12,
    backgroundColor: neutral.white,
  },
  tab: {
    flex: 1,
    height: 46,
    justifyContent: 'center',
    borderBottomWidth: 3,
    borderBottomColor: neutral.white,
  },
  active: { borderBottomColor: brand.primary },
  activeLabel: { color: brand.primary },
  count: {
    minWidth: 20,
    paddingHorizontal: 5,
    lineHeight: 20,
    borderRadius: 10,
    backgroundColor: semantic.danger,
  },
});
