/*
 * Checks how a rule is picked for discounts and how a request is worded for its approvers. Both
 * functions work on plain values, so no database is needed.
 */
import { chooseDiscountRule, type DiscountRule, describeDiscount } from './discountRequest';

const anyOther = { name: 'orders', conditions: [{ field: 'source_type', value: 'purchase_order' }] };
const byEvent = { name: 'event', conditions: [{ field: 'event_type', value: ['leave', 'sales_discount'] }] };
const bySource = { name: 'source', conditions: [{ field: 'source_type', value: 'sales_discount' }] };

// Among rules that mention discounts the order of the list decides, not the kind of condition. If
// none does, the first rule applies even when it is meant for something else.
test.each<[(Pick<DiscountRule, 'conditions'> & { name: string })[], string | undefined]>([
  [[anyOther, bySource, byEvent], 'source'],
  [[anyOther, byEvent, bySource], 'event'],
  [[anyOther, { name: 'none', conditions: null }], 'orders'],
  [[], undefined],
])('the rule for discounts, case %#', (rules, name) => {
  expect(chooseDiscountRule(rules)?.name).toBe(name);
});

const line = (productName: string) => ({
  id: '1',
  productName,
  sku: '',
  quantity: 1,
  sellingPrice: 1,
  discountPercent: 5,
  finalPrice: 1,
});
const request = {
  companyId: 'c',
  userId: 'u',
  bucketItemIds: [],
  items: [line('Sofa'), line('Bed')],
  totalAmount: 1,
  totalDiscount: 1,
};

test('without a quote, the request is named after its lines', () => {
  const titles = [request, { ...request, items: [line('Sofa')], sessionId: '12345678-90' }].map((each) =>
    describeDiscount(each, null),
  );
  expect(titles).toMatchObject([
    { title: 'Discount Approval - 2 items', document_number: '', description: 'Sofa (5% off), Bed (5% off)' },
    { title: 'Discount Approval - 1 item', document_number: '12345678' },
  ]);
  // Left-to-right marks around an Arabic name keep the percentage beside it from being reordered
  // on display.
  const arabic = { ...request, items: [line('كنبة'), line('سرير')] };
  expect(describeDiscount(arabic, null).description).toBe(
    '\u200Eكنبة\u200E (5% off), \u200Eسرير\u200E (5% off)',
  );
});

// Each chair entry takes 30 characters with its separator, so nine fill 270 and would push the
// table past the limit of 200 if the lines were not sorted.
test('the highest discount can be read, however many lines stand before it', () => {
  const items = [...Array(9).fill(line('Dining chair in oak')), { ...line('Table'), discountPercent: 70 }];
  expect(describeDiscount({ ...request, items }, null).description).toContain('Table (70% off)');
});

// The limit is inclusive: 200 characters stay whole, while 201 are cut to 197 plus three dots.
test.each([
  [200, 200, ' (5% off)'],
  [201, 200, '...'],
])('a description of %i characters', (length, kept, ending) => {
  const name = 'x'.repeat(length - ' (5% off)'.length);
  const description = describeDiscount({ ...request, items: [line(name)] }, null).description;
  expect(description).toHaveLength(kept);
  expect(description?.endsWith(ending)).toBe(true);
});
