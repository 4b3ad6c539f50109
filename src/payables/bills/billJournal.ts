import { call, mayFail, type Write } from '@/app/backend/commit/writes';
import type { VendorBillRecord } from '../records';

/** Has the backend credit the payables. The bill stands also where it refuses; its user is told by `withRefusals`. */
export const createVendorBillJournalEntry = ({ company_id, id, total_amount }: VendorBillRecord): Write =>
  mayFail([
    call('create_vendor_bill_journal', {
      p_company_id: company_id,
      p_vendor_bill_id: id,
      p_amount: total_amount,
    }),
  ]);

/** Why the groups of a commit that may fail by themselves were refused. */
export const refusalsIn = (answers: unknown[]) =>
  answers.flatMap((answer) => (answer as { refused?: { message: string } } | null)?.refused?.message ?? []);

/** A text for the user, followed by what did not go along with the bill. */
export const withRefusals = (text: string, refused: string[]) =>
  refused.length
    ? `${text}\n\nNot everything that belongs to it was done: ${refused.join('. ')}. Please tell your accountant.`
    : text;
