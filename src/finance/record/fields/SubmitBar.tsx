import { StyleSheet, View } from 'react-native';
import { PAID_OUT, RECEIVED } from '@/finance/looks';
import { formatCurrency, unbroken } from '@/ui/amounts/money';
import { Button } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { amountOf } from '../form';
import type { EntryState } from '../useEntry';

/** The button that records, under a reminder for as long as an earlier save is in doubt. */
export function SubmitBar({ entry: { form, doubt, submitting, handleSubmit } }: { entry: EntryState }) {
  if (!form.category && !doubt) return null;
  const isIn = form.category?.type === 'receipt';
  const { icon, color } = isIn ? RECEIVED : PAID_OUT;
  const titleWith = (money: (amount: number) => string) =>
    `Record ${isIn ? 'Receipt' : 'Payment'}${form.amount && ` • ${money(amountOf(form))}`}`;
  return (
    <BottomActionBar>
      <View style={styles.column}>
        {doubt && <Banner tone="danger" text={`${doubt} Press Record again: it will not count twice.`} />}
        {form.category && (
          <Button
            size="lg"
            icon={`feather:${icon}`}
            color={color}
            title={titleWith(unbroken)}
            label={titleWith(formatCurrency)}
            loading={submitting}
            onPress={handleSubmit}
          />
        )}
      </View>
    </BottomActionBar>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
});
