import { supabase } from '@/app/backend/client';
import { isDuplicate, isPassing, messageOf } from '@/app/backend/failures';
import { insertAllOnce, insertOnce } from '@/app/backend/writing/insertOnce';
import { readMultiEntity } from '../entities/operatingCompanies';
import type { TransactionRecord } from '../records';
import {
  getCOADetails,
  getCompanyCurrency,
  getPartyDetails,
  getSourceDocumentDetails,
} from './journalDetails';
import { journalIdOf, journalRows } from './journalRows';

export interface ShadowJournalResult {
  success: boolean;
  journalId?: string;
  error?: string;
  /** It failed for a reason that will pass: asked again, it writes what is missing. */
  isOwed?: boolean;
}

const failure = (error: string, cause?: unknown): ShadowJournalResult => ({
  success: false,
  error,
  ...(isPassing(cause) && { isOwed: true }),
});
const alreadyThere = (transactionNumber: string): ShadowJournalResult => {
  console.log(`Shadow journal already exists for ${transactionNumber}`);
  return { success: true, error: 'Already exists' };
};

/**
 * Mirrors a completed transaction as a journal with a debit and a credit line, once. Never throws. `onlyIfBegun` is for one that
 * has been cancelled since: it gets no new journal, but none stays without its lines.
 */
export async function createShadowJournalFromTransaction(
  transaction: TransactionRecord,
  { onlyIfBegun = false } = {},
): Promise<ShadowJournalResult> {
  if (!transaction.is_posted && !(transaction.status === 'completed' && transaction.coa_id)) {
    return failure('Transaction is not posted or completed with COA');
  }
  if (!transaction.coa_id) return failure('Transaction has no COA assigned (coa_id is null)');
  try {
    const stored = await findJournal(transaction);
    const isBegun = stored?.id === journalIdOf(transaction) && !stored.shadow_ledger_entries.length;
    if (stored && !isBegun) return alreadyThere(transaction.transaction_number);
    if (onlyIfBegun && !isBegun) return { success: true };
    return await writeJournal(transaction, transaction.coa_id);
  } catch (error) {
    console.error('Error creating shadow journal:', error);
    return failure(messageOf(error, 'Unknown error'), error);
  }
}

async function findJournal({ company_id, transaction_number }: TransactionRecord) {
  const { data, error } = await supabase
    .from('shadow_journals')
    .select('id, shadow_ledger_entries(id)')
    .match({ company_id, journal_number: `SJ-${transaction_number}` })
    .limit(1)
    .retry(true);
  if (isPassing(error)) throw error;
  return data?.[0];
}

async function writeJournal(transaction: TransactionRecord, coaId: string): Promise<ShadowJournalResult> {
  const { company_id, transaction_number } = transaction;
  const [isMultiEntity, main, contra, party, document, currency] = await Promise.all([
    readMultiEntity(company_id),
    getCOADetails(coaId),
    transaction.contra_coa_id ? getCOADetails(transaction.contra_coa_id) : null,
    getPartyDetails(transaction),
    getSourceDocumentDetails(transaction),
    getCompanyCurrency(company_id),
  ]);
  if (!main) return failure(`COA not found: ${coaId}`);

  const { journal, lines } = journalRows(transaction, {
    operating_company_id: isMultiEntity ? transaction.operating_company_id : null,
    currency,
    party,
    document,
    accounts: contra ? [main, contra] : [main],
  });
  let step = 'create shadow journal';
  try {
    await insertOnce('shadow_journals', journal, { resend: true });
    step = 'create ledger entries';
    await insertAllOnce('shadow_ledger_entries', lines, { resend: true });
  } catch (error) {
    if (isDuplicate(error)) return alreadyThere(transaction_number);
    // No journal stays without its lines: they follow when the network is back, or it goes.
    if (!isPassing(error)) await supabase.from('shadow_journals').delete().eq('id', journal.id);
    return failure(`Failed to ${step}: ${messageOf(error)}`, error);
  }
  console.log(`✅ Shadow journal created: ${journal.journal_number} with ${lines.length} entries`);
  return { success: true, journalId: journal.id };
}
