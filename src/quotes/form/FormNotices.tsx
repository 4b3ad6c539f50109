/*
 * Draws two warning cards for the quote form: one for discounts above the allowed limit, one for
 * quotations that the customer already has open. Both only inform and render nothing for an empty
 * list, so the form can place them without a check of its own. What happens on a tap is left to
 * the callbacks.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { counted } from '@/ui/words';
import type { OpenQuote } from '../service/quoteReads';
import type { DiscountViolation } from './discountCheck';

/** Names the lines whose discount somebody must allow. Saving is still possible. */
export function DiscountWarning({ violations }: { violations: readonly DiscountViolation[] }) {
  // With nothing to allow, not even the heading is drawn.
  if (!violations.length) return null;
  // A limit of null reads "needs approval", while a limit of 0 is a real one and reads "limit 0%".
  // The discount is rounded to one decimal: 12.34 against a limit of 10 reads "12.3% — limit 10%".
  // Rows are keyed by line index, since two lines may have the same name.
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Ionicons name="warning-outline" size={18} color={ink} />
        <Text style={styles.title}>Discount exceeds the allowed limit</Text>
      </View>
      {violations.map(({ index, name, discountPercent, limitPercent }) => (
        <Text key={index} style={styles.text}>
          • {name}: {discountPercent.toFixed(1)}% —{' '}
          {limitPercent === null ? 'needs approval' : `limit ${limitPercent}%`}
        </Text>
      ))}
      <Text style={styles.text}>Saving will flag this quote and send the discount for manager approval.</Text>
    </View>
  );
}

interface OpenQuotesCardProps {
  quotes: readonly OpenQuote[];
  /**
   * Gets the id of the tapped quote, also when the row shows a number.
   */
  onOpen: (quoteId: string) => void;
  onContinue: () => void;
}

/** What the customer has been quoted already, before one more quote is made. */
export function OpenQuotesCard({ quotes, onOpen, onContinue }: OpenQuotesCardProps) {
  if (!quotes.length) return null;
  // A quote without a number is shown by the first eight characters of its id. Taps are handled
  // while the keyboard is up, so opening a quote does not take a first tap just to dismiss it.
  return (
    <View style={[styles.card, styles.overFooter]}>
      <Text style={styles.title}>This customer already has {counted(quotes.length, 'open quotation')}</Text>
      <ScrollView style={styles.quotes} keyboardShouldPersistTaps="handled">
        {quotes.map(({ id, quote_number, status, grand_total }) => (
          <Pressable
            key={id}
            accessibilityRole="button"
            onPress={() => onOpen(id)}
            style={({ pressed }) => [styles.quote, pressed && styles.pressed]}
          >
            <Text style={styles.quoteText}>
              {quote_number || id.slice(0, 8)} · {status} · {formatCurrency(grand_total)}
            </Text>
            <Ionicons name="chevron-forward" size={16} color={ink} />
          </Pressable>
        ))}
      </ScrollView>
      <Button title="Continue anyway" size="sm" variant="secondary" onPress={onContinue} />
    </View>
  );
}

/**
 * Has to stand above the styles, which read it as soon as the module loads. The components above
 * read it only when they render.
 */
const ink = '#92400E';

/**
 * Rows are at least 36 high, so four take 144 of the list's 164 and leave 20 for the fifth. Larger
 * text makes the rows taller, and fewer fit.
 */
const styles = StyleSheet.create({
  card: {
    gap: 8,
    padding: 14,
    borderRadius: theme.radius.md,
    borderWidth: 1,
    borderColor: '#FCD34D',
    backgroundColor: theme.colors.semantic.warningSoft,
  },
  overFooter: { margin: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1, fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.semibold, color: ink },
  text: { fontSize: 13, lineHeight: 19, color: ink },
  // Room for four quotes and a part of the fifth, which shows that there are more.
  quotes: { flexGrow: 0, maxHeight: 164 },
  quote: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 36 },
  quoteText: { flex: 1, fontSize: 13, color: ink },
  pressed: { opacity: 0.6 },
});
