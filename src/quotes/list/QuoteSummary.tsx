/*
 * Shows how many quotes are in each main state, with a way to retry when the counts could not be
 * read.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { QUOTE_STATUS_LOOK } from '@/customers/purchases/quoteStatusLook';
import { Tallies } from '@/ui/cards/Tally';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import type { QuoteStatusCounts } from '../service/quoteLists';

/**
 * Also the order in which the figures appear. Each entry is used as a key of both the looks and
 * the counts, so it must exist in both. Other states, such as expired, have no figure here.
 */
const FIGURES = ['draft', 'sent', 'accepted', 'rejected'] as const;

interface QuoteSummaryProps {
  counts?: QuoteStatusCounts;
  failed: boolean;
  onRetry: () => void;
}

/** The number of quotes in each of the four main states. The list's filters don't change it. */
export function QuoteSummary({ counts, failed, onRetry }: QuoteSummaryProps) {
  return (
    <Card elevated style={styles.card}>
      <Text style={styles.title}>Quote Summary</Text>
      <Tallies
        of={FIGURES.map((status) => {
          // Without counts the value stays undefined rather than 0, so "not known yet" isn't
          // passed on as "none".
          const { label, color } = QUOTE_STATUS_LOOK[status];
          return { label, color, value: counts?.[status] };
        })}
      />
      {failed && (
        <Pressable accessibilityRole="button" hitSlop={8} onPress={onRetry}>
          <Text style={styles.failed}>
            The summary could not be updated. <Text style={styles.retry}>Retry</Text>
          </Text>
        </Pressable>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, marginTop: 12, marginHorizontal: 16 },
  title: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  failed: { fontSize: 13, color: theme.colors.text.secondary },
  retry: { fontWeight: theme.fontWeight.bold, color: theme.colors.brand.primaryDark },
});
