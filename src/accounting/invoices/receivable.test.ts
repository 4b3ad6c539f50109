import { readPages } from '@/ui/list/readPages';
import type { InvoiceListItem } from './invoiceRows';
import { isCollectable, receiptFor, reminderOf } from './receivable';

const invoice = {
  id: 'i1',
  operating_company_id: 'unit',
  invoice_number: 'INV-7',
  customer_id: 'c1',
  customer_name: 'Mariam',
  order_id: 'o1',
  status: 'partial',
  balance_due: 1250.5,
  due_date: '2026-03-05',
} as InvoiceListItem;

test('the reminder names the amount, and the due date when there is one', () => {
  const start = 'Hi, this is a reminder for Invoice INV-7. Amount due: AED\u00A01,250.50.';
  expect(reminderOf(invoice)).toBe(`${start} Due date: Mar 5.`);
  expect(reminderOf({ ...invoice, due_date: null })).toBe(start);
});

test('the payment form is filled for that very invoice, with the amount that is still due', () => {
  const prefill = {
    invoiceId: 'i1',
    businessUnitId: 'unit',
    customerId: 'c1',
    salesOrderId: 'o1',
    reference: 'INV-7',
    description: 'Payment for Invoice INV-7 - Mariam',
  };
  expect(receiptFor(invoice)).toEqual({ mode: 'receipt', prefill: { ...prefill, amount: 1250.5 } });
  expect(receiptFor({ ...invoice, balance_due: -3 })).toEqual({ mode: 'receipt', prefill });
});

test('settled invoices take no money', () => {
  const statuses = ['draft', 'unpaid', 'partial', 'overdue', 'paid', 'cancelled', 'refunded'] as const;
  expect(statuses.filter((status) => isCollectable({ status }))).toEqual(statuses.slice(0, 4));
});

test('any part of a list is put together from whole pages', async () => {
  const all = Array.from({ length: 23 }, (_, index) => index);
  const fetchPage = async (page: number) => ({ rows: all.slice(page * 5, page * 5 + 5), hasMore: true });
  const read = (offset: number, limit: number) => readPages({ offset, limit }, 5, fetchPage);
  expect(await read(0, 5)).toEqual(all.slice(0, 5));
  expect(await read(0, 15)).toEqual(all.slice(0, 15));
  expect(await read(13, 5)).toEqual(all.slice(13, 18));
  expect(await read(20, 5)).toEqual(all.slice(20));
});
