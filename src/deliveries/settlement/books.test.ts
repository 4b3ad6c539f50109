/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import { derivedId } from '@/app/backend/ids';
import { completeDelivery } from '../proof/completeDelivery';
import type { DeliveryNoteRecord } from '../records';
import { processCodSettlement } from './settle';

const driverId = demoId('user:bilal');

async function noteOfReadyOrder(companyId: string) {
  const [order] = await sql<{ id: string }>(
    `update sales_orders set status = 'ready' where id = (
       select sold.id from sales_orders sold join invoices on sold.id in (sales_order_id, parent_sales_order_id)
       where sold.company_id = $1 and sold.status in ('confirmed', 'processing') and invoices.status in ('unpaid', 'partial', 'overdue')
       order by balance_due desc limit 1
     ) returning id`,
    [companyId],
  );
  const [note] = await sql<DeliveryNoteRecord>(
    `update delivery_notes set status = 'in_transit', driver_id = $2 where sales_order_id = $1 returning *`,
    [order?.id, driverId],
  );
  return note as DeliveryNoteRecord;
}

/** Answers a function that tells how far each figure has moved since. */
async function watchBooks({ company_id, invoice_id, customer_id }: DeliveryNoteRecord, accountCode: string) {
  const read = async () => {
    const [figures = {}] = await sql<Record<string, number>>(
      `select (select paid_amount from invoices where id = $2) as invoice,
         (select balance from get_party_balances($1, 'customer', array[$3::uuid])) as customer,
         (hub ->> 'receivables_outstanding')::numeric as receivables, (hub ->> 'cash_in')::numeric as cash_in,
         (select current_balance from chart_of_accounts where company_id = $1 and account_code = $4) as account,
         (select sum(amount) from shadow_ledger_entries where company_id = $1 and account_code = '1210' and direction = 'credit') as ledger
       from finance_screen_stats($1) hub`,
      [company_id, invoice_id, customer_id, accountCode],
    );
    return Object.entries(figures);
  };
  const before = Object.fromEntries(await read());
  return async () =>
    Object.fromEntries((await read()).map(([name, now]) => [name, Math.round(now - (before[name] ?? 0))]));
}

const settle = ({ id, company_id }: DeliveryNoteRecord) =>
  processCodSettlement({
    companyId: company_id,
    driverId,
    settledBy: demoId('user:yusuf'),
    collectionIds: [id],
    amount: 100,
    referenceNumber: 'CASH-1',
    notes: null,
  });

/** Also when it is sent again. */
const deliver = ({ id, company_id }: DeliveryNoteRecord, method: string, cod_amount = 100) =>
  completeDelivery(
    {
      delivery_id: id,
      company_id,
      driver_id: driverId,
      receiver_name: 'Noor',
      partial_delivery: false,
      cod_amount,
      cod_payment_method: method,
    },
    derivedId(id, 'proof'),
  );

const PAID = { invoice: 100, customer: -100, receivables: -100 };
const BOOKED = { ...PAID, cash_in: 100, account: 100, ledger: 100 };

test.each([
  ['oasis', 'cash', '1010'],
  ['meridian', 'upi', '1110'],
])(
  'at %s, %s counts as paid from the doorstep and as come in from its settlement, once, which needs an account',
  async (company, method, account) => {
    const note = await noteOfReadyOrder(demoId(`company:${company}`));
    const moved = await watchBooks(note, account);
    await deliver(note, method);
    expect(await moved()).toEqual({ ...PAID, cash_in: 0, account: 0, ledger: 0 });
    const setAccountsActive = (is_active: boolean) =>
      sql('update accounts set is_active = $2 where company_id = $1', [note.company_id, is_active]);
    await setAccountsActive(false);
    await expect(settle(note)).rejects.toThrow('An accountant must add one');
    await setAccountsActive(true);
    await settle(note);
    await deliver(note, method);
    await expect(settle(note)).rejects.toThrow('already settled');
    expect(await moved()).toEqual(BOOKED);
    expect(
      await sql('select payment_method from transactions where sales_order_id = $1', [note.sales_order_id]),
    ).toContainEqual({ payment_method: method });
  },
);

test('an amount that the office corrects on the note before its settlement is the one that counts', async () => {
  const note = await noteOfReadyOrder(demoId('company:oasis'));
  const moved = await watchBooks(note, '1010');
  const correct = (amount: number) =>
    sql(`update delivery_notes set cod_collected_amount = $2, cod_payment_method = 'cash' where id = $1`, [
      note.id,
      amount,
    ]);
  await deliver(note, 'card', 90);
  await correct(0);
  await correct(100);
  await settle(note);
  await correct(90);
  expect(await moved()).toEqual(BOOKED);
});

test('cash that the office ticks on the note before it types the amount goes into the till', async () => {
  const note = await noteOfReadyOrder(demoId('company:oasis'));
  const moved = await watchBooks(note, '1010');
  await deliver(note, 'cash', 0);
  for (const change of ['cod_collected = true', 'cod_collected_amount = 100'])
    await sql(`update delivery_notes set ${change} where id = $1`, [note.id]);
  await settle(note);
  expect(await moved()).toEqual(BOOKED);
});
