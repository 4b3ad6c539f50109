/** @jest-environment ./backend/testing/environment.ts */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { insert, sql } from '@backend/testing/rows';
import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { setting } from '@/app/settings';

// What the hosted service answers to the client library, on tables of this test's own. The calls run in their order.

const client: SupabaseClient = createClient(setting('supabaseUrl'), setting('supabaseAnonKey'));

// Everything in `public` is dropped, the app's own tables included, so the cases below can use
// only what furniture.sql creates. Their expected ids and values are those of its rows, and a
// change to that script has to be matched here.
beforeAll(async () => {
  await sql('drop schema public cascade');
  await sql('create schema public');
  // The `do` block turns a script of many statements into a single one. The script sits inside the
  // quotes `$all$` and `$text$`, so it may contain neither of these tags, though a function body
  // in it may still be quoted with `$$`.
  await sql(
    `do $all$ begin execute $text$${readFileSync(join(__dirname, 'furniture.sql'), 'utf8')}$text$; end $all$`,
  );
});

/**
 * A case names only what it wants checked. `error` is the bare code, not the object that the
 * client returns, and leaving it out means that the call must succeed.
 */
interface Expected {
  data?: unknown;
  error?: string | null;
  status?: number;
  count?: number;
}

/**
 * The call is a function because a query of this client is sent when it is awaited, not when it is
 * built. So each request leaves in its own test, after the earlier cases have had their effect.
 * The parameter `c` is the same client that `orders` and `customers` use directly.
 */
type Case = [what: string, call: (c: SupabaseClient) => PromiseLike<object>, expected: Expected];

/**
 * Sorting by id makes the lists comparable, as a database promises no order of its own. A further
 * `.order()` would only add a second key after the id, which is why the cases about sorting start
 * from `client.from` instead.
 */
const orders = (columns = 'id') => client.from('orders').select(columns).order('id');
const customers = (columns = 'id') => client.from('customers').select(columns).order('id');
/**
 * `ids(1, 3)` is `{ data: [{ id: 1 }, { id: 3 }] }`, so it can be spread into an expectation
 * together with a count or a status.
 */
const ids = (...all: number[]) => ({ data: all.map((id) => ({ id })) });

/**
 * These cases only read, and they rely on the rows as the script left them: orders 1 to 4 and
 * customers 1 to 3. Many turn on a missing value. In `or`, order 2 is let in by its total of 200,
 * order 3 by its note `b` and order 4 by having no customer. `neq('customer_id', 1)` drops that
 * same order 4, since comparing null with 1 is not true in SQL. Both ends of `range` are included:
 * `range(1, 2)` over four orders gives the second and third with status 206, because the answer is
 * only part of the whole.
 */
const reading: Case[] = [
  [
    'types look as the database writes them',
    () => orders('total, placed_at').limit(2),
    {
      data: [
        { total: 10.5, placed_at: '2026-03-01T08:00:00+00:00' },
        { total: 200, placed_at: null },
      ],
    },
  ],
  [
    'alias, list and object columns',
    () => customers('who:name, tags, details').limit(1),
    { data: [{ who: 'Ann Lee', tags: ['red', 'dark blue'], details: { vip: true } }] },
  ],
  ['no rows is an empty list', () => orders().eq('id', 0), { data: [], status: 200 }],
  ['not equal leaves out rows without a value', () => orders().neq('customer_id', 1), ids(3)],
  ['bounds', () => orders().gte('total', 10.5).lt('total', 200), ids(1, 3)],
  ['is null, is not null', () => orders().is('placed_at', null).not('note', 'is', null), ids(4)],
  ['in, with text that needs quotes', () => customers().in('name', ['Bob, Jr.', 'çelik (VIP)']), ids(2, 3)],
  ['in nothing', () => orders().in('id', []), { data: [] }],
  ['not in', () => orders().not('id', 'in', '(1,2)'), ids(3, 4)],
  ['pattern without regard to case, in any alphabet', () => customers().ilike('name', '%ÇELIK%'), ids(3)],
  ['list contains', () => customers().contains('tags', ['dark blue']), ids(1)],
  ['list overlaps', () => customers().overlaps('tags', ['red', 'green']), ids(1)],
  ['or', () => orders().or('total.gt.100,note.eq.b,customer_id.is.null'), ids(2, 3, 4)],
  [
    'or with and, not, in and quotes',
    () => customers().or('and(city.eq.Oslo,id.gt.1),name.in.("Bob, Jr.",x),not.or(id.lt.3,city.not.is.null)'),
    ids(2, 3),
  ],
  [
    'a filter changes no statement',
    () => orders().eq('note', `' or true; drop table orders; --`),
    { data: [] },
  ],
  ['nulls come last ascending', () => client.from('orders').select('id').order('note'), ids(1, 3, 4, 2)],
  [
    'nulls come first descending, unless told otherwise',
    () => client.from('orders').select('id').order('note', { ascending: false, nullsFirst: false }),
    ids(4, 3, 1, 2),
  ],
  [
    'a page and the count of all',
    () => client.from('orders').select('id', { count: 'exact' }).order('id').range(1, 2),
    { ...ids(2, 3), count: 4, status: 206 },
  ],
  [
    'a later page with embedded rows, in its order',
    () =>
      client
        .from('orders')
        .select('buyer:customers!customer_id(id), number:id')
        .order('id', { ascending: false })
        .range(2, 3),
    {
      data: [
        { number: 2, buyer: { id: 1 } },
        { number: 1, buyer: { id: 1 } },
      ],
    },
  ],
  [
    'a page past the end',
    () => client.from('orders').select('id', { count: 'exact' }).range(50, 60),
    { error: 'PGRST103', status: 416 },
  ],
  [
    'a count without rows',
    () => client.from('orders').select('*', { count: 'exact', head: true }).gt('total', 8),
    { data: null, count: 3 },
  ],
  ['exactly one', () => orders().eq('id', 1).single(), { data: { id: 1 } }],
  ['exactly one, but none', () => orders().eq('id', 0).single(), { error: 'PGRST116', status: 406 }],
  ['exactly one, but several', () => orders().single(), { error: 'PGRST116' }],
  ['at most one, and none', () => orders().eq('id', 0).maybeSingle(), { data: null, error: null }],
  ['at most one, but several', () => orders().maybeSingle(), { error: 'PGRST116' }],
  ['a view', () => client.from('big_orders').select('id'), ids(2)],
];

