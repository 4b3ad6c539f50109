/** @jest-environment ./backend/testing/environment.ts */
import { sql } from '@backend/testing/rows';
import { createSupplier, readSupplier } from '@/inventory/suppliers/suppliers';
import { signInPurchaser } from '@/inventory/suppliers/testRows';
import { confirm } from '@/ui/asking/alerts';
import { handleToggleStatus } from './supplierActions';

// Only the questions are answered by the test; the suppliers themselves are written to and read
// from the test database.
jest.mock('@/ui/asking/alerts', () => ({ confirm: jest.fn() }));

test('a supplier whom somebody has blacklisted since the list was read is not switched on or off unasked', async () => {
  await signInPurchaser();
  const { id } = await createSupplier({ name: 'Acme' });
  const listed = await readSupplier(id);
  await sql("update suppliers set status = 'blacklisted', updated_at = now() where id = $1", [id]);
  // Agrees to the switch itself and to nothing else. The further question about a supplier that
  // has changed meanwhile gets a no, so the status must stay blacklisted.
  jest.mocked(confirm).mockImplementation(async (title) => title === 'Change Status');
  await handleToggleStatus(listed);
  expect((await readSupplier(id)).status).toBe('blacklisted');
  // Read afresh, the supplier raises no further question, and blacklisted becomes active.
  await handleToggleStatus(await readSupplier(id));
  expect((await readSupplier(id)).status).toBe('active');
});
