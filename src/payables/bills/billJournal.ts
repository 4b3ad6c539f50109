import { callForSuccess, mayFail, type Write } from '@/app/backend/commit/writes';
import { messageOf } from '@/app/backend/failures';
import type { VendorBillRecord } from '../records';

/**
 * The journal of a bill, which the backend writes. When it refuses, the bill is stored all the same: tell the user with
 * `withRefusals`.
 */
export const createVendorBillJournalEntry = ({ company_id, id, total_amount }: VendorBillRecord): Write =>
  mayFail([
    callForSuccess('create_vendor_bill_journal', {
      p_company_id: company_id,
      p_vendor_bill_id: id,
      p_amount: total_amount,
    }),
  ]);

/** The reasons why `mayFail` groups of a commit were refused, out of its answers. */
export const refusalsIn = (answers: unknown[]) =>
  (answers as ({ refused?: object } | null)[]).flatMap((answer) =>
    answer?.refused ? messageOf(answer.refused) : [],
  );

/** The message for the user, with the reasons from `refusalsIn` added. */
export const withRefusals = (text: string, refused: string[]) =>
  refused.length
    ? `${text}\n\nNot everything that belongs to it was done: ${refused.join('. ')}. Please tell your accountant.`
    : text;
