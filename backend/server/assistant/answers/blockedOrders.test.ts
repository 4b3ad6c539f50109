/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Employee } from '../../identity/verify';
import type { Database } from '../../postgres/database';
import { readerOf } from '../feed/reader';
import { blockedOrders } from './blockedOrders';

/**
 * Only `query` is filled in, so the topic and its reader must get by with that method of the
 * database.
 */
const db = { query: sql } as Database;
async function ask(login: string, question: string) {
  const [employee] = await sql<Employee>('select * from users where id = $1', [demoId(`user:${login}`)]);
  // A null answer becomes undefined here, which is what the last expectation looks for.
  return (await blockedOrders.answer(await readerOf(db, employee as Employee), question))?.narrative;
}

test('a late order, or the one that is named, is told with what it waits for', async () => {
  // The old date makes the order late and is meant to put it ahead of any other late one; the
  // status decides what it waits for.
  const [order] = await sql<{ number: string }>(
    `update sales_orders set status = 'processing', expected_delivery_date = '2020-01-01'
     where id = (select id from sales_orders where company_id = $1 and sales_representative_id = $2 limit 1)
     returning order_number as number`,
    [demoId('company:oasis'), demoId('user:sara')],
  );
  const waits = `**${order?.number}** waits the longest, for: **The goods**`;
  expect(await ask('sara', 'Why is this order blocked?')).toContain(waits);
  // The number is given in lower case to show that the search ignores case.
  expect(await ask('layla', `Why is ${order?.number.toLowerCase()} stuck?`)).toBe(
    `**${order?.number}** waits for: **The goods**.`,
  );
  // Omar gets an answer, but without the order; Bilal gets none at all, since null means that the
  // role has no sight of orders.
  expect(await ask('omar', `Why is ${order?.number} stuck?`)).toContain('is not among the open orders');
  expect(await ask('bilal', 'Why is this order blocked?')).toBeUndefined();
});
