import { storedForm } from '../testRows';
import { withEdit } from './fieldRules';
import { EMPTY_FORM, type FormField, nextForm, type ProductFormData } from './formData';
import { costPreviews, retailPreviews } from './previews';

type Edits = Partial<Record<FormField, string>>;

/** Types letter by letter, into one field after the other. */
const typed = (start: ProductFormData, ...edits: Edits[]) =>
  edits
    .flatMap((edit) => Object.entries(edit) as [FormField, string][])
    .reduce((before, [field, text]) => {
      let form = before;
      for (let end = 1; end <= Math.max(text.length, 1); end++)
        form = withEdit(before, form, field, text.slice(0, end));
      return form;
    }, start);

const prices = (form: ProductFormData) =>
  [
    form.margin_percent,
    form.target_margin_after_discount,
    form.selling_price,
    form.mrp_markup,
    form.mrp,
  ].join('|');

test.each<[string, ProductFormData, Edits | Edits[], string]>([
  ['cost first sells at cost', EMPTY_FORM, { cost_price: '100' }, '|-7.5|100.00|25|125.00'],
  ['a markup', EMPTY_FORM, { cost_price: '1,000', margin_percent: '40' }, '40|23.2|1400.00|25|1750.00'],
  [
    'a margin',
    EMPTY_FORM,
    { cost_price: '100', target_margin_after_discount: '30' },
    '53.6|30|153.61|25|192.01',
  ],
  ['a price', storedForm(), { selling_price: '60' }, '100.0|44.4|60|30.0|78.00'],
  ['a new cost keeps the markup', storedForm(), { cost_price: '60' }, '233.3|66.7|199.98|30.0|259.97'],
  ['a cost that is typed as it was', storedForm(), { cost_price: '30' }, '233.3|66.7|100|30.0|130'],
  ['the discount moves no price', storedForm(), { max_discount_percent: '20' }, '233.3|62.5|100|30.0|130'],
  [
    'a price before its cost',
    EMPTY_FORM,
    { selling_price: '200', cost_price: '120' },
    '66.7|35.5|200|25|250.00',
  ],
  [
    'a price and its MRP before the cost, which is corrected',
    EMPTY_FORM,
    [{ selling_price: '200', mrp: '260', cost_price: '100' }, { cost_price: '160' }],
    '100.0|46.2|320.00|30.0|416.00',
  ],
  [
    'a corrected cost keeps the markup of a typed price',
    EMPTY_FORM,
    [{ cost_price: '100', selling_price: '150' }, { cost_price: '110' }],
    '50.0|28.3|165.00|25|206.25',
  ],
  [
    'a corrected cost without a markup is sold at cost',
    EMPTY_FORM,
    [{ cost_price: '100', name: 'Stool' }, { cost_price: '110' }],
    '|-7.5|110.00|25|137.50',
  ],
  [
    'a new price keeps the MRP markup of a typed MRP',
    EMPTY_FORM,
    { cost_price: '100', mrp: '150', selling_price: '200' },
    '100.0|46.2|200|50.0|300.00',
  ],
  [
    'a stored price without a cost',
    storedForm({ cost_price: 0 }),
    { cost_price: '45' },
    '122.2|50.0|100|30.0|130',
  ],
  [
    'a price that was raised above its MRP before there was a cost',
    storedForm({ cost_price: 0 }),
    { selling_price: '150', cost_price: '45' },
    '233.3|66.7|150|30.0|195.00',
  ],
  [
    'a stored price above its MRP without a cost',
    storedForm({ cost_price: 0, mrp: 93.33 }),
    { cost_price: '45' },
    '122.2|50.0|100|-6.7|93.33',
  ],
  [
    'a new cost of what sells below cost',
    storedForm({ cost_price: 125 }),
    { cost_price: '80' },
    '-20.0|-38.9|100|30.0|130',
  ],
  [
    'a markup that is emptied after a new cost',
    storedForm(),
    { cost_price: '60', margin_percent: '' },
    '|66.7|199.98|30.0|259.97',
  ],
  [
    'a price that is emptied before a new markup',
    storedForm(),
    { selling_price: '', margin_percent: '100' },
    '100|44.4|60.00|30.0|78.00',
  ],
  ['sold at its MRP', storedForm({ mrp: 100 }), { selling_price: '120' }, '300.0|72.2|120|0.0|120.00'],
  ['an empty MRP markup is 25', storedForm(), { mrp_markup: '' }, '233.3|66.7|100||125.00'],
  ['an MRP below the price', storedForm(), { mrp: '90' }, '233.3|66.7|100|-10.0|90'],
  ['a negative markup', storedForm(), { margin_percent: '-5' }, '-5|66.7|100|30.0|130'],
  [
    'no margin can be reached',
    storedForm({ max_discount_percent: 100 }),
    { target_margin_after_discount: '20' },
    '233.3|20|100|30.0|130',
  ],
])('%s', (_, start, edits, expected) => {
  expect(prices(typed(start, ...[edits].flat()))).toBe(expected);
});

test.each([
  ['1000', 'low'],
  ['1000.01', 'high'],
  ['0', 'old'],
  ['5', 'old'],
])('an MRP of %s has the tier %s', (mrp, tier) => {
  const tiers = [
    { id: 'low', min_price: 10, max_price: 1000 },
    { id: 'high', min_price: 1000, max_price: null },
  ];
  const form = storedForm({ price_tier_id: 'old' });
  expect(withEdit(form, form, 'mrp', mrp, tiers).price_tier_id).toBe(tier);
});

test('the next product keeps its kind and is taxed as its category', () => {
  const saved = storedForm({
    category_id: 'c',
    brand: 'Fjord',
    size_id: 's',
    sku: 'A',
    tax_rate: 28,
    hsn_code: '1',
  });
  const kept = { name: '', sku: '', category_id: 'c', brand: 'Fjord', size_id: '', selling_price: '' };
  expect(nextForm(saved, { default_hsn_code: '9403', default_gst_rate: 0 })).toMatchObject({
    ...kept,
    hsn_code: '9403',
    tax_rate: '0',
  });
  expect(nextForm(saved)).toMatchObject({ ...kept, hsn_code: '', tax_rate: '5' });
});

test.each<[Edits, string[]]>([
  [
    { cost_price: '1000', margin_percent: '25' },
    [
      'Profit: AED\u00A0250.00 (25.0% markup · 20.0% margin)',
      'After 7% disc: AED\u00A01,162.50 (AED\u00A0162.50 profit · 14.0% margin)',
      'Discount: AED\u00A0312.50 (20.0% off MRP)',
      'Tax (GST): AED\u00A062.50 • Final: AED\u00A01,312.50',
    ],
  ],
  [
    { cost_price: '1000', selling_price: '900', max_discount_percent: '100', mrp: '800', tax_rate: '0' },
    [
      'Loss: AED\u00A0100.00 (-10.0% markup · -11.1% margin)',
      'After 100% disc: AED\u00A00.00 (AED\u00A01,000.00 loss · 0% margin)',
      'Selling below cost price!',
      'Selling price exceeds MRP!',
    ],
  ],
  [{ selling_price: '50', mrp: '50', tax_rate: '' }, []],
])('the previews of %j', (edits, lines) => {
  const form = typed(EMPTY_FORM, edits);
  expect([...costPreviews(form), ...retailPreviews(form)].map(({ text }) => text)).toEqual(lines);
});
