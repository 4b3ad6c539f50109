import { getTenantCurrency } from '@/app/company/tenantCurrency';
import { formatCurrency } from '@/ui/amounts/money';
import { afterLateTaps, confirm } from '@/ui/asking/alerts';
import { choose } from '@/ui/asking/ChoiceSheet';
import { formatShortDate } from '@/ui/time/dates';
import type { VendorBillRecord } from '../records';
import { LEAST_SHARE } from './earlierBills';

/**
 * Asks whether a receipt or scan was billed with one of these earlier bills. Answers `{ bill }` for a yes, `{}` for a no, and null where
 * nobody has decided. Of a receipt's `worth`, an earlier bill can be for a part only, such as a deposit.
 */
export async function askWhetherBilled(
  bills: VendorBillRecord[],
  { what, no, worth = 0 }: { what: string; no: string; worth?: number },
): Promise<{ bill?: VendorBillRecord } | null> {
  if (!bills.length) return {};
  await afterLateTaps();
  const ours = getTenantCurrency();
  // The worth is in the company's currency, so a bill in another one can't be measured against it.
  const isForPart = ({ total_amount, currency }: VendorBillRecord) =>
    (currency || ours) === ours && total_amount < worth * LEAST_SHARE;
  const answer = await choose<{ bill?: VendorBillRecord }>({
    title: 'Already Billed?',
    message: worth
      ? 'An earlier bill may be for the same goods, for a part of them, or for a deposit on the order.'
      : 'An earlier bill may be for the same goods.',
    options: [
      { label: no, value: {} },
      ...bills.map((bill) => ({
        label: `Yes, ${isForPart(bill) ? 'a part:' : 'as'} ${inWords(bill)}`,
        value: { bill },
      })),
    ],
  });
  if (!answer?.bill) return answer;
  const { bill_number, status } = answer.bill;
  const isFinal =
    status === 'pending_approval'
      ? `Once ${bill_number} is approved, this cannot be undone.`
      : 'This cannot be undone.';
  const [how, whatFollows] = isForPart(answer.bill)
    ? ['in part ', "Scan the supplier's invoice for the rest when you have it, unless it is billed already."]
    : ['', `${what} gets no bill of its own then.`];
  const isSure = await confirm(`Billed ${how}as ${bill_number}?`, `${whatFollows} ${isFinal}`, 'Yes');
  return isSure ? answer : null;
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
  return `${bill_number} of ${formatShortDate(bill_date)} (${facts})`;
}
