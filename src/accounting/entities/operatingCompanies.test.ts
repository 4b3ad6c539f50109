/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork } from '@backend/testing/network';
import { insert } from '@backend/testing/rows';
import { clearCompanyContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { openBooks } from '../testRows';
import {
  createOperatingCompany,
  fetchActiveOperatingCompanies,
  fetchDefaultOperatingCompany,
  fetchOperatingCompanies,
  isMultiEntityEnabled,
  setDefaultOperatingCompany,
  updateOperatingCompany,
} from './operatingCompanies';
import { getOCTurnoverWarnings } from './operatingCompanyFigures';
import { getOperatingCompaniesForSuppliers } from './supplierEntities';

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
});

/**
 * Undefined when there is no default and also when there are two, so a check for a name proves
 * that exactly one is marked.
 */
const defaultName = async () => (await fetchDefaultOperatingCompany())?.name;

test('a company always has one default, also when the next one is refused or belongs to somebody else', async () => {
  await openBooks();
  // Belongs to the first company; the second openBooks below switches to another one, which makes
  // this id a stranger's.
  const foreign = await createOperatingCompany({ name: 'Foreign', code: 'F' });
  await openBooks();
  const teak = await createOperatingCompany({
    name: 'Teak',
    code: 'T',
    is_default: true,
    presumptive_tax_rate: 0,
  });
  const oak = await createOperatingCompany({ name: 'Oak', code: 'O', is_default: true });
  // The rate of 0 given above counts as not filled in and becomes 6, and the missing invoice
  // prefix is taken from the code.
  expect(teak).toMatchObject({ presumptive_tax_rate: 6, invoice_prefix: 'T' });
  expect(await defaultName()).toBe('Oak');

  // Code O is already Oak's. The flag is taken from Oak in the same commit as the refused insert,
  // so Oak must still be the default afterwards.
  await expect(createOperatingCompany({ name: 'Double', code: 'O', is_default: true })).rejects.toThrow(
    'Failed to create',
  );
  await expect(setDefaultOperatingCompany(foreign.id)).rejects.toThrow(
    'Failed to set default operating company',
  );
  expect(await defaultName()).toBe('Oak');

  await setDefaultOperatingCompany(teak.id);
  expect(await defaultName()).toBe('Teak');
  await updateOperatingCompany(oak.id, { is_default: true });
  // The default comes first in the list, then the names in order.
  expect((await fetchOperatingCompanies()).map(({ name, is_default }) => [name, is_default])).toEqual([
    ['Oak', true],
    ['Teak', false],
  ]);
});

test('without a company there are no operating companies to read', async () => {
  clearCompanyContext();
  const reads = [fetchOperatingCompanies, fetchActiveOperatingCompanies, fetchDefaultOperatingCompany];
  for (const read of reads) await expect(read()).rejects.toThrow('No company selected');
  // Unlike the reads above, this one answers false instead of throwing.
  expect(await isMultiEntityEnabled()).toBe(false);
});

test("a supplier's goods are sold by its own company, its group's, or the default", async () => {
  const { companyId } = await openBooks();
  const create = async (code: string, is_default = false) =>
    (await createOperatingCompany({ name: code, code, is_default })).id;
  // Only C is the default, so an answer of A or B can't come from the fallback.
  const [own, ofGroup, fallback] = [await create('A'), await create('B'), await create('C', true)];
  const [group, first, second, third] = [newId(), newId(), newId(), newId()];
  await insert('supplier_groups', [
    { id: group, company_id: companyId, name: 'Group', operating_company_id: ofGroup },
  ]);
  // The first supplier has both a company of its own and a group, which shows that its own wins.
  // The second has only the group, and the third has neither.
  await insert('suppliers', [
    { id: first, company_id: companyId, name: '1', operating_company_id: own, supplier_group_id: group },
    { id: second, company_id: companyId, name: '2', operating_company_id: null, supplier_group_id: group },
    { id: third, company_id: companyId, name: '3', operating_company_id: null, supplier_group_id: null },
  ]);
  expect(Object.fromEntries(await getOperatingCompaniesForSuppliers([first, second, third]))).toEqual({
    [first]: own,
    [second]: ofGroup,
    [third]: fallback,
  });
  // A failed read must reach the caller and not pass for a supplier without a company, which would
  // silently yield the default. The network is restored whether or not the call fails.
  const network = cutNetwork('before it is sent', (request) => request === 'GET suppliers');
  await expect(getOperatingCompaniesForSuppliers([first]).finally(network.restore)).rejects.toThrow(
    'Network',
  );
});

test('an operating company close to its turnover limit is warned of', async () => {
  const { companyId } = await openBooks();
  // Neither company sets a warning threshold, so both get 80 percent. A turnover of 800 is exactly
  // 80 percent of 1000 and is warned of, while 800 of 1001 is about 79.92 percent and isn't. The
  // limit is thus inclusive, and the share isn't rounded up before the comparison.
  const close = await createOperatingCompany({ name: 'Close', code: 'A', annual_turnover_limit: 1000 });
  const far = await createOperatingCompany({ name: 'Far', code: 'B', annual_turnover_limit: 1001 });
  const today = new Date().toISOString().slice(0, 10);
  await insert(
    'invoices',
    [close, far].map(({ id, code }) => ({
      company_id: companyId,
      invoice_number: code,
      operating_company_id: id,
      total: 800,
      invoice_date: today,
    })),
  );
  expect(await getOCTurnoverWarnings()).toEqual({
    hasWarnings: true,
    warnings: [{ ocId: close.id, ocName: 'Close', currentTurnover: 800, limit: 1000, percentage: 80 }],
  });
});
