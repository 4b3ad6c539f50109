import { act, renderHook } from '@testing-library/react-native';
import { setTenantCurrency } from '@/app/company/tenantCurrency';
import { getNextFullSku } from '@/inventory/catalogue/skus';
import type { HsnCodeRecord } from '@/inventory/lookups/hsnCodes';
import type { ProductRecord } from '@/inventory/records';
import { storedForm } from '../testRows';
import type { Lists } from '../useLists';
import { type Draft, newDraft } from './draft';
import { withEdit } from './fieldRules';
import { EMPTY_FORM, type FormField } from './formData';
import { type ProductForm, useProductForm } from './useProductForm';

jest.mock('@/inventory/catalogue/skus', () => ({ getNextFullSku: jest.fn() }));
jest.mock('@/inventory/catalogue/products', () => ({}));

const lists = { lookups: {}, suppliers: { data: [{ id: 'oak', name: 'Oakridge Timber' }] } } as Lists;
const office = {
  id: 'o',
  name: 'Office',
  parent_id: 't',
  parent_name: 'Tables',
  default_hsn_code: '9403',
  default_gst_rate: 0,
};
/** Answers the requests for a SKU, in the order in which they were made. */
let answers: ((sku: string) => void)[];

beforeEach(() => {
  setTenantCurrency('INR');
  jest.useFakeTimers({ now: new Date(2026, 2, 25) });
  answers = [];
  jest
    .mocked(getNextFullSku)
    .mockReset()
    .mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
});

const aDraft = (start = EMPTY_FORM) => newDraft({ current: 'new' }, start);

function open(draft: Draft = aDraft()) {
  const { result } = renderHook(() => useProductForm(draft, lists));
  return async (step: (form: ProductForm) => unknown, ms = 0) => {
    await act(async () => void step(result.current));
    await act(() => jest.advanceTimersByTimeAsync(ms));
    return { ...result.current.formData, selectedHsn: result.current.selectedHsn };
  };
}

test.each<[FormField, string]>([
  ['cost_price', '60'],
  ['margin_percent', '50'],
  ['target_margin_after_discount', '40'],
  ['selling_price', '80'],
])('%s leaves no trace of its half-typed numbers, and none once it is emptied', async (field, text) => {
  const start = storedForm({ cost_price: 700, selling_price: 950, mrp: 1187.5 });
  const after = open({ ...aDraft(start), stored: {} as ProductRecord });
  const type = (value: string) => after((form) => form.updateField(field, value));
  for (let end = start[field].length - 1; end > 0; end--) await type(start[field].slice(0, end));
  expect(await type('')).toMatchObject({
    cost_price: '700',
    selling_price: '950',
    mrp: '1187.5',
    [field]: '',
  });
  await type(text.slice(0, 1));
  expect(await type(text)).toMatchObject(withEdit(start, start, field, text));
});

test('one SKU is proposed once the edits rest, and then stays until a refresh', async () => {
  const after = open();
  await after((form) => form.updateField('name', 'O'), 500);
  await after((form) => form.updateField('name', 'Oak Table '), 499);
  await after((form) => form.updateField('supplier_id', 'oak'), 499);
  await after((form) => form.handleCategorySelect(office), 500);
  expect(jest.mocked(getNextFullSku).mock.calls).toEqual([
    ['OKRDG-TBL-FFC-250326', 'Oak Table', expect.any(String)],
  ]);
  await after(() => answers[0]?.('OKRDG-TBL-FFC-250326-OT000'));
  expect((await after((form) => form.updateField('name', 'Elm Table'), 500)).sku).toMatch(/OT000$/);

  await after((form) => form.sku.refresh());
  await after((form) => form.sku.refresh());
  await after(() => answers[2]?.('LATEST'));
  expect((await after(() => answers[1]?.('LATE'))).sku).toBe('LATEST');
});

test.each([
  ['ab12', 'ab12'],
  ['AB12', 'MADE'],
])('%s, typed while a proposal runs, ends as %s', async (typed, kept) => {
  const after = open();
  await after((form) => form.updateField('name', 'Oak Table'), 500);
  await after((form) => form.updateField('sku', typed));
  expect((await after(() => answers[0]?.('MADE'))).sku).toBe(kept);
});

test.each(['AB12', 'TRNVK-TBL-FFC-250326-10-OT01'])(
  'a stored SKU "%s" outlives a new name and a scan',
  async (sku) => {
    const after = open({ ...aDraft(storedForm({ sku })), stored: {} as ProductRecord });
    await after((form) => form.updateField('name', 'Armchair'), 500);
    expect(await after((form) => form.takeBarcode('4006381333931'))).toMatchObject({
      sku,
      barcode: '4006381333931',
    });
    expect(getNextFullSku).not.toHaveBeenCalled();
  },
);

test('a stored product without a SKU gets one with its new name, or from a scan', async () => {
  const after = open({ ...aDraft(storedForm({ sku: null })), stored: {} as ProductRecord });
  expect(await after((form) => form.takeBarcode('4006381333931'))).toMatchObject({ sku: 'SKU-333931' });
  await after((form) => form.updateField('sku', ''));
  await after((form) => form.updateField('name', 'Armchair'), 500);
  expect((await after(() => answers[0]?.('MADE'))).sku).toBe('MADE');
});

test('the SKU of a wrong scan goes with its barcode, and a typed one stays', async () => {
  const after = open();
  const scan = (barcode: string) => after((form) => form.takeBarcode(barcode));
  const type = (field: FormField, text: string) => after((form) => form.updateField(field, text));
  await scan('4006381333931');
  expect((await scan('5901234123457')).sku).toBe('SKU-123457');
  expect((await type('barcode', '590123412345')).sku).toBe('');
  expect((await scan('4006381333931')).sku).toBe('SKU-333931');
  await type('sku', 'OAK-1');
  await type('barcode', '');
  expect((await scan('5901234123457')).sku).toBe('OAK-1');
});

test('the category, its ids and its tax agree after every kind of change', async () => {
  const after = open();
  const hsn = { code: '4407', gst_rate: 12 } as HsnCodeRecord;
  expect(await after((form) => form.handleHSNSelect(hsn))).toMatchObject({
    hsn_code: '4407',
    tax_rate: '12',
    selectedHsn: hsn,
  });
  setTenantCurrency('AED');
  expect(await after((form) => form.handleHSNSelect({ ...hsn, gst_rate: 18 }))).toMatchObject({
    tax_rate: '12',
  });
  const taxed = { hsn_code: '9403', tax_rate: '0', selectedHsn: null };
  const none = { category_id: '', parent_category_id: '' };
  expect(await after((form) => form.handleCategorySelect(office))).toMatchObject({
    ...taxed,
    category: 'Tables',
    subcategory: 'Office',
    category_id: 'o',
    parent_category_id: 't',
  });
  expect(await after((form) => form.updateField('subcategory', 'Offices'))).toMatchObject(none);
  const rugs = {
    id: 'r',
    name: 'Rugs',
    parent_id: null,
    parent_name: null,
    default_hsn_code: null,
    default_gst_rate: null,
  };
  expect(await after((form) => form.handleCategorySelect(rugs))).toMatchObject({
    ...taxed,
    ...none,
    category: 'Rugs',
    subcategory: '',
    category_id: 'r',
  });
  expect(await after((form) => form.handleCategorySelect(null))).toMatchObject({
    ...taxed,
    ...none,
    category: '',
  });
});
