import { StyleSheet, Text, View } from 'react-native';
import { compactMoney } from '@/ui/amounts/money';
import { IconTile } from '@/ui/cards/IconTile';
import { ProgressBar } from '@/ui/cards/ProgressBar';
import { common } from '../cards';
import { grouped } from '../overview/formats';
import type { SummaryStory } from '../overview/summaryStories';
import type { SummaryBreakdownEntry } from './summaryDetail';

const moneyOf = ({ amount }: SummaryBreakdownEntry) => Math.max(0, amount ?? 0);
const weightOf = (group: SummaryBreakdownEntry) => moneyOf(group) || group.n;

export function TopGroups({
  story: { label, tint, soft },
  breakdown,
}: {
  story: SummaryStory;
  breakdown: SummaryBreakdownEntry[];
}) {
  const top = breakdown.slice(0, 3);
  if (!top.length) return null;
  const most = Math.max(1, ...top.map(weightOf));
  return (
    <View style={styles.groups}>
      <Text style={common.strong}>{`Top ${top.length} ${label}`}</Text>
      {top.map((group, index) => (
        <View key={group.key} style={common.row}>
          <IconTile round text={String(index + 1)} color={tint} background={soft} size={26} />
          <View style={common.fill}>
            <Text style={common.small}>{group.label}</Text>
            <ProgressBar percent={Math.max(6, (weightOf(group) / most) * 100)} color={tint} />
          </View>
          <Text style={[common.strong, styles.value, moneyOf(group) > 0 && styles.money]}>
            {moneyOf(group) ? compactMoney(moneyOf(group)) : grouped(group.n)}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  groups: { gap: 7 },
  value: { minWidth: 32, textAlign: 'right' },
  money: { minWidth: 88 },
});
