import { supabase } from '@/app/backend/client';
import { absent } from '@/app/backend/commit/writes';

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
  const firstBy = async (column: string) => {
    const { data } = await ofYear().order(column, { ascending: false }).limit(1).maybeSingle().throwOnError();
    return Number.parseInt(data?.invoice_number.slice(prefix.length), 10) || 0;
  };
  const [newest, highest] = await Promise.all([firstBy('created_at'), firstBy('invoice_number')]);
  if (highest <= newest) return numbered(newest + 1);

  // The newest invoice doesn't have the highest number, so the numbers after its own may be taken: look for the first free one.
  const { data } = await ofYear()
    .gte('invoice_number', numbered(newest + 1))
    .order('invoice_number')
    .throwOnError();
  const taken = new Set(data.map((invoice) => invoice.invoice_number));
  let next = newest + 1;
  while (taken.has(numbered(next))) next++;
  return numbered(next);
}

/**
 * Goes before the insert of an invoice. Where another phone has just used the number, nothing is written and `commit` works its writes out
 * again, with the next number.
 */
export const numberIsFree = (company_id: string, invoice_number: string) =>
  absent('invoices', { company_id, invoice_number });
