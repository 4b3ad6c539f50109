/** @jest-environment ./backend/testing/environment.ts */

import { afterFirst, hurryRetries, loseFrom, pressUnheard } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { aCompany } from '../testRows';
import { convertLeadToCustomer } from './conversion';
import { EMPTY_LEAD, leadOf, leadProblems } from './form/leadForm';
import { createLead, fetchLeadDetail, readLead, updateLead, updateLeadStatus } from './leads';
import { countLeads, fetchLeads, possibleDuplicates } from './list/leadList';

beforeAll(hurryRetries);

async function aLead(columns: object = {}) {
  const company = await aCompany();
  const id = await company.add('crm_leads', { name: 'Noor', ...columns });
  return {
    ...company,
    id,
    convert: () => convertLeadToCustomer({ companyId: company.companyId, lead: { id } }),
    stored: () => readLead(company.companyId, id),
    customers: () => sql('select * from customers where lead_id = $1', [id]),
  };
}

test('what a lead leaves empty is stored as null', async () => {
  const { companyId, userId } = await aCompany();
  const [id, values] = [newId(), { ...EMPTY_LEAD, name: ' Noor ', phone: '050', value: '0' }];
  await createLead(companyId, { id, ...leadOf(values) });
  expect(await sql('select * from crm_leads where company_id = $1', [companyId])).toMatchObject([
    { name: 'Noor', email: null, estimated_value: null, assigned_to: null, created_by: userId },
  ]);
  await expect(fetchLeadDetail(newId(), id)).rejects.toThrow('Lead not found in this company.');
  expect(['12.5', '-3', '1,500', '5k'].map((value) => !!leadProblems({ ...values, value }).value)).toEqual([
    false,
    false,
    true,
    true,
  ]);
});

test('a conversion copies the lead and hands over the history that belongs to nobody yet', async () => {
  const { id, userId, add, convert, stored, customers } = await aLead({
    email: ' Noor@Mail.example ',
    phone: '',
    source: ' Walk-In',
  });
  const omar = await add('users', { name: 'Omar', email: `${id}@oasis.example` });
  await sql('update crm_leads set assigned_to = $2 where id = $1', [id, omar]);
  const other = await add('customers', { name: 'Other' });
  const visit = { lead_id: id, scheduled_date: '2026-01-01' };
  await add('crm_visits', { ...visit, purpose: 'a' }, { ...visit, purpose: 'b', customer_id: other });
  const customerId = await convert();
  expect(await customers()).toMatchObject([
    { id: customerId, email: 'noor@mail.example', phone: null, source: 'walk_in' },
  ]);
  // Whoever had the lead keeps the customer when a colleague converts it.
  expect(await customers()).toMatchObject([{ assigned_sales_rep_id: omar, created_by: userId }]);
  expect(await sql('select customer_id from crm_visits where lead_id = $1 order by purpose', [id])).toEqual([
    { customer_id: customerId },
    { customer_id: other },
  ]);
  expect((await stored()).status).toBe('converted');
});

test('a conversion whose answer is lost makes one customer', async () => {
  const { convert, stored, customers } = await aLead();
  const restore = loseFrom('POST rpc/commit_writes');
  await expect(convert()).rejects.toThrow('No answer');
  restore();
  const id = await convert();
  expect([await customers(), await stored()]).toMatchObject([[{ id }], { status: 'converted' }]);
});

test('a lead whom the desk has entered already becomes that customer, who gets only what is missing', async () => {
  const { companyId, userId, add } = await aCompany();
  const omar = await add('users', { name: 'Omar', email: `${companyId}@oasis.example` });
  const lead = { name: 'Noor Haddad', phone: '+971 50 123 4567' };
  const first = await add('crm_leads', { ...lead, email: 'Noor@mail.example', assigned_to: omar });
  const second = await add('crm_leads', { ...lead, email: 'noor@work.example' });
  const phone = '050-1234567';
  const lowestId = '00000000-0000-4000-8000-000000000000';
  await add('customers', { id: lowestId, name: 'Lina Haddad', phone });
  await add('customers', { name: 'Noor Haddad', phone, is_deleted: true });
  const entered = await add('customers', { name: 'NOOR  haddad ', phone });
  for (const [id, assigned_sales_rep_id] of [
    [first, omar],
    [second, userId],
  ] as const) {
    await sql('update customers set assigned_sales_rep_id = null where id = $1', [entered]);
    const convert = () => convertLeadToCustomer({ companyId, lead: { id }, ownerId: userId });
    await pressUnheard(convert);
    expect(await convert()).toBe(entered);
    expect(
      await sql('select * from customers where company_id = $1 and lead_id is not null', [companyId]),
    ).toMatchObject([{ id: entered, lead_id: first, email: 'noor@mail.example', assigned_sales_rep_id }]);
  }
});

