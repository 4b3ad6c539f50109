/** @jest-environment ./backend/testing/environment.ts */
import { hurryRetries, loseFrom } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { COMPANY, insertShowroom, OMAR, SARA } from '@/quotes/testRows';
import type { CustomerRecord } from '../records';
import { customerEdits, valuesOf } from './formValues';
import { saveEditedCustomer, saveNewCustomer } from './saveCustomer';

const form = (row: object) => valuesOf(row, { currency: 'AED' });
const visit = { visit_date: '2026-03-02', purpose: 'browsing' };
beforeAll(insertShowroom);
beforeAll(hurryRetries);
beforeEach(() => {
  setCompanyContext(COMPANY);
  setUserContext(SARA);
});

const visitsOf = (name: string) =>
  sql(
    'select count(v.id)::int as visits from customers c left join customer_visits v on v.customer_id = c.id where name = $1',
    [name],
  );

test.each([
  ['again', 'Lina Saad', 'Lina Saad'],
  ['with the next one typed over it', 'Huda Saad', 'Badr Saad'],
])('saved %s after a lost answer, the customer came once', async (_, name, next) => {
  const id = newId();
  const save = (typed: string) => saveNewCustomer(id, form({ name: typed }), visit);
  const restore = loseFrom('POST rpc/commit_writes');
  await expect(save(name)).rejects.toThrow('No answer');
  restore();
  for (const _try of [1, 2]) await save(next).catch(() => {});
  expect(await visitsOf(name)).toEqual([{ visits: 1 }]);
});

test.each([
  [{ ...visit, purpose: 'purchase' }, [{ purpose: 'purchase' }]],
  [null, []],
])(
  'a first visit that is corrected after a lost answer is as it was corrected (%j)',
  async (corrected, stored) => {
    const id = newId();
    const save = (typed: typeof corrected) => saveNewCustomer(id, form({ name: 'Sami' }), typed);
    await expect(save(visit).finally(loseFrom('POST rpc/commit_writes'))).rejects.toThrow('No answer');
    await save(corrected);
    expect(await sql('select purpose from customer_visits where customer_id = $1', [id])).toEqual(stored);
  },
);

test('a taken e-mail is refused by name, a failed visit is not', async () => {
  await expect(
    saveNewCustomer(newId(), form({ name: 'Zed', email: 'AISHA@home.example' }), visit),
  ).rejects.toMatchObject({
    code: '23505',
    message: expect.stringContaining('email'),
  });
  await saveNewCustomer(newId(), form({ name: 'Zed' }), { ...visit, visit_date: 'no day' });
  expect(await visitsOf('Zed')).toEqual([{ visits: 0 }]);
});

const NEXT = '+971 50 999 8877';
test.each([
  ['+971501112233', { phone: NEXT }, NEXT],
  ['0501112233', { phone: NEXT }, NEXT],
  ['0501112233', { phone: '+971 50 111 2233' }, '+971 50 111 2233'],
  ['+971501112233', { phone: '0501112233' }, '+971501112233'],
  ['+971501112233', { phone: '00971 50 111 2233' }, '+971501112233'],
  ['+971501112233', { phone: '' }, null],
  ['+971501112233', { phone: NEXT, alternate_phone: '050 111 2233' }, '+971501112233'],
  ['+971501112233', { phone: NEXT, alternate_phone: '+971 4 333 4455' }, NEXT],
  ['+971 55 000 0000', { phone: NEXT }, '+971 55 000 0000'],
  [null, { phone: NEXT }, null],
])('%s for WhatsApp, after an edit of 050 111 2233 to %j, is %s', async (whatsapp_number, typed, becomes) => {
  const { id } = await saveNewCustomer(newId(), form({ name: 'Maha', phone: '050 111 2233' }), null);
  const [stored] = await sql<CustomerRecord>(
    'update customers set whatsapp_number = $2 where id = $1 returning *',
    [id, whatsapp_number],
  );
  if (!stored) throw new Error('Not stored');
  const shown = form(stored);
  const save = (typed: object) =>
    saveEditedCustomer(stored, customerEdits(shown, stored)({ ...shown, ...typed }), stored);
  expect(await save({ notes: 'Call' })).toMatchObject({ whatsapp_number });
  expect(await save(typed)).toMatchObject({ whatsapp_number: becomes });
});

test.each([
  [{ phone: NEXT, alternate_phone: '' }, NEXT],
  [{ alternate_phone: NEXT }, '+971 50 111 2233'],
])(
  'a mobile that was the alternate phone, after an edit to %j, leaves %s for WhatsApp',
  async (typed, becomes) => {
    const landline = { phone: '+971 4 333 4455', alternate_phone: '+971 50 111 2233' };
    const { id } = await saveNewCustomer(newId(), form({ name: 'Maha', ...landline }), null);
    const [stored] = await sql<CustomerRecord>(
      'update customers set whatsapp_number = alternate_phone where id = $1 returning *',
      [id],
    );
    if (!stored) throw new Error('Not stored');
    const edits = customerEdits(form(stored), stored)(form({ ...stored, ...typed }));
    expect(await saveEditedCustomer(stored, edits, stored)).toMatchObject({ whatsapp_number: becomes });
  },
);

test('a wrong phone that was stored without an answer and then corrected is not the number for WhatsApp either', async () => {
  const phone = '+971 50 111 2233';
  const { id } = await saveNewCustomer(newId(), form({ name: 'Maha', phone }), null);
  const [stored] = await sql<CustomerRecord>(
    'update customers set whatsapp_number = phone where id = $1 returning *',
    [id],
  );
  if (!stored) throw new Error('Not stored');
  const edits = customerEdits(form(stored), stored);
  const save = (typed: string) =>
    saveEditedCustomer(stored, edits(form({ ...stored, phone: typed })), stored);
  await expect(save(NEXT).finally(loseFrom('POST rpc/commit_writes'))).rejects.toThrow('No answer');
  expect(await save(phone)).toMatchObject({ phone, whatsapp_number: phone });
});

test('an edit writes what was edited, and a colleague keeps the customer assigned meanwhile', async () => {
  const customer = await saveNewCustomer(newId(), form({ name: 'Rami', source: 'referral' }), null);
  const values = form(customer);
  const edits = customerEdits(values, customer);
  const save = (typed: object) => saveEditedCustomer(customer, edits({ ...values, ...typed }));
  expect(await save({})).toEqual(customer);

  await sql('update customers set assigned_sales_rep_id = $1, geocoded_at = now() where id = $2', [
    OMAR,
    customer.id,
  ]);
  setUserContext(OMAR);
  expect(await save({ name: 'Rami K', source: 'online' })).toMatchObject({
    name: 'Rami K',
    source: 'referral',
    assigned_sales_rep_id: OMAR,
    geocoded_at: expect.any(String),
    created_by: SARA,
    updated_by: OMAR,
  });

  // Empty columns get what the form shows for them.
  const [bare] = await sql<CustomerRecord>(
    'update customers set country = null, payment_terms_days = null where id = $1 returning *',
    [customer.id],
  );
  const shown = form(bare ?? {});
  const saved = await saveEditedCustomer(customer, customerEdits(shown, bare)({ ...shown, notes: 'Call' }));
  expect(saved).toMatchObject({ notes: 'Call', country: 'UAE', payment_terms_days: 30 });

  // A driver is led to the position.
  await sql("update customers set address = 'Villa 3', latitude = 25, longitude = 55 where id = $1", [
    customer.id,
  ]);
  expect(await save({ address: 'Villa 9' })).toMatchObject({ address: 'Villa 9', latitude: null });
});
