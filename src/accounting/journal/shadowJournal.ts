import { supabase } from '@/app/backend/client';
import { isDuplicate, messageOf } from '@/app/backend/failures';
import { insertAllOnce, insertOnce } from '@/app/backend/insertOnce';
import { isMultiEntityEnabled } from '../entities/operatingCompanies';
import type { TransactionRecord } from '../records';
import {
  getCOADetails,
  getCompanyCurrency,
  getPartyDetails,
  getSourceDocumentDetails,
} from './journalDetails';
import { journalRows } from './journalRows';

export interface ShadowJournalResult {
  success: boolean;
  journalId?: string;
  error?: string;
}

const failure = (error: string): ShadowJournalResult => ({ success: false, error });
const alreadyThere = (transactionNumber: string): ShadowJournalResult => {
  console.log(`Shadow journal already exists for ${transactionNumber}`);
  return { success: true, error: 'Already exists' };
};

/** Mirrors a completed transaction as a journal with a debit and a credit line, once. Never throws. */
export async function createShadowJournalFromTransaction(
  transaction: TransactionRecord,
): Promise<ShadowJournalResult> {
  if (!transaction.is_posted && !(transaction.status === 'completed' && transaction.coa_id)) {
    return failure('Transaction is not posted or completed with COA');
  }
  if (!transaction.coa_id) return failure('Transaction has no COA assigned (coa_id is null)');
  try {
    return await writeJournal(transaction, transaction.coa_id);
  } catch (error) {
    console.error('Error creating shadow journal:', error);
    return failure(messageOf(error, 'Unknown error'));
  }
}

async function shadowJournalExists(transactionNumber: string, companyId: string): Promise<boolean> {
  const { data } = await supabase
    .from('shadow_journals')
    .select('id')
    .match({ company_id: companyId, journal_number: `SJ-${transactionNumber}` })
    .limit(1);
  return !!data?.length;
}

async function writeJournal(transaction: TransactionRecord, coaId: string): Promise<ShadowJournalResult> {
  const { company_id, transaction_number } = transaction;
  if (await shadowJournalExists(transaction_number, company_id)) return alreadyThere(transaction_number);

  const [isMultiEntity, main, contra, party, document, currency] = await Promise.all([
    isMultiEntityEnabled(),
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
    // No journal stays without its lines.
    await supabase.from('shadow_journals').delete().eq('id', journal.id);
    return failure(`Failed to ${step}: ${messageOf(error)}`);
  }
  console.log(`✅ Shadow journal created: ${journal.journal_number} with ${lines.length} entries`);
  return { success: true, journalId: journal.id };
}