/**
 * Orders refer to customers twice, by `customer_id` and by `ship_to_id`, so the select has to name
 * the key or the column; the bare `customers(id)` ends in PGRST201. A filter on a joined row
 * leaves the outer row in place and turns the joined one into null. Only `!inner` removes the
 * outer row, and then the count follows: two orders have a buyer in Oslo, so `range(0, 0)` shows
 * one row with a count of 2. A limit on a joined table holds for each parent: customer 1 has
 * orders 1 and 2, and the descending order keeps 2.
 */
const embedding: Case[] = [
  [
    'one row, by its table and by the key column',
    () => orders('customer:customers!orders_customer_id_fkey(name), to:ship_to_id(name)').limit(1),
    { data: [{ customer: { name: 'Ann Lee' }, to: { name: 'Bob, Jr.' } }] },
  ],
  [
    'hint by column',
    () => orders('to:customers!ship_to_id(id)').lte('id', 3),
    { data: [{ to: { id: 2 } }, { to: { id: 1 } }, { to: null }] },
  ],
  [
    'lists within lists, ordered and cut',
    () =>
      customers('id, orders!customer_id(id, lines(quantity))')
        .order('id', { referencedTable: 'orders', ascending: false })
        .limit(1, { referencedTable: 'orders' }),
    {
      data: [
        { id: 1, orders: [{ id: 2, lines: [{ quantity: 9 }] }] },
        { id: 2, orders: [{ id: 3, lines: [{ quantity: 1 }] }] },
        { id: 3, orders: [] },
      ],
    },
  ],
  [
    'a filter on the joined row only blanks it',
    () => orders('id, buyer:customers!customer_id(id)').eq('buyer.city', 'Oslo').gte('id', 2),
    { data: [2, 3, 4].map((id) => ({ id, buyer: id === 2 ? { id: 1 } : null })) },
  ],
  [
    'an inner join drops the row, also from the count',
    () =>
      client
        .from('orders')
        .select('id, buyer:customers!customer_id!inner(id)', { count: 'exact' })
        .eq('buyer.city', 'Oslo')
        .order('id')
        .range(0, 0),
    { data: [{ id: 1, buyer: { id: 1 } }], count: 2 },
  ],
  [
    'inner joins through two tables',
    () => customers('id, orders!customer_id!inner(lines!inner(quantity))').eq('orders.lines.quantity', 9),
    { data: [{ id: 1, orders: [{ lines: [{ quantity: 9 }] }] }] },
  ],
  [
    'or within the joined table',
    () =>
      orders('id, customers!customer_id!inner()').or('city.eq.Bergen,name.ilike.ann%', {
        referencedTable: 'customers',
      }),
    ids(1, 2, 3),
  ],
  [
    'order by the joined row',
    () =>
      client
        .from('orders')
        .select('id, customers!customer_id()')
        .order('customers(name)', { ascending: false, nullsFirst: false })
        .order('id'),
    ids(3, 1, 2, 4),
  ],
  [
    'a table joined with itself, both ways',
    () => client.from('staff').select('manager:manager_id(name), team:staff!manager_id(name)').eq('id', 2),
    { data: [{ manager: { name: 'Top' }, team: [{ name: 'Low' }] }] },
  ],
  ['no such relation', () => orders('staff(id)'), { error: 'PGRST200', status: 400 }],
  ['two relations and no hint', () => orders('customers(id)'), { error: 'PGRST201', status: 300 }],
  ['a filter on what is not selected', () => orders().eq('lines.id', 1), { error: 'PGRST108' }],
];

