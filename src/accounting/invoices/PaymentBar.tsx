import { StyleSheet, View } from 'react-native';
import { theme } from '@/ui/theme';
import { GREEN } from './invoiceLook';

/** How much of an invoice is paid, in percent. */
export function PaymentBar({ progress }: { progress: number }) {
  const color = progress < 100 ? '#6366F1' : GREEN;
  return (
    <View style={styles.track}>
      <View style={[styles.paid, { width: `${progress}%`, backgroundColor: color }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { height: 5, borderRadius: 3, overflow: 'hidden', backgroundColor: theme.colors.neutral.card },
  paid: { height: '100%', borderRadius: 3 },
});
