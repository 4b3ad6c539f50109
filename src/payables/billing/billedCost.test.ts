/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { addSupplier, OASIS } from '../testRows';

test('an order line costs what its standing bills say, not one that waits, was cancelled or is gone', async () => {
  const [purchase_order_id, lineId] = [newId(), newId()];
  await insert('purchase_orders', [
    { id: purchase_order_id, company_id: OASIS, supplier_id: await addSupplier(), po_number: lineId },
  ]);
  await insert('purchase_order_items', [
    { id: lineId, purchase_order_id, description: 'Bed', quantity: 4, unit_price: 100 },
  ]);
  async function bill(status: string, quantity: number, line_total: number) {
    const id = newId();
    await insert('vendor_bills', [{ id, company_id: OASIS, bill_number: id, status }]);
    await insert('vendor_bill_items', [
      { vendor_bill_id: id, purchase_order_item_id: lineId, description: 'Bed', quantity, line_total },
    ]);
    return id;
  }
  const decide = (id: string, status: string) =>
    sql('update vendor_bills set status = $2 where id = $1', [id, status]);
  const expectCost = async (cost: number | null) =>
    expect(
      await sql('select actual_unit_price as cost from purchase_order_items where id = $1', [lineId]),
    ).toEqual([{ cost }]);

  const waiting = await bill('pending_approval', 3, 270);
  await expectCost(null);
  await decide(waiting, 'unpaid');
  await expectCost(90);
  const second = await bill('unpaid', 1, 110);
  await expectCost(95);
  await decide(waiting, 'cancelled');
  await expectCost(110);
  await sql('delete from vendor_bills where id = $1', [second]);
  await expectCost(null);
});
