import { render, screen } from '@testing-library/react-native';
import { deviceToday } from '@/app/company/tenantClock';
import type { InvoiceListItem } from '../invoices/invoiceRows';
import { InvoiceCard } from './InvoiceCard';

test.each([
  ['unpaid', true],
  ['paid', false],
] as const)('on its due day, an invoice that is %s says "Due Today": %s', (status, says) => {
  const invoice = { status, due_date: deviceToday(), agingBucket: 'current' } as InvoiceListItem;
  render(<InvoiceCard invoice={invoice} onOpen={jest.fn()} onCollect={jest.fn()} />);
  expect(!!screen.queryByText('Due Today')).toBe(says);
});
