/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import { roundToCents } from '@/ui/amounts/money';
import type { Employee } from '../../identity/verify';
import type { Database } from '../../postgres/database';
import { readerOf } from '../feed/reader';
import { auditOf } from './audit';
import { type ClaimKind, makeClaim } from './claims';
import { CLAIM_KINDS } from './kinds';

/**
 * Only `query` is given, and the cast hides the rest of `Database`. If the reader, the claims or
 * the audit came to use another member, these tests would compile and fail when run.
 */
const db = { query: sql } as Database;
const EVER = { from: '2000-01-01', to: '2100-01-01' };

const employee = async (login: string) =>
  (await sql<Employee>('select * from users where id = $1', [demoId(`user:${login}`)]))[0] as Employee;
/**
 * The reader is built anew for each call, so a claim is made with the rights that the employee has
 * at that moment.
 */
const claimed = async (login: string, kind: ClaimKind) =>
  makeClaim(await readerOf(db, await employee(login)), kind, EVER);
const audited = async (login: string, id = '') => auditOf(db, await employee(login), id);

test.each(Object.entries(CLAIM_KINDS))('the records of %s add up to the figure', async (_, kind) => {
  const claim = await claimed('layla', kind);
  const audit = await audited('layla', claim?.id);
  // A count takes 1 for each record and ignores its amount, because the amount may mean something
  // else. The records of `lowStock`, for instance, carry the stock on hand there.
  const amounts = audit?.evidence.map(({ amount }) => (kind.unit === 'count' ? 1 : (amount ?? 0))) ?? [];
  expect(audit?.claim).toMatchObject({
    value: roundToCents(amounts.reduce((sum, amount) => sum + amount, 0)),
    unit: kind.unit === 'money' ? 'AED' : kind.unit,
    evidenceStatus: 'COMPLETE',
  });
  expect(audit?.definitionChecks.filter(({ passed }) => !passed)).toEqual([]);
  // Asking the same question again must give the same claim, not a second copy under a new id.
  expect((await claimed('layla', kind))?.id).toBe(claim?.id);
});

test('a figure and its audit show nobody more than the role sees', async () => {
  const [all, own] = [await claimed('layla', CLAIM_KINDS.sales), await claimed('sara', CLAIM_KINDS.sales)];
  expect(own?.value).toBeGreaterThan(0);
  expect(own?.value).toBeLessThan(all?.value ?? 0);
  expect(await claimed('bilal', CLAIM_KINDS.sales)).toBeNull();
  expect(await audited('sara', own?.id)).not.toBeNull();
  // Being in the same company is not enough: sara has a claim of her own on sales, yet the audit
  // of the company-wide one is null for her.
  for (const stranger of ['sara', 'bilal', 'arjun']) expect(await audited(stranger, all?.id)).toBeNull();
  expect(await audited('omar', own?.id)).toBeNull();
  expect(await audited('layla', "'; --")).toBeNull();
});

test('a driver is told of his own deliveries only, and the dispatcher of all', async () => {
  const [all, own] = [
    await claimed('samir', CLAIM_KINDS.openDeliveries),
    await claimed('bilal', CLAIM_KINDS.openDeliveries),
  ];
  const drivers = await sql('select distinct driver_id from delivery_notes where id = any($1)', [
    own?.evidence.map(({ ref_id }) => ref_id),
  ]);
  expect(drivers).toEqual([{ driver_id: demoId('user:bilal') }]);
  expect(all?.value).toBeGreaterThan(own?.value ?? 0);
  expect(await audited('bilal', own?.id)).not.toBeNull();
  expect([await audited('bilal', all?.id), await audited('imran', own?.id)]).toEqual([null, null]);
});

test('of very many records a sample is kept, and a record counted twice fails its check', async () => {
  // The amounts run from 1 to 1200 and add up to 1200 × 1201 / 2 = 720,600. Every row gives the
  // company's id as its record, so one record is counted 1200 times and `counted_once` must fail.
  const records = `select 'Row', today, null, n, 'companies', company_id from asked, generate_series(1, 1200) n`;
  const claim = await claimed('layla', { ...CLAIM_KINDS.sales, records });
  const audit = await audited('layla', claim?.id);
  expect(audit?.claim).toMatchObject({ value: 720_600, evidenceStatus: 'PARTIAL' });
  // The sample keeps the largest amounts first, so the last row generated leads it.
  expect(audit?.evidence[0]?.amount).toBe(1200);
  expect(audit?.definitionChecks[0]).toMatchObject({ checkName: 'counted_once', passed: false });
});
