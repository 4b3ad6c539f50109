/** @jest-environment ./backend/testing/environment.ts */
import { insert } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { moveOffUtc, openBooks } from '../testRows';
import { fetchInvoicePage, fetchInvoiceStats, type InvoicePageFilters } from './invoiceQueries';
import { type AgingBucket, STATUS_KEYS } from './invoiceRows';

const AGES: AgingBucket[] = ['current', '0-30', '30-60', '60-90', '90+'];
const everything: InvoicePageFilters = { status: 'all', aging: 'all', search: '' };
const seller = newId();
let companyId: string;

beforeAll(async () => {
  jest.spyOn(console, 'log').mockImplementation();
  ({ companyId } = await openBooks());
  await moveOffUtc(companyId);
  const customer_id = newId();
  await insert('customers', [{ id: customer_id, company_id: companyId, name: 'Omar Saleh' }]);
  const today = tenantToday();
  // One invoice of every status at both edges of every age, and one that is never due.
  const dueDates = [null, ...[-1, 0, 1, 30, 31, 60, 61, 90, 91].map((late) => shiftIsoDate(today, -late))];
  await insert(
    'invoices',
    STATUS_KEYS.flatMap((status, hoursAgo) =>
      dueDates.map((due_date, index) => ({
        company_id: companyId,
        invoice_number: `${status}-${index}`,
        customer_name: index ? 'Noor Haddad' : 'Omar, Ltd (UAE)',
        customer_id: index ? null : customer_id,
        status,
        due_date,
        total: 100,
        created_by: status === 'partial' ? seller : null,
        invoice_date: due_date,
        created_at: new Date(Date.now() - hoursAgo * 3_600_000),
      })),
    ),
  );
});

const find = async (filters: Partial<InvoicePageFilters>, page = 0) =>
  (await fetchInvoicePage(companyId, page, { ...everything, ...filters })).rows;

test('the list finds as many invoices of each status and age as the figures above it say', async () => {
  const stats = await fetchInvoiceStats(companyId);
  for (const status of STATUS_KEYS) {
    expect([status, (await find({ status })).length]).toEqual([status, stats.status_counts[status]]);
  }
  for (const aging of AGES) {
    const { count, amount } = stats.aging[aging] ?? {};
    expect([aging, (await find({ aging })).length, amount]).toEqual([aging, count, (count ?? 0) * 100]);
  }
  // Ten of each status, of which 7 unpaid and 7 partial ones are late.
  expect(stats).toMatchObject({
    total_count: 70,
    overdue_count: 24,
    overdue_amount: 2400,
    total_outstanding: 4000,
  });
});

test('pages follow one another without a gap, the latest first, invoices without a date last', async () => {
  const first = await fetchInvoicePage(companyId, 0, everything);
  const second = await fetchInvoicePage(companyId, 1, everything);
  expect([first.hasMore, second.hasMore]).toEqual([true, false]);
  expect(first.rows.slice(0, 7).map(({ status }) => status)).toEqual(STATUS_KEYS);
  expect(new Set([...first.rows, ...second.rows].map(({ id }) => id)).size).toBe(70);
  expect(second.rows.slice(-7).every(({ invoice_date }) => invoice_date === null)).toBe(true);
});

test('the search takes any text, and a salesperson sees only their own', async () => {
  expect(await find({ search: ' (omar, ' })).toHaveLength(7);
  expect(await find({ search: 'saleh' })).toHaveLength(7);
  expect(await find({ search: 'OVERDUE-3' })).toHaveLength(1);
  expect(await find({ search: '(%)' })).toHaveLength(50);
  expect(await find({ scopeUserId: seller })).toHaveLength(10);
  expect(await fetchInvoiceStats(companyId, seller)).toMatchObject({ total_count: 10 });
  expect(await fetchInvoiceStats(newId())).toMatchObject({ total_count: 0, status_counts: {}, aging: {} });
});
