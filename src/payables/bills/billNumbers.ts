/*
 * Gives a company's next bill number of the current month: the numbers already taken are read from
 * the stored bills, and `numberAfter` counts on from the highest.
 */
import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { deviceToday } from '@/app/company/tenantClock';
import { numberAfter, numberPrefix } from './numberAfter';

/** "BILL-202603-0042", the number after the month's highest. */
export async function generateBillNumber(companyId: string): Promise<string> {
  const prefix = numberPrefix(deviceToday());
  // An empty month yields no rows, and `numberAfter` then starts at 0001.
  const taken = await readAll<{ id: string; bill_number: string }>(() =>
    supabase
      .from('vendor_bills')
      .select('id, bill_number')
      .eq('company_id', companyId)
      .ilike('bill_number', `${prefix}%`),
  );
  return numberAfter(
    prefix,
    taken.map(({ bill_number }) => bill_number),
  );
}
