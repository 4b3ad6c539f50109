/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { insert } from '@backend/testing/rows';
import { deleteProduct, updateProduct } from '@/inventory/catalogue/products';
import { deleteSupplier, updateSupplierStatus } from '@/inventory/suppliers/suppliers';
import { deleteWarehouse, setDefaultWarehouse } from '@/inventory/warehouses/warehouses';
import { press, testPresses } from './everyPress';

const OASIS = demoId('company:oasis');
const [TARIQ, LAYLA] = [demoId('user:tariq'), demoId('user:layla')];
/**
 * The warehouse id is made from a key of this test's own, and its row is inserted below; the
 * product and the supplier are not inserted here.
 */
const [PRODUCT, SUPPLIER, WAREHOUSE] = [demoId('product:13'), demoId('supplier:1'), demoId('a yard')];

// Runs once before the cases, and both warehouse cases use this row. Without it they would have
// nothing to change.
beforeAll(() => insert('warehouses', [{ id: WAREHOUSE, company_id: OASIS, name: 'Yard' }]));

testPresses(OASIS, [TARIQ, LAYLA], {
  'price a product': press<number>({
    row: ['products', PRODUCT],
    one: [1100, { selling_price: 1100 }],
    other: [1200, { selling_price: 1200 }],
    // The price is the single field sent, and it keeps its column name on the way to the service.
    press: (selling_price) => updateProduct(PRODUCT, { selling_price }),
  }),
  'delete a product': press({
    row: ['products', PRODUCT],
    one: [null, { is_deleted: true }],
    other: null,
    // The row outlives its deletion with is_deleted set, so it can still be compared.
    press: () => deleteProduct(PRODUCT),
  }),
  'change a supplier’s status': press<string>({
    row: ['suppliers', SUPPLIER],
    one: ['inactive', { status: 'inactive' }],
    other: ['blacklisted', { status: 'blacklisted' }],
    // Both statuses go through the same call; the value left in the row shows which one was saved.
    press: (status) => updateSupplierStatus(SUPPLIER, status),
  }),
  'delete a supplier': press({
    row: ['suppliers', SUPPLIER],
    one: [null, { is_deleted: true }],
    other: null,
    press: () => deleteSupplier(SUPPLIER),
  }),
  'make a warehouse the default': press({
    row: ['warehouses', WAREHOUSE],
    one: [null, { is_default: true }],
    other: null,
    press: () => setDefaultWarehouse(WAREHOUSE),
  }),
  'deactivate a warehouse': press({
    row: ['warehouses', WAREHOUSE],
    one: [null, { is_active: false }],
    other: null,
    // Unlike products and suppliers, a deleted warehouse is marked by is_active turning false, not
    // by is_deleted.
    press: () => deleteWarehouse(WAREHOUSE),
  }),
});
