import { formatCurrency } from '@/ui/amounts/money';
import { afterLateTaps, confirm } from '@/ui/asking/alerts';
import { choose } from '@/ui/asking/ChoiceSheet';
import { formatShortDate } from '@/ui/time/dates';
import type { VendorBillRecord } from '../records';

/**
 * Asks whether a receipt or scan was billed with one of these earlier bills. Answers `{ bill }` for a yes, `{}` for a no, and null where
 * nobody has decided.
 */
export async function askWhetherBilled(
  bills: VendorBillRecord[],
  { what, no, mayBe = 'for the same goods' }: { what: string; no: string; mayBe?: string },
): Promise<{ bill?: VendorBillRecord } | null> {
  if (!bills.length) return {};
  await afterLateTaps();
  const answer = await choose<{ bill?: VendorBillRecord }>({
    title: 'Already Billed?',
    message: `An earlier bill may be ${mayBe}.`,
    options: [{ label: no, value: {} }, ...bills.map((bill) => ({ label: inWords(bill), value: { bill } }))],
  });
  if (!answer?.bill) return answer;
  const { bill_number, status } = answer.bill;
  const isFinal =
    status === 'pending_approval'
      ? `Once ${bill_number} is approved, this cannot be undone.`
      : 'This cannot be undone.';
  const question = `${what} gets no bill of its own then. ${isFinal}`;
  return (await confirm(`Billed as ${bill_number}?`, question, 'Yes')) ? answer : null;
}

function inWords({
  bill_number,
  bill_date,
  supplier_invoice_number,
  total_amount,
  currency,
}: VendorBillRecord) {
  // The supplier's number stands on the paper, ours doesn't.
  const facts = [supplier_invoice_number, formatCurrency(total_amount, currency)].filter(Boolean).join(', ');
  return `Yes, as ${bill_number} of ${formatShortDate(bill_date)} (${facts})`;
}
