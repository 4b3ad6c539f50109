/*
 * Checks the form, then lets `useNewRecord` run the saving with four callbacks: one writes, one
 * asks about a likely duplicate, one words a refusal and one reports success. The id that
 * `useNewRecord` passes in ties them together, since both the write and the duplicate check use
 * it.
 */
import { useRef } from 'react';
import type { TransactionRecord } from '@/accounting/records';
import { causeOf } from '@/app/backend/failures';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { BILLS } from '@/payables/bills/billReads';
import { formatCurrency } from '@/ui/amounts/money';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { entryInWords, faultOf, joined, type RecordPaymentForm } from './form';
import { overpaymentOf } from './overpayment';
import { recordedAlready } from './recordedAlready';
import { type Entry, NoPostingRule, recordEntry } from './submission';

/** Records the form once, and tells what became of it. */
export function useSubmit(
  entry: Omit<Entry, 'id' | 'category'>,
  businessUnit: string | undefined,
  onAnother: () => void,
) {
  const leave = useLeaveScreen();
  const { record, saving } = useNewRecord();
  /** What was shown when the user said that this is another one. The press after a lost answer doesn't ask about it again. */
  const confirmed = useRef('');

  async function handleSubmit() {
    const { form } = entry;
    const { category } = form;
    const fault = faultOf(form);
    // The check of the category also narrows its type for the callbacks below. Nothing is written
    // when the form has a fault.
    if (fault || !category) return showAlert('Error', fault ?? undefined);
    await record({
      what: entryInWords(form, businessUnit),
      write: (id) => recordEntry({ ...entry, category, id }),
      async isWanted(id) {
        const same = await recordedAlready({ ...entry, category, id });
        // The id is part of what is remembered. After a yes to "PMT-1" for entry a, pressing again
        // for a passes silently, while entry b, or another match for a, is asked about.
        if (!same || confirmed.current === id + same) return true;
        const question = `${same}\n\nIs this another payment?`;
        const isAnother = await confirm('Already Recorded?', question, 'Record');
        // Remembered only after a yes, so a user who declined is asked again at the next press.
        if (isAnother) confirmed.current = id + same;
        return isAnother;
      },
      refusal(error) {
        // The error may be wrapped by the time it arrives, so its causes are searched. For other
        // failures undefined is returned, which means no special wording from here.
        const noRule = causeOf(error, NoPostingRule);
        return noRule ? ['Posting Rule Not Configured', noRule.message] : undefined;
      },
      saved(posted) {
        // An overpaid bill is still a saved payment: it changes the title and adds a paragraph,
        // but the same two buttons follow.
        const overpayment = overpaymentOf(posted);
        // Each list also reads itself again when its screen comes back, but the user may have returned to one before this answer came.
        for (const words of ['finance', 'invoices', BILLS]) void readAgain([words]);
        showAlert(
          overpayment ? 'Overpaid' : 'Success',
          joined('\n\n', successOf(posted.row, form), overpayment),
          [
            { text: 'Record Another', onPress: onAnother },
            { text: 'Done', onPress: leave },
          ],
        );
      },
    });
  }
  return { handleSubmit, submitting: saving };
}

function successOf(stored: TransactionRecord, { salesOrderId, invoiceId }: RecordPaymentForm) {
  // Judged by the stored row and not by the form. A receipt entered for an order or invoice whose
  // row came back without `invoice_id` was saved but not applied, and the user is told so.
  const isUnapplied = !!(salesOrderId || invoiceId) && !stored.invoice_id;
  return joined(
    '\n\n',
    `${stored.transaction_type === 'receipt' ? 'Receipt' : 'Payment'} recorded successfully!`,
    `Transaction: ${stored.transaction_number}\nAmount: ${formatCurrency(stored.amount)}`,
    isUnapplied && 'It could not be applied to an invoice. Please tell your accountant.',
  );
}
