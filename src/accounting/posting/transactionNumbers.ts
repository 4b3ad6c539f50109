import { supabase } from '@/app/backend/client';
import { isNoNetwork } from '@/app/backend/failures';
import { pauseBeforeTry } from '@/app/backend/pause';

const TRIES = 10;
const PREFIXES: Readonly<Record<string, string>> = { receipt: 'RCT', payment: 'PMT', transfer: 'TRF' };

/**
 * A number that the company doesn't have yet: the type's prefix and the last 8 digits of the clock. These come again every 28
 * hours, and at the same moment on another phone. Throws without a network, before anything has been written.
 */
export async function drawTransactionNumber(companyId: string, type: string): Promise<string> {
  for (let tries = 1; ; tries++) {
    const number = `${PREFIXES[type] ?? 'JNL'}-${String(Date.now()).slice(-8)}`;
    if (tries === TRIES || !(await isTaken(companyId, number))) return number;
    await pauseBeforeTry(tries);
  }
}

async function isTaken(companyId: string, transactionNumber: string): Promise<boolean> {
  const { data, error } = await supabase
    .from('transactions')
    .select('id')
    .match({ company_id: companyId, transaction_number: transactionNumber })
    .limit(1)
    .retry(true);
  if (isNoNetwork(error)) throw error;
  return !!data?.length;
}