/**
 * The refusal of `take_stock` and the case after it belong together: the second reads order 1
 * again and finds its note still `a`, which shows that the failed call left nothing behind. The
 * list of codes pairs an error raised in the database with the HTTP status it must become; `PT409`
 * carries its status in the code itself. JavaScript lists whole-number keys first and in rising
 * order, so `23514` runs first there although it is written last. These calls only fail, so their
 * order doesn't matter.
 */
const procedures: Case[] = [
  ['value, with a default argument', (c) => c.rpc('add_up', { a: 1 }), { data: 11 }],
  [
    'list and object arguments',
    (c) => c.rpc('summary', { ids: [4, 5], facts: { deep: [1, null] } }),
    { data: { n: 2, facts: { deep: [1, null] } } },
  ],
  ['values', (c) => c.rpc('names').limit(1), { data: ['Ann Lee'] }],
  [
    'rows, chosen and joined like those of a table',
    (c) => c.rpc('orders_over', { minimum: 8 }).select('id, lines(id)').lt('total', 20),
    { data: [{ id: 1, lines: [{ id: 1 }] }] },
  ],
  ['one row', (c) => c.rpc('order_by_id', { wanted: 3 }).select('id'), { data: { id: 3 } }],
  ['nothing', (c) => c.rpc('clear_note', { wanted: 4 }), { data: null, error: null, status: 204 }],
  ['a refusal', (c) => c.rpc('take_stock', { wanted: 1 }), { error: 'P0001', status: 400 }],
  ['a refusal undoes what was written', () => orders('note').eq('id', 1).single(), { data: { note: 'a' } }],
  ['no such procedure', (c) => c.rpc('gone'), { error: 'PGRST202', status: 404 }],
  ['no such parameter', (c) => c.rpc('add_up', { a: 1, z: 1 }), { error: 'PGRST202' }],
  ['a procedure that calls a missing one', (c) => c.rpc('calls_missing'), { error: '42883', status: 404 }],
  ...Object.entries({
    '25006': 405,
    '40P01': 500,
    '42501': 401,
    '53300': 503,
    '55P03': 500,
    PT409: 409,
    '23514': 400,
  }).map(
    ([code, status]): Case => [
      `code ${code}`,
      (c) => c.rpc('fail_with', { p_code: code }),
      { error: code, status },
    ],
  ),
  ['the time limit of a hosted project', (c) => c.rpc('time_limit'), { data: '3s' }],
  ["a procedure's own time limit", (c) => c.rpc('impatient'), { error: '57014', status: 500 }],
  ['another schema', (c) => c.schema('hidden').rpc('secret'), { error: 'PGRST106', status: 406 }],
];

/**
 * Each case changes the tables for those after it, so moving one can break others. Staff 10 is
 * inserted first, then collides as a duplicate, then is skipped by the upsert, which therefore
 * returns 11 alone, and at last both are deleted. Order 3 gets the note `u`, so the next update,
 * which still asks for `b`, finds no row and yet is no error. The update that wants one row but
 * meets several must be undone, and the following case proves it by looking for `lost`. The upsert
 * on `email` sends no city, and Oslo stays.
 */
