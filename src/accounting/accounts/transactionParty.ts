/** No screen uses this file yet. */

import type { TransactionRecord } from '../records';

/** The names that a ledger reads along with its transactions. */
export interface WithParty {
  customer: { name: string | null } | null;
  supplier: { name: string | null } | null;
}

export function partyOf(transaction: WithParty & Pick<TransactionRecord, 'customer_id' | 'supplier_id'>): {
  party_name: string | null;
  party_type: 'customer' | 'supplier' | null;
} {
  if (transaction.customer_id) {
    return { party_name: transaction.customer?.name ?? null, party_type: 'customer' };
  }
  if (transaction.supplier_id) {
    return { party_name: transaction.supplier?.name ?? null, party_type: 'supplier' };
  }
  return { party_name: null, party_type: null };
}
