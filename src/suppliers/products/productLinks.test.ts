/** @jest-environment ./backend/testing/environment.ts */
import { sql } from '@backend/testing/rows';
import { openPurchasing } from '../testRows';
import { findProducts, linkFormOf, linkProblem, termsOf } from './linkForm';
import {
  fetchProductSuppliers,
  fetchSupplierProducts,
  linkProductToSupplier,
  setPreferredSupplier,
  unlinkProductFromSupplier,
  updateSupplierProduct,
} from './productLinks';

// Follows the preferred flag through each way of setting it: linking, a general update and
// setPreferredSupplier.
test('a product has one preferred supplier, and one link to each', async () => {
  const { teak, oak, table: product_id } = await openPurchasing();
  // The quantity of 0 is deliberate, to see it replaced by 1. Every link asks to be the preferred
  // one.
  const link = (supplier_id: string) =>
    linkProductToSupplier({ supplier_id, product_id, cost_price: 90, moq: 0, is_preferred: true });
  // Returns a list and not a single name, so that two preferred suppliers at once would fail the
  // test.
  const preferred = async () =>
    (await fetchProductSuppliers(product_id))
      .filter((row) => row.is_preferred)
      .map((row) => row.supplier.name);
  const first = await link(teak);
  // Apart from the quantity, these are values that the input left out and linkProductToSupplier
  // filled in.
  expect(first).toMatchObject({ moq: 1, lead_time_days: 7, currency: 'AED', discount_percentage: 0 });
  const second = await link(oak);
  // The refused link asked for the flag as well; the next line checks that Oak Yard has kept it
  // all the same.
  await expect(link(teak)).rejects.toThrow('already linked');
  expect(await preferred()).toEqual(['Oak Yard']);
  await updateSupplierProduct(first.id, { is_preferred: true });
  expect(await preferred()).toEqual(['Teak House']);
  await setPreferredSupplier(product_id, second.id);
  expect(await preferred()).toEqual(['Oak Yard']);
  await unlinkProductFromSupplier(first.id);
  expect(await fetchSupplierProducts(teak)).toEqual([]);
  // Unlinking leaves an inactive row behind, which must not count as a duplicate when the same
  // pair is linked again.
  await link(teak);
  expect(await fetchSupplierProducts(teak)).toMatchObject([{ product: { name: 'Table', sku: 'TBL-1' } }]);
});

test('an edit keeps the currency and a lead time of 0, and clears what was emptied', async () => {
  const { teak, table } = await openPurchasing();
  const input = {
    supplier_id: teak,
    product_id: table,
    cost_price: 90,
    currency: 'USD',
    warranty_months: 12,
    vendor_sku: 'T1',
  };
  const { id } = await linkProductToSupplier(input);
  // The 0 is set by an update, since a new link would turn it into 7.
  const stored = await updateSupplierProduct(id, { lead_time_days: 0 });
  // Plays the user's part: AED is offered as home currency but the stored USD must win, the cost
  // has a thousands comma, and two fields are emptied.
  const form = { ...linkFormOf(stored, 'AED'), cost_price: '1,500.125', warranty_months: '', vendor_sku: '' };
  expect(await updateSupplierProduct(id, termsOf(form, stored))).toMatchObject({
    cost_price: 1500.125,
    currency: 'USD',
    lead_time_days: 0,
    warranty_months: null,
    vendor_sku: null,
  });
});

test('all links are read, or the page that is asked for', async () => {
  const { company_id, teak } = await openPurchasing();
  // One statement makes 1050 products and links them all, which is far quicker than as many calls.
  await sql(
    `with made as (insert into products (company_id, name) select $1, 'P' || n from generate_series(1, 1050) n returning id)
     insert into supplier_products (company_id, supplier_id, product_id) select $1, $2, id from made`,
    [company_id, teak],
  );
  const all = await fetchSupplierProducts(teak);
  expect(all).toHaveLength(1050);
  // Without a limit a page has 20 rows, so offset 40 gives rows 40 to 59. The comparison also
  // proves that a page is sorted like the full list.
  expect(await fetchSupplierProducts(teak, { offset: 40 })).toEqual(all.slice(40, 60));
  expect(await fetchSupplierProducts(teak, { limit: 3 })).toEqual(all.slice(0, 3));
});

// Each case spoils a form that is otherwise valid. The first spoils two fields, to show that the
// product is asked for before the cost.
test.each([
  [{ product_id: '', cost_price: '' }, 'select a product'],
  [{ cost_price: '0.00' }, 'cost price'],
  [{ cost_price: '4006381333931' }, 'cost price'],
  [{ cost_price: '.' }, 'cost price'],
  [{ moq: '-2' }, 'MOQ'],
  [{ lead_time_days: '2 weeks' }, 'lead time'],
  [{ discount_percentage: '5%' }, 'discount'],
  [{ discount_percentage: '101' }, 'discount'],
  [{ warranty_months: 'one' }, 'warranty'],
])('%j is not saved', (typed, problem) => {
  expect(linkProblem({ ...linkFormOf({ product_id: 'p', cost_price: 5 }, 'AED'), ...typed })).toContain(
    problem,
  );
});

test('the picker offers ten products also when the first ten matches are linked', () => {
  // Chair 0 has no SKU and “oak” isn't in its name, so the matches start at 1.
  const catalogue = Array.from({ length: 25 }, (_, n) => ({
    id: `${n}`,
    name: 'Chair',
    sku: n ? `OAK-${n}` : null,
  }));
  const ids = catalogue.map(({ id }) => id);
  // Chairs 1 to 10 are linked, so 11 to 20 are offered; 21 to 24 match too but fall beyond the
  // limit of ten.
  expect(findProducts(catalogue, 'oak', new Set(ids.slice(1, 11))).map(({ id }) => id)).toEqual(
    ids.slice(11, 21),
  );
});
