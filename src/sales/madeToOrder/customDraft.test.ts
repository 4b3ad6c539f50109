/*
 * Checks the pure rules behind the builder: how choices affect each other, what is derived from a
 * draft, how an earlier item becomes a draft again, and how entries are grouped and searched. The
 * tests share one small set of lists and need no database or rendering.
 */
import { surchargeText } from '@/ui/amounts/percent';
import { choiceRows } from './choiceRows';
import {
  buildProductName,
  draftOf,
  generateCustomSku,
  type LookupLists,
  NO_DRAFT,
  priceOf,
  specOf,
  withChoice,
} from './customDraft';
import { firstOpenStep, searchEverything } from './customSteps';

const sofas = { id: 'sofas', name: 'Sofas' };
const beds = { id: 'beds', name: 'Beds' };
/**
 * Its parent_id must match the id of sofas, since withChoice finds the category to set through it.
 */
const corner = { id: 'corner', name: 'Corner Sofa', parent_id: 'sofas', parent_name: 'Sofas' };
const teak = { id: 'teak', name: 'Teak', cost_modifier: 1.15, group: 'Wood' };
const linen = { id: 'linen', name: 'Linen', cost_modifier: 1, group: 'Fabric' };
const lists: LookupLists = {
  category: [sofas, beds],
  subcategory: [corner],
  material: [teak, linen],
  finish: [],
  supplier: [],
};

test('a type brings its category, and another category ends the type', () => {
  const chosen = withChoice(NO_DRAFT, 'subcategory', corner, lists);
  expect(chosen.choices).toMatchObject({ category: sofas, subcategory: corner });
  // Choosing the same category again keeps the type, because withChoice compares ids; beds has
  // another id and clears it.
  expect(withChoice(chosen, 'category', sofas).choices.subcategory).toBe(corner);
  expect(withChoice(chosen, 'category', beds).choices.subcategory).toBeNull();
  expect(firstOpenStep(chosen)).toBe('material');
});

// Prices are rounded to cents: 0.001 falls to 0, 99.999 rises to 100, and an empty field counts as
// 0.
test.each([
  [null, 0],
  [0.001, 0],
  [0.01, 0.01],
  [99.999, 100],
])('a typed price of %p is %d', (sellingPrice, price) =>
  expect(priceOf({ ...NO_DRAFT, sellingPrice })).toBe(price),
);

test('name, SKU and specification', () => {
  const whole = { ...withChoice(NO_DRAFT, 'subcategory', corner, lists), color: 'Walnut' };
  const draft = withChoice(whole, 'material', teak);
  expect(buildProductName(draft)).toBe('Corner Sofa - Teak - Walnut');
  // The last four digits are random, so a pattern is matched. XXX takes the place of the material
  // while none is chosen.
  expect(generateCustomSku(draft)).toMatch(/^CSTM-SOF-TEA-\d{4}$/);
  expect(generateCustomSku(withChoice(NO_DRAFT, 'category', beds))).toMatch(/^CSTM-BED-XXX-\d{4}$/);
  expect(specOf(draft)).toMatchObject({
    material_modifier: 1.15,
    finish_id: null,
    finish_name: '',
    finish_modifier: 1,
  });
});

test('an earlier item comes back with what its row and the lists know', () => {
  const made = {
    id: 'made',
    name: 'Corner Sofa - Teak',
    sku: null,
    cost_price: 0,
    selling_price: 4000,
    estimated_delivery_days: 45,
    supplier_id: null,
    category_id: 'sofas',
    subcategory_id: 'corner',
    material_id: 'teak',
    finish_id: null,
    specifications: { color: 'Sand' },
    created_at: '',
  };
  const draft = draftOf(made, lists);
  // A stored cost of 0 comes back as null, an empty field. The 45 days come from the row, as the
  // specification names none, and the quantity starts again at 1.
  expect(draft).toMatchObject({
    color: 'Sand',
    notes: '',
    costPrice: null,
    sellingPrice: 4000,
    estimatedDays: 45,
    quantity: 1,
  });
  expect(specOf(draft)).toMatchObject({
    subcategory_name: 'Corner Sofa',
    material_modifier: 1.15,
    supplier_id: null,
  });
  // With no category on the row, the old name leads the notes, joined to the stored ones by a
  // comma.
  const byHand = { ...made, category_id: null, specifications: { notes: 'White piping' } };
  expect(draftOf(byHand, lists).notes).toBe('Corner Sofa - Teak, White piping');
});

test('materials that go with the category come first, the others behind a row', () => {
  const rows = (search: string, othersOpen = false) =>
    choiceRows({
      kind: 'material',
      entries: lists.material,
      search,
      groups: ['Fabric'],
      categoryName: 'Sofas',
      othersOpen,
    });
  // Linen belongs to the Fabric group and shares its row with the add card; teak, of the Wood
  // group, is merely counted while the others are closed.
  expect(rows('')).toEqual([
    { key: 'recommended', label: 'Recommended for Sofas' },
    { key: 'entry 0', cells: [linen, 'add'] },
    { key: 'others', others: 1 },
  ]);
  // Teak stands alone in its row, so the second cell is undefined.
  expect(rows('teak', true).at(-1)).toEqual({ key: 'other 0', cells: [teak, undefined] });
  expect(rows('oak').at(-1)).toEqual({ key: 'nothing', label: 'No results for "oak"' });
});

test('the search over everything finds types by their category', () => {
  // Corner Sofa does not contain "sofas" itself; it matches through its parent_name.
  expect(searchEverything(lists, ' SOFAS')).toEqual([
    { kind: 'category', entries: [sofas] },
    { kind: 'subcategory', entries: [corner] },
  ]);
});

test.each([
  [1.15, '+15%'],
  [0.9, '-10%'],
  [1, null],
])('a cost factor of %d reads %s', (factor, text) => expect(surchargeText(factor)).toBe(text));
