/*
 * Draws the row of chips that switches the session's tabs and, below it, the check box for the
 * full history. It holds no state: the selected tab and the check mark live in detail, where the
 * screen reads them to decide what to show.
 */
import { StyleSheet, View } from 'react-native';
import { CheckBox } from '@/ui/fields/CheckBox';
import { FilterChips } from '@/ui/list/FilterChips';
import { theme } from '@/ui/theme';
import type { Detail } from './useSessionDetail';

export function DetailTabs({ detail }: { detail: Detail }) {
  const { enquiries, journey, fullHistory } = detail;
  // A count is undefined until its data has arrived, which differs from a loaded list of 0. The
  // payments chip counts invoices. The keys are the values that setTab receives, and "as const"
  // keeps them as literal types.
  const tabs = [
    { key: 'overview', label: 'Overview', icon: 'information-circle-outline' },
    { key: 'products', label: 'Products', icon: 'cube-outline', count: enquiries.data?.length },
    { key: 'quotes', label: 'Quotes', icon: 'document-text-outline', count: journey.data?.quotes.length },
    { key: 'orders', label: 'Orders', icon: 'cart-outline', count: journey.data?.orders.length },
    { key: 'payments', label: 'Payments', icon: 'cash-outline', count: journey.data?.invoices.length },
    { key: 'timeline', label: 'Timeline', icon: 'analytics-outline' },
  ] as const;
  // The check box is there only while detail.onJourney holds.
  return (
    <View>
      <FilterChips chips={tabs} selected={detail.tab} onSelect={detail.setTab} />
      {detail.onJourney && (
        <CheckBox
          label="Full history"
          checked={fullHistory}
          style={styles.history}
          onChange={detail.setFullHistory}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  history: { alignSelf: 'flex-start', marginHorizontal: theme.spacing.lg, marginBottom: theme.spacing.xxs },
});
