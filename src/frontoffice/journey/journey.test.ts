import { type JourneyInvoice, paymentSummary } from './journey';
import { journeyEvents, orderState } from './journeyEvents';

jest.mock('@/app/backend/client', () => ({}));

const at = (day: number, hour: number) => new Date(2024, 4, day, hour).toISOString();
const invoice = (row: Partial<JourneyInvoice>): JourneyInvoice => ({
  id: 'i',
  invoice_number: null,
  invoice_date: '2024-05-01',
  created_at: at(1, 12),
  status: 'partial',
  total: 100,
  paid_amount: 40,
  balance_due: 60,
  ...row,
});

test('what was cancelled, drafted, refunded or waived is no debt', () => {
  const notOwed = ['cancelled', 'draft', 'refunded'].map((status) => invoice({ status }));
  expect(paymentSummary([invoice({}), invoice({ balance_due: 0 }), ...notOwed])).toEqual({
    invoiced: 200,
    paid: 80,
    balance: 60,
  });
});

test('a cancelled order waits for no payment', () => {
  const order = { id: 'o', order_number: 'SO-1', order_date: null, grand_total: 100, created_at: at(1, 12) };
  expect(orderState({ ...order, status: 'cancelled', payment_status: 'unpaid' })).toBe('cancelled');
  expect(orderState({ ...order, status: 'ready', payment_status: 'unpaid' })).toBe('unpaid');
});

test('an invoice stands at its time in the timeline, and one that was dated back at the end of its day', () => {
  const session = {
    started_at: at(1, 10),
    ended_at: at(1, 13),
    status: 'completed',
    outcome: null,
    salesman: null,
  };
  const invoices = [invoice({ id: 'dated back', created_at: at(3, 9) }), invoice({ id: 'at once' })];
  const events = journeyEvents(session, { quotes: [], orders: [], invoices });
  expect(events.map(({ id }) => id)).toEqual([
    'session-start',
    'invoice-at once',
    'session-end',
    'invoice-dated back',
  ]);
});
