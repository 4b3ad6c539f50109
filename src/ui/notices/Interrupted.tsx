import { StyleSheet, Text, View } from 'react-native';
import { isNoNetwork } from '@/app/backend/failures';
import { TextLink } from '../buttons/TextLink';
import { theme } from '../theme';

interface InterruptedProps {
  error: unknown;
  /** What is shown is older than the read that failed. */
  stale: boolean;
  /** What may be out of date. */
  what?: string;
  /** No margin of its own. */
  flush?: boolean;
  onRetry: () => void;
}

/** The strip beside what stays on the screen although a read has failed. */
export function Interrupted({ error, stale, what = 'These rows', flush, onRetry }: InterruptedProps) {
  const cause = isNoNetwork(error) ? 'No connection' : 'Something went wrong';
  return (
    <View style={[styles.interrupted, flush && styles.flush]}>
      <Text style={styles.cause}>{stale ? `${cause}. ${what} may be out of date.` : `${cause}.`}</Text>
      <TextLink title="Retry" color="#92400E" onPress={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({
  flush: { margin: 0 },
  interrupted: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.sm,
    margin: theme.spacing.md,
    paddingHorizontal: theme.spacing.sm,
    paddingVertical: 10,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.semantic.warningSoft,
  },
  cause: { flex: 1, fontSize: theme.fontSize.sm, lineHeight: 18, color: '#92400E' },
});
