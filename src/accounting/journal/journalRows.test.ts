import type { TransactionRecord } from '../records';
import { journalRows } from './journalRows';
import { mapTransactionTypeToJournalType } from './journalRules';

test.each([
  ['receipt', 'customer_payment', 'receipt'],
  ['payment', 'expense_paid', 'payment'],
  ['transfer', null, 'contra'],
  ['journal', 'cogs', 'adjustment'],
  ['journal', 'opening', 'general'],
])('a %s of the kind %s is a %s journal', (type, subtype, journalType) => {
  expect(mapTransactionTypeToJournalType(type, subtype)).toBe(journalType);
});

const details = {
  operating_company_id: null,
  currency: 'AED',
  party: { party_type: null, party_id: null, party_name: null },
  document: { source_document_type: null, source_document_id: null, source_document_number: null },
  accounts: [
    { id: 'cash', account_code: '1010', account_name: 'Cash on Hand' },
    { id: 'other', account_code: '5140', account_name: 'Utilities' },
  ],
};

const transaction = (facts: Partial<TransactionRecord>) =>
  ({
    id: 'payment-1',
    transaction_number: 'PMT-1',
    transaction_type: 'payment',
    amount: 80,
    ...facts,
  }) as TransactionRecord;

test('a payment credits the cash and debits what it was for', () => {
  const { journal, lines } = journalRows(transaction({ transaction_date: '2024-03-31' }), details);
  expect(journal).toMatchObject({ total_debit: 80, total_credit: 80, description: 'Transaction PMT-1' });
  expect(lines.map((line) => [line.account_id, line.direction, line.amount])).toEqual([
    ['cash', 'credit', 80],
    ['other', 'debit', 80],
  ]);
});

test.each([
  ['2024-03-31', '2023-24'],
  ['2024-04-01', '2024-25'],
])('%s belongs to the fiscal year %s, and is posted on the UTC day of posting', (date, fiscal_year) => {
  const posted = transaction({ transaction_date: date, posted_at: '2024-05-02T02:30:00+04:00' });
  expect(journalRows(posted, details).journal).toMatchObject({
    fiscal_year,
    period: date.slice(0, 7),
    posting_date: '2024-05-01',
  });
});
