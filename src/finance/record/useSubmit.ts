import { useRef, useState } from 'react';
import { AlreadyRecorded } from '@/accounting/posting/savedAgain';
import type { TransactionRecord } from '@/accounting/records';
import { messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { PerhapsWritten } from '@/app/backend/writing/insertOnce';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { payBill } from '@/payables/bills/billPayments';
import { BILLS } from '@/payables/bills/billReads';
import { formatCurrency } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useSingleRun } from '@/ui/useSingleRun';
import { listed } from '../words';
import { amountOf, faultOf, type RecordPaymentForm } from './form';
import { type Entry, recordEntry } from './submission';

const WHAT_TO_DO =
  'Press Record again when you are back online: it will not be recorded twice. If you leave this form instead, look in Payments before you enter it anew.';

/** Records the form once, and tells what became of it: recorded, not recorded, or not known yet. */
export function useSubmit(entry: Omit<Entry, 'id' | 'category'>, onAnother: () => void) {
  const leave = useLeaveScreen();
  const id = useRef<string>(null);
  /** Says which save may have been recorded, until a later one has found out. */
  const [doubt, setDoubt] = useState<string | null>(null);
  const done = { text: 'Done', onPress: leave };
  const beginAnother = () => {
    id.current = null;
  };

  const [handleSubmit, submitting] = useSingleRun(async () => {
    const { form } = entry;
    const { category } = form;
    const fault = faultOf(form);
    if (fault || !category) return showAlert('Error', fault ?? undefined);
    id.current ??= newId();
    try {
      const tapped = { ...entry, category, id: id.current };
      const { stored, billWarning } = form.vendorBillId
        ? await payBill(entry.companyId, tapped.id, () => recordEntry(tapped))
        : { stored: await recordEntry(tapped) };
      if (!stored) {
        const advice = `Please configure posting rules for "${category.label}" in Settings > Finance > Posting Rules.`;
        return showAlert('Posting Rule Not Configured', advice, [{ text: 'OK' }]);
      }
      setDoubt(null);
      // The screens beneath read again when they return, but may have returned before this answer came.
      for (const words of ['finance', 'invoices', BILLS]) void readAgain([words]);
      const another = () => {
        beginAnother();
        onAnother();
      };
      const outcome = listed('\n\n', successOf(stored, form), billWarning);
      showAlert(billWarning ? 'Bill Not Updated' : 'Success', outcome, [
        { text: 'Record Another', onPress: another },
        done,
      ]);
    } catch (error) {
      console.error('Error creating transaction:', error);
      if (error instanceof AlreadyRecorded) {
        setDoubt(null);
        const advice =
          'If the form now holds a further payment, keep it as a new entry and press Record again.';
        showAlert('Already Recorded', `${error.message}\n\n${advice}`, [
          { text: 'Keep as New Entry', onPress: beginAnother },
          done,
        ]);
      } else if (error instanceof PerhapsWritten) {
        const unknown = `The connection was lost, so it is not known whether the ${category.type} of ${formatCurrency(amountOf(form))} was recorded.`;
        setDoubt(unknown);
        showAlert('Not Confirmed', `${unknown}\n\n${WHAT_TO_DO}`);
      } else {
        const outcome = doubt ? `${doubt} ${WHAT_TO_DO}` : 'Nothing was recorded.';
        showAlert('Error', `${messageOf(error, 'Failed to record transaction')}\n\n${outcome}`);
      }
    }
  });
  return { handleSubmit, submitting, doubt };
}

function successOf(stored: TransactionRecord, { salesOrderId, invoiceId }: RecordPaymentForm) {
  const isUnapplied = !!(salesOrderId || invoiceId) && !stored.invoice_id;
  return listed(
    '\n\n',
    `${stored.transaction_type === 'receipt' ? 'Receipt' : 'Payment'} recorded successfully!`,
    `Transaction: ${stored.transaction_number}\nAmount: ${formatCurrency(stored.amount)}`,
    isUnapplied && 'It could not be applied to an invoice. Please tell your accountant.',
  );
}
