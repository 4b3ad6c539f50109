/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { COMPANY, insertShowroom, OMAR, SARA } from '@/quotes/testRows';
import { valuesOf } from './formValues';
import { saveEditedCustomer, saveNewCustomer } from './saveCustomer';

const form = (row: object) => valuesOf(row, { currency: 'AED' });
const visit = { visit_date: '2026-03-02', purpose: 'browsing' };
const stored = (like: string) =>
  sql(
    'select name, (select count(*) from customer_visits where customer_id = c.id) as visits from customers c where name like $1 order by name',
    [like],
  );

beforeAll(insertShowroom);
beforeEach(() => {
  setCompanyContext(COMPANY);
  setUserContext(SARA);
});

async function landUnheard(id: string, row: object) {
  const network = cutNetwork('before its answer arrives', () => true);
  await expect(saveNewCustomer(id, form(row), visit)).rejects.toThrow();
  network.restore();
}

test('saved again after a lost answer, it is one customer with one visit and the corrected name', async () => {
  const id = newId();
  await landUnheard(id, { name: 'Lina Sad', phone: '050 1' });
  for (const _ of [1, 2]) await saveNewCustomer(id, form({ name: 'Lina Saad', phone: '050 1' }), visit);
  expect(await stored('Lina%')).toEqual([{ name: 'Lina Saad', visits: 1 }]);
});

test('the next customer typed into that form does not replace the one that landed', async () => {
  const id = newId();
  await landUnheard(id, { name: 'Noor A', phone: '050 2' });
  await saveNewCustomer(id, form({ name: 'Noor B', phone: '050 3' }), null);
  expect(await stored('Noor%')).toEqual([
    { name: 'Noor A', visits: 0 },
    { name: 'Noor B', visits: 0 },
  ]);
});

test('a taken e-mail is refused by name, a failed visit is not', async () => {
  await expect(
    saveNewCustomer(newId(), form({ name: 'Zed', email: 'AISHA@home.example' }), visit),
  ).rejects.toMatchObject({
    code: '23505',
    message: expect.stringContaining('email'),
  });
  await saveNewCustomer(newId(), form({ name: 'Zed' }), { ...visit, visit_date: 'no day' });
  expect(await stored('Zed')).toEqual([{ name: 'Zed', visits: 0 }]);
});

test('an edit keeps source and creator', async () => {
  const customer = await saveNewCustomer(newId(), form({ name: 'Rami', source: 'referral' }), null);
  setUserContext(OMAR);
  expect(await saveEditedCustomer(customer, form({ name: 'Rami K', source: 'online' }))).toMatchObject({
    name: 'Rami K',
    source: 'referral',
    created_by: SARA,
    updated_by: OMAR,
  });
});
