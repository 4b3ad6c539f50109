/*
 * Checks the counting, sorting and filtering of productList on five products chosen to sit on its
 * limits: stock at the threshold, zero and below, and changes a minute before or right at
 * midnight.
 */
import type { ListedProduct } from '../records';
import { catalogueOf, listedProducts, NO_FILTERS, type ProductFilters } from './productList';

/**
 * The cast allows fields such as sku to be left out. Months count from zero, so 2 is March.
 */
const product = (name: string, total_stock: number, changed: Date, more: Partial<ListedProduct> = {}) =>
  ({
    name,
    total_stock,
    low_stock_threshold: 5,
    selling_price: 9,
    image_url: 'a.jpg',
    updated_at: changed.toISOString(),
    ...more,
  }) as ListedProduct;

const catalogue = catalogueOf([
  product('Sofa', 6, new Date(2026, 2, 6), { supplier_name: 'acme', barcode: '629104' }),
  product('Oak Table', 5, new Date(2026, 2, 5, 23, 59), { supplier_name: 'Teak' }),
  product('Lamp', 0, new Date(2026, 2, 5), { selling_price: 0 }),
  product('Rug', -2, new Date(2026, 2, 4, 23, 59), { category: 'Tables' }),
  product('Vase', 3, new Date(2026, 2, 1), { low_stock_threshold: null, image_url: '' }),
]);

test('negative stock is an alert, but counts as neither low nor out', () => {
  expect(catalogue.counts).toEqual({ all: 5, low: 1, out: 1, incomplete: 2 });
  expect(catalogue.alerts.map(({ name }) => name)).toEqual(['Oak Table', 'Lamp', 'Rug']);
  // The sort goes by character code, which puts capitals before small letters.
  expect(catalogue.vendors).toEqual(['Teak', 'acme']);
});

// The search text isn't trimmed, so "sofa " finds nothing, and Rug matches "TABLE" through its
// category.
test.each<[string, Partial<ProductFilters>, string[]]>([
  ['', {}, ['Lamp', 'Vase', 'Sofa', 'Oak Table', 'Rug']],
  ['TABLE', {}, ['Oak Table', 'Rug']],
  ['table', { vendor: 'Teak' }, ['Oak Table']],
  ['9104', {}, ['Sofa']],
  ['sofa ', {}, []],
  ['', { from: '2026-03-05', to: '2026-03-05' }, ['Lamp', 'Oak Table']],
  ['a', { incompleteOnly: true }, ['Lamp', 'Vase']],
])('"%s" with %j lists %j', (search, filters, names) => {
  expect(listedProducts(catalogue, search, { ...NO_FILTERS, ...filters }).map(({ name }) => name)).toEqual(
    names,
  );
});
