import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, View } from 'react-native';
import { BottomActionBar } from '@/ui/FloatingHeader';
import { Button } from '@/ui/kit';
import { formatCurrency } from '@/ui/money';
import { WarningBanner } from '@/ui/WarningBanner';
import { PAID_OUT, RECEIVED } from '../looks';
import { listed } from '../words';
import { amountOf } from './form';
import type { EntryState } from './useEntry';

/** The button that records, under a reminder for as long as an earlier save is in doubt. */
export function SubmitBar({ entry: { form, doubt, submitting, handleSubmit } }: { entry: EntryState }) {
  if (!form.category && !doubt) return null;
  const isIn = form.category?.type === 'receipt';
  const { icon, color } = isIn ? RECEIVED : PAID_OUT;
  return (
    <BottomActionBar>
      <View style={styles.column}>
        {doubt && <WarningBanner text={`${doubt} Press Record again: it will not count twice.`} />}
        {form.category && (
          <Button
            fullWidth
            size="lg"
            title={listed(
              ' • ',
              isIn ? 'Record Receipt' : 'Record Payment',
              form.amount && formatCurrency(amountOf(form)),
            )}
            icon={<Feather name={icon} size={18} color="#FFFFFF" />}
            loading={submitting}
            onPress={handleSubmit}
            style={{ backgroundColor: color, ...(submitting && { opacity: 0.7 }) }}
          />
        )}
      </View>
    </BottomActionBar>
  );
}

const styles = StyleSheet.create({ column: { gap: 8 } });
