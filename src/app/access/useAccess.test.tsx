/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"customExportConditions": ["require", "react-native"]}
 */
import { renderHook, waitFor } from '@testing-library/react-native';
import { useInvoices } from '@/accounting/invoiceList/useInvoices';
import { useLeads } from '@/crm/leads/list/useLeads';
import { useCustomerList } from '@/customers/list/useCustomerList';
import { useQuoteList } from '@/quotes/list/useQuoteList';
import { useOrderList } from '@/quotes/orders/useOrderList';
import { useAccess } from './access';

let mockLoaded = false;
const mockId = '00000000-0000-4000-8000-000000000001';
jest.mock('../store', () => ({
  useAppSelector: (select: (state: object) => unknown) =>
    select({
      auth: { user: { id: mockId }, tenant: { id: mockId, settings: {} } },
      navigationConfig: { screenPermissions: [], permissionsLoaded: mockLoaded },
    }),
}));
jest.mock('../notifications/useNoticeArrival', () => ({ useNoticeArrival: () => {} }));
jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useFocusEffect: () => {},
  useRoute: () => ({}),
}));

beforeEach(() => {
  mockLoaded = false;
});

test("colleagues' records stay hidden until it is known whether the role sees them", () => {
  const { result, rerender } = renderHook(useAccess);
  expect(result.current.dataScope('orders')).toBe('own');
  mockLoaded = true;
  rerender({});
  expect(result.current.dataScope('orders')).toBe('all');
});

const filter = { status: 'all', search: '' };
test.each<[string, () => { list: { status: string } }]>([
  ['invoices', () => useInvoices({ ...filter, aging: 'all', period: {} } as never, '')],
  ['quotes', () => useQuoteList(filter)],
  ['orders', () => useOrderList(filter)],
  ['customers', () => useCustomerList('', 'all')],
  ['leads', () => useLeads('')],
])('until then the list of %s is not "none", but waits', async (_, useList) => {
  const { result, rerender } = renderHook(useList);
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(result.current.list.status).toBe('loading');
  mockLoaded = true;
  rerender({});
  await waitFor(() => expect(result.current.list.status).toBe('ready'));
});
