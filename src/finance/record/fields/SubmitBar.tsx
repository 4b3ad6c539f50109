import { PAID_OUT, RECEIVED } from '@/finance/transactionLooks';
import { formatCurrency, unbroken } from '@/ui/amounts/money';
import { Button } from '@/ui/kit';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { amountOf } from '../form';
import type { EntryState } from '../useEntry';

/** The button that records. */
export function SubmitBar({ entry: { form, submitting, handleSubmit } }: { entry: EntryState }) {
  if (!form.category) return null;
  const isIn = form.category.type === 'receipt';
  const { icon, color } = isIn ? RECEIVED : PAID_OUT;
  const titleWith = (money: (amount: number) => string) =>
    `Record ${isIn ? 'Receipt' : 'Payment'}${form.amount && ` • ${money(amountOf(form))}`}`;
  return (
    <BottomActionBar>
      <Button
        size="lg"
        icon={`feather:${icon}`}
        color={color}
        title={titleWith(unbroken)}
        label={titleWith(formatCurrency)}
        loading={submitting}
        onPress={handleSubmit}
      />
    </BottomActionBar>
  );
}
