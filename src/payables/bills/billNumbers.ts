import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { deviceToday } from '@/app/company/tenantClock';

/** The number after the month's highest. They are compared as numbers: as text, 9999 would stay above 10000. */
export async function generateBillNumber(companyId: string): Promise<string> {
  const prefix = `BILL-${deviceToday().slice(0, 7).replace('-', '')}`;
  const taken = await readAll<{ id: string; bill_number: string }>(() =>
    supabase
      .from('vendor_bills')
      .select('id, bill_number')
      .eq('company_id', companyId)
      .ilike('bill_number', `${prefix}%`),
  );
  const highest = taken.reduce(
    (most, { bill_number }) =>
      Math.max(most, Number(/-(\d+)$/.exec(bill_number.slice(prefix.length))?.[1] ?? 0)),
    0,
  );
  return `${prefix}-${String(highest + 1).padStart(4, '0')}`;
}
