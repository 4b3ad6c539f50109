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

/**
 * Jest moves `jest.mock` calls above the imports and lets their factories use outer variables only
 * when the names start with "mock". The selector reads this flag at each call, so a test can
 * change it between renders.
 */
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
  // The focus effects never run here, so the hooks can render without a navigation container.
  useFocusEffect: () => {},
  useRoute: () => ({}),
}));

beforeEach(() => {
  mockLoaded = false;
});
afterEach(jest.restoreAllMocks);

test("colleagues' records stay hidden until it is known whether the role sees them", () => {
  const { result, rerender } = renderHook(useAccess);
  expect(result.current.dataScope('orders')).toBe('own');
  mockLoaded = true;
  rerender({});
  // The permission rows stay empty throughout; only the loaded flag has changed the answer from
  // "own" to "all".
  expect(result.current.dataScope('orders')).toBe('all');
});

/**
 * Wraps each hook so that it takes just the search text, which lets both tests below run over the
 * same table.
 */
const LISTS: [string, (search: string) => { list: { status: string } }][] = [
  ['invoices', (search) => useInvoices({ status: 'all', aging: 'all', period: {} } as never, search)],
  ['quotes', (search) => useQuoteList({ status: 'all', search })],
  ['orders', (search) => useOrderList({ status: 'all', search })],
  ['customers', (search) => useCustomerList(search, 'all')],
  ['leads', useLeads],
];

test.each(LISTS)('until then the list of %s is not "none", but waits', async (_, useList) => {
  const { result, rerender } = renderHook(useList, { initialProps: '' });
  // Gives a list that wrongly starts reading enough time to leave "loading" before the check.
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(result.current.list.status).toBe('loading');
  mockLoaded = true;
  // The mocked store notifies nobody, so the new flag is seen only on a new render.
  rerender('');
  await waitFor(() => expect(result.current.list.status).toBe('ready'));
});

test.each(LISTS)('what is typed is looked for among the %s', async (_, useList) => {
  mockLoaded = true;
  const { result, rerender } = renderHook(useList, { initialProps: '' });
  await waitFor(() => expect(result.current.list.status).toBe('ready'));
  // Spied on after the first load, so only requests caused by the typed text are searched. The spy
  // still lets them through.
  const requests = jest.spyOn(globalThis, 'fetch');
  rerender('Noor');
  await waitFor(() => expect(requests.mock.calls.join()).toContain('Noor'));
});