test('a colleague who converts the lead first has made the one customer of it', async () => {
  const { id, add, convert, customers } = await aLead({ email: 'noor@mail.example' });
  afterFirst('GET crm_leads', async () => {
    await add('customers', { name: 'Noor', email: 'noor@mail.example', lead_id: id });
    await sql("update crm_leads set status = 'converted' where id = $1", [id]);
  });
  expect(await convert()).toBe((await customers())[0]?.id);
  expect(await customers()).toHaveLength(1);
});

test('a lead that the office opens again is converted again, into its customer or, where that was deleted, into a new one', async () => {
  const { id, convert, customers } = await aLead();
  const reopen = () => sql("update crm_leads set status = 'new' where id = $1", [id]);
  const first = await convert();
  await reopen();
  expect(await convert()).toBe(first);
  await sql('update customers set is_deleted = true where id = $1', [first]);
  await reopen();
  const second = await convert();
  expect((await customers()).filter(({ is_deleted }) => !is_deleted)).toMatchObject([{ id: second }]);
});

test('an e-mail that another customer has stops the conversion', async () => {
  const phone = '+971 50 111 2233';
  const { add, convert, stored, customers } = await aLead({ email: 'NOOR@mail.example', phone });
  const taken = await add('customers', { name: 'Other', email: 'noor@mail.example' });
  await expect(convert()).rejects.toThrow('A customer with this email already exists');
  expect((await stored()).status).toBe('new');
  await sql('update customers set name = $2 where id = $1', [taken, (await stored()).name]);
  expect(await convert()).toBe(taken);
  expect(await customers()).toMatchObject([{ id: taken, phone }]);
});

test('a namesake is somebody else where neither has an e-mail', async () => {
  const { add, convert } = await aLead({ email: ' ' });
  const namesake = await add('customers', { name: 'Noor', email: '' });
  expect(await convert()).not.toBe(namesake);
});

test('a loss holds although its answer is lost, and a closed lead is left alone', async () => {
  const { id, companyId, convert, stored, customers } = await aLead();
  const lose = (rejection_reason: string) => updateLead(id, { status: 'lost', rejection_reason }, companyId);
  await pressUnheard(() => lose('Too dear'));
  await lose('Too dear');
  for (const move of [convert, () => lose('Moved'), () => updateLeadStatus(id, 'proposal', companyId)])
    await expect(move()).rejects.toThrow('already been marked lost');
  expect([await stored(), await customers()]).toMatchObject([
    { status: 'lost', rejection_reason: 'Too dear' },
    [],
  ]);
});

test('search, stage and scope all hold together, for the rows and their count', async () => {
  const { companyId, userId, add } = await aCompany();
  await add(
    'crm_leads',
    { name: 'Made', company_name: 'Oak Co', created_by: userId },
    { name: 'Given oak', assigned_to: userId },
    { name: 'Oak of a colleague' },
    { name: 'Oak, lost', created_by: userId, status: 'lost' },
    { name: 'Oak, deleted', created_by: userId, is_deleted: true },
    { name: 'Pine', created_by: userId },
  );
  const filters = { companyId, ownerId: userId, stage: 'new', search: '(OAK)' };
  const pages = await Promise.all([0, 1, 2].map((offset) => fetchLeads(filters, { offset, limit: 1 })));
  expect(
    pages
      .flat()
      .map(({ name }) => name)
      .sort(),
  ).toEqual(['Given oak', 'Made']);
  expect(await countLeads(filters)).toBe(2);
});

test('possible duplicates share a phone or an e-mail exactly', () => {
  const leads = [
    ['1', 'a@x'],
    ['1', ''],
    ['', 'A@x'],
    ['', 'b@x'],
    ['2', 'b@x'],
    ['', ''],
  ].map(([phone = '', email = ''], id) => ({ id: `${id}`, phone, email }));
  expect([...possibleDuplicates(leads)]).toEqual(['0', '1', '3', '4']);
});