const writing: Case[] = [
  ['insert', (c) => c.from('staff').insert({ id: 10, name: 'x' }), { data: null, status: 201 }],
  [
    'insert with an answer',
    (c) =>
      c
        .from('orders')
        .insert({ customer_id: 2 })
        .select('id, total, buyer:customers!customer_id(name)')
        .single(),
    { data: { id: 100, total: 9.5, buyer: { name: 'Bob, Jr.' } } },
  ],
  [
    'a key that one of several rows lacks is null, not the default',
    (c) => c.from('orders').insert([{ note: 'd', total: 3 }, { note: 'e' }]),
    { error: '23502' },
  ],
  [
    'unless the default is asked for',
    (c) =>
      c
        .from('orders')
        .insert([{ note: 'd', total: 3 }, { note: 'e' }], { defaultToNull: false })
        .select('total'),
    { data: [{ total: 3 }, { total: 9.5 }] },
  ],
  ['a key that exists', (c) => c.from('staff').insert({ id: 10 }), { error: '23505', status: 409 }],
  [
    'a row that does not exist',
    (c) => c.from('orders').insert({ customer_id: 99 }),
    { error: '23503', status: 409 },
  ],
  ['a column that does not exist', (c) => c.from('staff').insert({ id: 11, nope: 1 }), { error: 'PGRST204' }],
  [
    'a value of another type',
    (c) => c.from('orders').insert({ total: 'many' }),
    { error: '22P02', status: 400 },
  ],
  [
    'upsert on a column',
    (c) =>
      c
        .from('customers')
        .upsert({ id: 1, email: 'ann@x.org', name: 'Ann Roe' }, { onConflict: 'email' })
        .select('name, city'),
    { data: [{ name: 'Ann Roe', city: 'Oslo' }] },
  ],
  [
    'upsert that keeps what is there',
    (c) =>
      c
        .from('staff')
        .upsert(
          [
            { id: 10, name: 'y' },
            { id: 11, name: 'z' },
          ],
          { ignoreDuplicates: true },
        )
        .select('id'),
    ids(11),
  ],
  [
    'update under a condition',
    (c) => c.from('orders').update({ note: 'u', total: 1 }).eq('id', 3).eq('note', 'b').select('id, note'),
    { data: [{ id: 3, note: 'u' }] },
  ],
  [
    'update whose condition no longer holds is no error',
    (c) => c.from('orders').update({ note: 'v' }).eq('id', 3).eq('note', 'b').select('id'),
    { data: [], error: null },
  ],
  [
    'one row wanted, several updated',
    (c) => c.from('orders').update({ note: 'lost' }).gt('id', 0).select('id').single(),
    { error: 'PGRST116' },
  ],
  ['… changes none', () => orders().eq('note', 'lost'), { data: [] }],
  ['update without a condition', (c) => c.from('orders').update({ note: 'lost' }), { error: '21000' }],
  ['delete without a condition', (c) => c.from('staff').delete(), { error: '21000', status: 400 }],
  ['delete', (c) => c.from('staff').delete().in('id', [10, 11]).select('id'), ids(10, 11)],
  [
    'delete a row that others need',
    (c) => c.from('customers').delete().eq('id', 1),
    { error: '23503', status: 409 },
  ],
];

/**
 * Codes that begin with PGRST come from the interface, before or instead of the database; the
 * others are the database's own. All these requests are reads that fail, so they leave nothing
 * behind for a later test.
 */
const mistakes: Case[] = [
  ['a table that the app has no right to', (c) => c.from('safe').select(), { error: '42501', status: 401 }],
  ['no such table', (c) => c.from('nope').select(), { error: 'PGRST205', status: 404 }],
  ['no such column', () => orders('nope'), { error: '42703', status: 400 }],
  ['no such column in a filter', () => orders().eq('nope', 1), { error: '42703' }],
  ['a value that does not fit', () => orders().eq('id', 'x'), { error: '22P02' }],
  ['an unknown comparison', () => orders().or('id.foo.1'), { error: 'PGRST100' }],
];

// Reading has to come before writing, which adds orders and changes notes and names. The `%s`
// takes just the first element of a case, its description, as the title.
test.each([...reading, ...embedding, ...procedures, ...writing, ...mistakes])(
  '%s',
  async (_, call, expected) => {
    // The error is taken out of the answer so that its code alone can be compared; its wording
    // stays unchecked.
    const { error, ...answer } = (await call(client)) as { error: { code: string } | null };
    // `error: null` comes before the spread, so it holds unless the case names an error itself.
    // Fields that a case doesn't mention are ignored, but a list must have the expected length:
    // `ids(3)` fails when a second row comes along.
    expect({ ...answer, error: error?.code ?? null }).toMatchObject({ error: null, ...expected });
  },
);

test('an answer ends at 1,000 rows, its count does not', async () => {
  // The ids run from 1000 to 2199, clear of the low ids that the script and the cases above use,
  // so the filter below counts these rows and no others.
  await insert(
    'staff',
    Array.from({ length: 1200 }, (_, i) => ({ id: 1000 + i })),
  );
  const staff = client.from('staff').select('id', { count: 'exact' }).gte('id', 1000);
  // The limit asked for is above the cap on purpose: 1,000 rows arrive, while the count still
  // tells of all 1,200.
  expect(await staff.limit(5000)).toMatchObject({ count: 1200, data: { length: 1000 } });
});

// Rows, functions and files are each asked in turn, as a key accepted by just one of them would be
// enough to get in.
test('a wrong key opens nothing', async () => {
  const stranger = createClient(setting('supabaseUrl'), 'guess');
  expect((await stranger.from('orders').select()).status).toBe(401);
  // For a refused function call, the client puts the HTTP response into `error.context`, so the
  // status is read there.
  expect((await stranger.functions.invoke('any')).error.context.status).toBe(401);
  expect((await stranger.storage.from('documents').upload('a', 'x')).error).not.toBeNull();
});
