/** @jest-environment ./backend/testing/environment.ts */
import { afterFirst } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { supabase } from './client';
import { readAll } from './readAll';

interface Shelf {
  id: string;
  stock: number;
}

const readShelves = () => readAll<Shelf>(() => supabase.from('shelves').select('id, stock').order('stock'));

beforeEach(async () => {
  await sql('create table if not exists shelves (id uuid primary key, stock numeric)');
  await sql('grant select on shelves to anon');
  await sql('truncate shelves');
});

test('every row is read, however many share a place in the order', async () => {
  // Whole-number division puts 1499 rows at stock 0, 1500 at 1 and one at 2. Both big groups are
  // longer than a batch of 1000, so `stock` alone would not fix the order across a batch border.
  await sql(
    'insert into shelves (id, stock) select gen_random_uuid(), n / 1500 from generate_series(1, 3000) n',
  );
  expect(await readShelves()).toHaveLength(3000);
  await expect(readAll(() => supabase.from('shelves').select('id, nothing'))).rejects.toThrow('nothing');
});

test('rows that are removed between two batches take no others along, and the order holds over all batches', async () => {
  await sql('insert into shelves (id, stock) select gen_random_uuid(), n from generate_series(1, 7000) n');
  // With three rows gone, the second batch, from offset 990, starts at stock 994. Its overlap
  // covers 1001 to 1003, which a start at offset 1000 would miss.
  afterFirst('GET shelves', () => sql('delete from shelves where stock <= 3'));
  expect((await readShelves()).map(({ stock }) => stock)).toEqual(
    Array.from({ length: 7000 }, (_, place) => place + 1),
  );
});
