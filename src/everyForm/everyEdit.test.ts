/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { hurryRetries, loseFrom } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { setCompanyContext, setUserContext, supabase } from '@/app/backend/client';
import { ChangedMeanwhile, NoAnswer } from '@/app/backend/commit/errors';
import { causeOf } from '@/app/backend/failures';
import { saveEditedCustomer } from '@/customers/form/saveCustomer';
import { updateProduct } from '@/inventory/catalogue/products';
import { updateSupplier } from '@/inventory/suppliers/suppliers';
import { updateSupplierAddress } from '@/suppliers/addresses/addresses';
import { updateSupplierContact } from '@/suppliers/contacts/contacts';
import { updateSupplierProduct } from '@/suppliers/products/productLinks';

/** What every form that changes a row must stand: its save lands, and nobody hears of it. */

type Save = (id: string, edits: object, known?: never) => Promise<unknown>;

/** Where the rows stand, the column that the form's user edits, and another one. */
const EDITS: [table: string, column: string, other: string, save: Save][] = [
  ['products', 'selling_price', 'brand', updateProduct],
  ['customers', 'notes', 'city', (id, edits, known) => saveEditedCustomer({ id } as never, edits, known)],
  ['suppliers', 'notes', 'lead_time_days', updateSupplier],
  ['supplier_contacts', 'phone', 'email', updateSupplierContact],
  ['supplier_addresses', 'city', 'label', updateSupplierAddress],
  ['supplier_products', 'cost_price', 'moq', updateSupplierProduct],
];

// One company and one user serve for the whole file. What a colleague does goes past them, as
// plain SQL.
beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  hurryRetries();
  setCompanyContext(demoId('company:oasis'));
  setUserContext(demoId('user:layla'));
});

/**
 * Reading through the client gives the row as a form would have loaded it. A missing row rejects,
 * since single() asks for exactly one.
 */
const rowOf = async (table: string, id: string) =>
  (await supabase.from(table).select().eq('id', id).single().throwOnError()).data;

describe.each(EDITS)('%s', (table, column, other, save) => {
  let id: string;
  let known: never;
  // The edit takes the type that the column had when it was read: 110 for a price, '110' for
  // notes. It needs the known row, so it can't be called before beforeEach has run.
  const edit = (value: number) => ({ [column]: typeof known[column] === 'number' ? value : String(value) });
  // Both columns are compared as numbers, so that one expectation fits text and numeric columns:
  // '110' and 110 both become 110.
  const stored = async () => {
    const row = await rowOf(table, id);
    return [row[column], row[other]].map(Number);
  };
  // The time of the change moves along with the value, as it would with a real save. Table and
  // column names can't be SQL parameters, so they are written into the text and come from the list
  // above.
  const colleagueSets = (name: string, value: number) =>
    sql(`update ${table} set ${name} = $2, updated_at = now() where id = $1`, [id, value]);

  // Each test starts after a save that has landed without an answer: the row holds 110, while the
  // form still knows the values from before it.
  beforeEach(async () => {
    // The row that has gone unchanged longest is taken. As the updates here move its time on, a
    // later test gets another row where the company has several.
    const [row] = await sql<{ id: string }>(
      `select id from ${table} where company_id = $1 order by updated_at, id limit 1`,
      [demoId('company:oasis')],
    );
    id = row?.id ?? '';
    // The other column is set before the row is read, so the form knows the 1, and a later 2
    // counts as somebody else's change.
    await colleagueSets(other, 1);
    known = (await rowOf(table, id)) as never;
    const restore = loseFrom('POST rpc/commit_writes');
    const error = await save(id, edit(110), known).catch((failure) => failure);
    restore();
    // The error must come from a missing answer, and the write must be there all the same. Without
    // both, the tests below would start from the wrong state.
    expect([causeOf(error, NoAnswer) !== null, await stored()]).toEqual([true, [110, 1]]);
  });

  // The form still knows the value from before its own 110. That 110 must not be taken for a
  // colleague's, so 120 goes in, and the colleague's 2 stays beside it.
  test('a correction is written beside what a colleague has changed', async () => {
    await colleagueSets(other, 2);
    await save(id, edit(120), known);
    expect(await stored()).toEqual([120, 2]);
  });

  // The 130 is neither what the form knew nor what it wrote, so the save is refused and [130, 1]
  // stays. Saving without the known row skips that comparison and writes 120.
  test('a colleague’s newer value is replaced only by whoever knows of it', async () => {
    await colleagueSets(column, 130);
    const failure = await save(id, edit(120), known).catch((error) => error);
    expect(causeOf(failure, ChangedMeanwhile)).not.toBeNull();
    expect(await stored()).toEqual([130, 1]);
    await save(id, edit(120));
    expect(await stored()).toEqual([120, 1]);
  });

  // A customer can be corrected as long as somebody has him on the screen.
  if (table === 'customers') return;

  // Tables mark a deletion in one of two ways: is_deleted becomes true, or is_active becomes
  // false. The known row tells which column there is.
  test('what a colleague has deleted is not told as changed', async () => {
    const [flag, deleted] = 'is_deleted' in known ? ['is_deleted', true] : ['is_active', false];
    await sql(`update ${table} set ${flag} = $2, updated_at = now() where id = $1`, [id, deleted]);
    // PGRST116 is PostgREST's code for a single row that was asked for and not found. The save has
    // to end with that and not with ChangedMeanwhile.
    await expect(save(id, edit(120), known)).rejects.toMatchObject({ code: 'PGRST116' });
    // The mark is taken back because the row is picked without regard to it, and a later test may
    // get it again.
    await sql(`update ${table} set ${flag} = $2 where id = $1`, [id, !deleted]);
  });
});
