import type { InvoiceStatus } from '../records';
import { calculateInvoiceStatus, invoiceForReceipt } from './invoiceStatus';

test.each([
  [0, 0, 0, 'AED', 'paid'],
  [100, 0, 0, 'AED', 'unpaid'],
  [100, 79, 20, 'AED', 'partial'],
  [100, 80, 20, 'AED', 'paid'],
  [100, 130, 0, 'AED', 'paid'],
  [0.3, 0.1 + 0.2 - 1e-16, 0, 'AED', 'paid'],
  [100.004, 100, 0, 'AED', 'paid'],
  [100.004, 100, 0, 'KWD', 'partial'],
  [100, 99.99, 0, 'AED', 'partial'],
  [100, 0.1 + 0.2 - 0.3, 0, 'AED', 'unpaid'],
])('an invoice of %d with %d paid and %d waived in %s is %s', (total, paid, waived, currency, status) => {
  expect(calculateInvoiceStatus(total, paid, waived, currency)).toBe(status);
});

describe('the invoice that takes a receipt', () => {
  const invoice = (id: string, status: InvoiceStatus, company: string | null = null, type = 'regular') => ({
    id,
    status,
    operating_company_id: company,
    invoice_type: type,
  });
  const paid = invoice('paid', 'paid', 'A');
  const open = invoice('open', 'overdue', 'B');
  const later = invoice('later', 'unpaid', 'B');
  const note = invoice('note', 'unpaid', null, 'credit_note');

  test.each([
    ['the oldest open one', [paid, open, later], undefined, 'open'],
    ['the one of the operating company', [invoice('first', 'unpaid'), later], 'B', 'later'],
    ['the only one, whoever issued it', [open], 'C', 'open'],
    ['the only one, also beyond its total', [paid], undefined, 'paid'],
    ['the paid one of the operating company', [paid, open], 'A', 'paid'],
    [
      'none yet, beside a credit note and a cancelled one',
      [note, invoice('void', 'cancelled')],
      undefined,
      undefined,
    ],
  ])('is %s', (_, invoices, company, id) => {
    expect(invoiceForReceipt(invoices, company)?.id).toBe(id);
  });

  test.each([
    [[paid, paid], undefined, 'All invoices for this order are already paid'],
    [[invoice('refunded', 'refunded')], undefined, 'All invoices for this order are already paid'],
    [[paid, open], 'C', 'No invoice found for operating company C'],
  ])('is refused', (invoices, company, message) => {
    expect(() => invoiceForReceipt(invoices, company)).toThrow(message);
  });
});
