import type { DiscountRule } from '../quoteRecords';
import { defaultUnitPrice, resolveMaxDiscountPercent } from './discountLimits';

const sofa = { id: 'sofa', category_id: 'living', supplier_id: 'acme', max_discount_percent: 7 };
const rule = (max: number | null, fields: Partial<DiscountRule> = {}): DiscountRule => ({
  product_id: null,
  category_id: null,
  supplier_id: null,
  ...fields,
  max_discount_percent: max,
});

const everything = rule(20);
const theSofa = rule(12, { product_id: 'sofa' });
const livingByAcme = rule(9, { category_id: 'living', supplier_id: 'acme' });

test.each([
  ['category with supplier beats the product alone', sofa, [everything, theSofa, livingByAcme], 9],
  [
    'the first of equals wins',
    sofa,
    [rule(3, { category_id: 'living' }), rule(4, { supplier_id: 'acme' })],
    3,
  ],
  ['a rule without a maximum lifts every limit', sofa, [rule(null, { product_id: 'sofa' })], null],
  ['a maximum of 0 allows nothing', sofa, [rule(0)], 0],
  ['rules about other things do not count', sofa, [rule(1, { product_id: 'sofa', category_id: 'beds' })], 7],
  ['a line without a product knows only rules for everything', null, [theSofa, everything], 20],
  ['else the role decides', null, [theSofa], 15],
  ['a product maximum of 0 is none', { ...sofa, max_discount_percent: 0 }, [], 15],
])('discount limit: %s', (_, product, rules, limit) => {
  expect(resolveMaxDiscountPercent(product, rules, 15)).toBe(limit);
});

test('without rule, product maximum and role limit there is no limit', () => {
  expect(resolveMaxDiscountPercent(null, [], null)).toBeNull();
  expect(resolveMaxDiscountPercent(null, [], 0)).toBeNull();
});

test('the list price goes before the selling price', () => {
  expect(defaultUnitPrice({ mrp: 120, selling_price: 80 })).toBe(120);
  expect(defaultUnitPrice({ mrp: 0, selling_price: 80 })).toBe(80);
  expect(defaultUnitPrice({ mrp: null, selling_price: null })).toBe(0);
});
