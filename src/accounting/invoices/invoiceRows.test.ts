import { deriveStatus, getAgingBucket, type InvoiceRow, transformInvoiceRow } from './invoiceRows';

const now = new Date(2025, 5, 15, 18);
const due = (daysAgo: number) => new Date(Date.UTC(2025, 5, 15 - daysAgo)).toISOString().slice(0, 10);

test.each([
  ['unpaid', 1, 'overdue'],
  ['partial', 1, 'overdue'],
  ['unpaid', 0, 'unpaid'],
  ['paid', 90, 'paid'],
  ['who knows', 0, 'unpaid'],
])('a stored %s invoice, %i days late, is %s', (stored, late, status) => {
  expect(deriveStatus(stored, due(late), now)).toBe(status);
});

test.each([
  [-3, 'current'],
  [0, 'current'],
  [30, '0-30'],
  [31, '30-60'],
  [90, '60-90'],
  [91, '90+'],
])('%i days late has the age %s', (late, bucket) => {
  expect(getAgingBucket(due(late), now)).toBe(bucket);
});

test('a row without a customer, a number or a balance still says what it can', () => {
  const row = { total: '120', paid_amount: 150, waived_amount: null, status: 'paid', due_date: due(40) };
  expect(transformInvoiceRow(row as unknown as InvoiceRow, now)).toMatchObject({
    invoice_number: '—',
    customer_name: 'Unknown Customer',
    agingBucket: 'current',
    balance_due: -30,
    paymentProgress: 100,
  });
});
