/*
 * Prepares rows for purchasing tests: the sign-in comes first, because its company id goes into
 * each supplier and product stored after it.
 */
import { insert } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { signInPurchaser } from '@/inventory/suppliers/testRows';

/** A signed-in purchaser with two suppliers and a product. */
export async function openPurchasing() {
  const { company_id, user } = await signInPurchaser();
  // Ids are made before the inserts, so they can be returned without reading the rows back.
  const [teak, oak, table] = [newId(), newId(), newId()];
  await insert('suppliers', [
    { id: teak, company_id, name: 'Teak House' },
    { id: oak, company_id, name: 'Oak Yard' },
  ]);
  await insert('products', [{ id: table, company_id, name: 'Table', sku: 'TBL-1' }]);
  return { company_id, user, teak, oak, table };
}
