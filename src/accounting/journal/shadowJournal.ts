import { insert, mayFail, type Write } from '@/app/backend/commit/writes';
import type { InvoiceRecord, TransactionRecord } from '../records';
import {
  getCOADetails,
  getCompanyCurrency,
  getPartyDetails,
  getSourceDocumentDetails,
} from './journalDetails';
import { journalRows } from './journalRows';

/** What the journal of a transaction copies from other tables, so that the ledger can be read without them. */
export async function readJournalDetails(transaction: Partial<TransactionRecord> & { company_id: string }) {
  const { coa_id, contra_coa_id, company_id } = transaction;
  const [main, contra, party, document, currency] = await Promise.all([
    coa_id ? getCOADetails(coa_id) : null,
    contra_coa_id ? getCOADetails(contra_coa_id) : null,
    getPartyDetails(transaction),
    getSourceDocumentDetails(transaction),
    getCompanyCurrency(company_id),
  ]);
  return { main, contra, party, document, currency };
}

/**
 * Copies a completed transaction into the journal, as one debit and one credit line. The transaction is recorded even when the backend
 * refuses the journal.
 */
export function createShadowJournalFromTransaction(
  transaction: TransactionRecord,
  { main, contra, party, document, currency }: Awaited<ReturnType<typeof readJournalDetails>>,
  invoice?: InvoiceRecord,
): Write[] {
  if (!main || transaction.status !== 'completed') return [];
  const { journal, lines } = journalRows(transaction, {
    operating_company_id: transaction.operating_company_id,
    currency,
    party,
    document: invoice
      ? {
          source_document_type: 'invoice',
          source_document_id: invoice.id,
          source_document_number: invoice.invoice_number,
        }
      : document,
    accounts: contra ? [main, contra] : [main],
  });
  return [
    mayFail([
      insert('shadow_journals', journal),
      ...lines.map((line) => insert('shadow_ledger_entries', line)),
    ]),
  ];
}
