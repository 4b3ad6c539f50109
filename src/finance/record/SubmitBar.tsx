/*
 * Draws the bar at the foot of the entry form: a record button whose colour, icon and wording
 * follow the chosen category's type, with a warning above it while `doubt` holds text. It keeps no
 * state of its own; the form, the doubt and the submitting flag come in with the entry. A press
 * goes to `handleSubmit`, and `submitting` then disables the button and puts a spinner in place of
 * its title.
 */
import Feather from '@expo/vector-icons/Feather';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCurrency, unbroken } from '@/ui/amounts/money';
import { WarningBanner } from '@/ui/notices/WarningBanner';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { PAID_OUT, RECEIVED } from '../looks';
import { amountOf } from './form';
import type { EntryState } from './useEntry';

/** The button that records, under a reminder for as long as an earlier save is in doubt. */
export function SubmitBar({ entry: { form, doubt, submitting, handleSubmit } }: { entry: EntryState }) {
  // A doubt keeps the bar up even without a category, so clearing the category doesn't hide the
  // warning. The button still needs one.
  if (!form.category && !doubt) return null;
  // Without a category this is false and the payment look is taken, which doesn't show, because
  // only the button uses it.
  const isIn = form.category?.type === 'receipt';
  const { icon, color } = isIn ? RECEIVED : PAID_OUT;
  // The formatter is a parameter so that the spoken label and the visible title share their words
  // but not their spacing of the money. An empty amount makes `&&` yield '', so the title ends at
  // "Record Receipt".
  const titleWith = (money: (amount: number) => string) =>
    `Record ${isIn ? 'Receipt' : 'Payment'}${form.amount && ` • ${money(amountOf(form))}`}`;
  return (
    <BottomActionBar>
      <View style={styles.column}>
        {doubt && <WarningBanner text={`${doubt} Press Record again: it will not count twice.`} />}
        {form.category && (
          // The kit's button would cut a long amount short; here it takes a second line.
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={titleWith(formatCurrency)}
            aria-busy={submitting}
            disabled={submitting}
            onPress={handleSubmit}
            style={({ pressed }) => [
              styles.button,
              { backgroundColor: color },
              (pressed || submitting) && styles.dimmed,
            ]}
          >
            {submitting ? (
              <ActivityIndicator color="#FFFFFF" />
            ) : (
              <>
                <Feather name={icon} size={18} color="#FFFFFF" />
                <Text style={styles.title}>{titleWith(unbroken)}</Text>
              </>
            )}
          </Pressable>
        )}
      </View>
    </BottomActionBar>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 50,
    paddingHorizontal: 10,
    borderRadius: 12,
  },
  title: { flexShrink: 1, fontSize: 15, fontWeight: '700', textAlign: 'center', color: '#FFFFFF' },
  dimmed: { opacity: 0.7 },
});
