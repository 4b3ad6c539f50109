/*
 * Draws the form's record button, coloured and worded by the category's type, and disables it with
 * a loading sign while `submitting`.
 */
import { PAID_OUT, RECEIVED } from '@/finance/transactionLooks';
import { formatCurrency } from '@/ui/amounts/money';
import { Button } from '@/ui/kit';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { amountOf } from '../form';
import type { EntryState } from '../useEntry';

/** The button that records. */
export function SubmitBar({ entry: { form, submitting, handleSubmit } }: { entry: EntryState }) {
  // The title and colour depend on the category, so there is no bar before one is chosen.
  if (!form.category) return null;
  const isIn = form.category.type === 'receipt';
  const { icon, color } = isIn ? RECEIVED : PAID_OUT;
  // An empty amount yields '' and adds nothing to the title.
  const amount = form.amount && ` • ${formatCurrency(amountOf(form))}`;
  return (
    <BottomActionBar>
      <Button
        size="lg"
        icon={`feather:${icon}`}
        color={color}
        title={`Record ${isIn ? 'Receipt' : 'Payment'}${amount}`}
        disabled={submitting}
        loading={submitting}
        onPress={handleSubmit}
      />
    </BottomActionBar>
  );
}
