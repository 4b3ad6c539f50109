/** @jest-environment ./backend/testing/environment.ts */
import { supabase } from '@/app/backend/client';
import { insert, sql } from './rows';

test('a test file reaches its own database through the client', async () => {
  await sql(
    'create table things (id int primary key, name text, tags text[], facts jsonb, at timestamptz default now())',
  );
  await sql('grant select on things to anon');
  await insert('things', [{ id: 1, name: 'Chair', tags: ['a', 'b,c'], facts: { legs: 4 } }, { id: 2 }]);
  const { data } = await supabase.from('things').select('id, name, tags, facts').order('id');
  expect(data).toStrictEqual([
    { id: 1, name: 'Chair', tags: ['a', 'b,c'], facts: { legs: 4 } },
    { id: 2, name: null, tags: null, facts: null },
  ]);
  expect(await sql('select name from things where id = $1', [1])).toStrictEqual([{ name: 'Chair' }]);
});
