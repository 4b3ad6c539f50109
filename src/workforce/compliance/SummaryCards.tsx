import { ScrollView, StyleSheet, Text } from 'react-native';
import { IconTile } from '@/ui/cards/IconTile';
import { Card } from '@/ui/kit';
import { workforceStyles } from '../workforceStyles';
import type { countAlerts } from './alertRules';

const CARDS = [
  { count: 'all', label: 'Total', icon: 'layers', color: '#374151', background: '#F3F4F6' },
  { count: 'pending', label: 'Pending', icon: 'clock', color: '#F59E0B', background: '#FEF3C7' },
  { count: 'overdue', label: 'Overdue', icon: 'alert-circle', color: '#DC2626', background: '#FEE2E2' },
  { count: 'urgent', label: 'Urgent', icon: 'alert-triangle', color: '#EA580C', background: '#FFF7ED' },
  { count: 'resolved', label: 'Resolved', icon: 'check-circle', color: '#059669', background: '#D1FAE5' },
] as const;

interface SummaryCardsProps {
  counts: ReturnType<typeof countAlerts> | undefined;
  filter: string;
  onFilter: (status: string) => void;
}

/** The counts above the list. A tap on one filters by its status; "Urgent" is no status, so it can't be tapped. */
export const SummaryCards = ({ counts, filter, onFilter }: SummaryCardsProps) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    contentContainerStyle={[workforceStyles.row, styles.row]}
  >
    {CARDS.map(({ count, label, ...tile }) => (
      <Card
        key={count}
        onPress={count === 'urgent' ? undefined : () => onFilter(count)}
        style={[styles.card, count === filter && { borderColor: tile.color }]}
      >
        <IconTile {...tile} size={36} icon={`feather:${tile.icon}`} />
        <Text style={workforceStyles.figure}>{counts?.[count] ?? '–'}</Text>
        <Text style={workforceStyles.small}>{label}</Text>
      </Card>
    ))}
  </ScrollView>
);

const styles = StyleSheet.create({
  row: { paddingHorizontal: 16, paddingTop: 12 },
  card: { minWidth: 76, alignItems: 'center', gap: 2, padding: 8, borderWidth: 2, borderColor: '#FFFFFF' },
});
