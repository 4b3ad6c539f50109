import { supabase } from '@/app/backend/client';

const DIGITS = 5;
/** One answer of the backend ends here. */
const ANSWER = 1000;

/**
 * The company's next invoice number: one after that of the newest invoice of the year, past the numbers that exist. The year
 * is the phone's. Throws when the numbers can't be read: a number must not be issued twice.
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

  const { data: newest } = await ofYear()
    .order('created_at', { ascending: false })
    .limit(1)
    .maybeSingle()
    .retry(true)
    .throwOnError();
  let next = (Number.parseInt(newest?.invoice_number.slice(prefix.length), 10) || 0) + 1;

  for (;;) {
    const { data } = await ofYear()
      .gte('invoice_number', numbered(next))
      .order('invoice_number')
      .limit(ANSWER)
      .retry(true)
      .throwOnError();
    const taken = new Set(data.map((invoice) => invoice.invoice_number));
    const first = next;
    while (taken.has(numbered(next))) next++;
    if (next - first < ANSWER) return numbered(next);
  }
}
