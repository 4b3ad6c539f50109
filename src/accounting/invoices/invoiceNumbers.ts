import { supabase } from '@/app/backend/client';
import { absent } from '@/app/backend/commit/writes';
import { readAll } from '@/app/backend/readAll';

const DIGITS = 5;

/**
 * The company's next invoice number: one after that of the newest invoice of the year, past the numbers that exist. The year is the
 * phone's. Throws when the numbers can't be read: a number must not be issued twice.
 */
export async function generateInvoiceNumber(companyId: string): Promise<string> {
  const prefix = `INV-${new Date().getFullYear()}-`;
  const numbered = (sequence: number) => prefix + String(sequence).padStart(DIGITS, '0');
  const ofYear = () =>
    supabase
      .from('invoices')
      .select('invoice_number')
      .eq('company_id', companyId)
      .like('invoice_number', `${prefix}%`);
  // The office may have typed one otherwise, such as INV-2027-A12. That isn't counted on from, so several are read.
  const sequenceOf = ({ invoice_number }: { invoice_number: string }) =>
    Number(/^\d{1,11}$/.exec(invoice_number.slice(prefix.length))?.[0]);
  const lastBy = async (column: string) => {
    const { data } = await ofYear().order(column, { ascending: false }).limit(20).throwOnError();
    return data.map(sequenceOf);
  };
  const [recent, highest] = await Promise.all([lastBy('created_at'), lastBy('invoice_number')]);
  let next = (recent.find((sequence) => sequence > 0) ?? 0) + 1;
  if ([...recent, ...highest].every((sequence) => sequence < next)) return numbered(next);

  // The newest invoice doesn't have the highest number, so the numbers after its own may be taken: look for the first free one.
  const later = await readAll<{ invoice_number: string }>(
    () => ofYear().gte('invoice_number', numbered(next)),
    ['invoice_number'],
  );
  const taken = new Set(later.map(sequenceOf));
  while (taken.has(next)) next++;
  return numbered(next);
}

/**
 * Goes before the insert of an invoice. Where another phone has just used the number, nothing is written and `commit` works its writes out
 * again, with the next number.
 */
export const numberIsFree = (company_id: string, invoice_number: string) =>
  absent('invoices', { company_id, invoice_number });
