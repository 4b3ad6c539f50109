/*
 * Checks the discount fields together with the real price limits, so that a change to the rounding
 * or the caps in either shows up here. The table types one text into one field and compares the
 * three texts that result. The last test covers what happens after typing: leaving a field, a
 * stricter rule that arrives late, and a text that is not a number.
 */
import { type Field, leaveField, priceError, typeInto } from './discountEntry';
import { type Pricing, priceLimits } from './priceLimits';

/**
 * Unless a case overrides them, 10% off 800 gives a floor of 720 and at most 80 off.
 */
const limitsOf = (pricing: Partial<Pricing>) =>
  priceLimits({ sellingPrice: 800, mrp: 1000, priceBase: 'selling', rule: null, roleMax: 10, ...pricing });

// The expected texts are percent, amount and final price, in that order. In the first case the
// floor of 720 leaves 280 off an MRP of 1000, so a typed 30 is held at 28.
test.each<[string, Partial<Pricing>, Field, string, string[]]>([
  ['a percent off the MRP ends at the floor', { priceBase: 'mrp' }, 'percent', '30', ['28', '280', '720']],
  ['an amount fills in the others', {}, 'amount', '33.3.', ['4.16', '33.3', '766.7']],
  ['an amount ends at the cap', {}, 'amount', '1,500', ['10', '80', '720']],
  ['a decimal comma', {}, 'percent', '2,5%', ['2,5', '20', '780']],
  ['a low final price stays while it is typed', {}, 'final', '700', ['10', '80', '700']],
  ['a final price above the base', {}, 'final', '900', ['', '', '800']],
  ['a higher rule replaces the role', { rule: { maxDiscount: 25 } }, 'percent', '99', ['25', '200', '600']],
  ['a rule of 0 is a limit', { rule: { maxDiscount: 0 } }, 'percent', '5', ['0', '', '']],
  [
    'a rule of 0 still lets the MRP come down',
    { rule: { maxDiscount: 0 }, priceBase: 'mrp' },
    'percent',
    '50',
    ['20', '200', '800'],
  ],
  ['a rule without a maximum', { rule: { maxDiscount: null } }, 'percent', '60', ['60', '480', '320']],
  ['a role without a maximum', { roleMax: 0 }, 'percent', '120', ['100', '800', '0']],
  [
    'the highest discount meets the floor',
    { sellingPrice: 1199.95 },
    'percent',
    '10',
    ['10', '119.99', '1079.96'],
  ],
  ['no MRP', { mrp: 0, priceBase: 'mrp' }, 'percent', '5', ['5', '40', '760']],
  ['no selling price', { sellingPrice: 0, priceBase: 'mrp' }, 'percent', '50', ['10', '100', '900']],
  ['an MRP below the floor', { mrp: 700, priceBase: 'mrp' }, 'amount', '5', ['', '0', '']],
])('%s', (_, pricing, field, typed, texts) => {
  const limits = limitsOf(pricing);
  const entry = typeInto(field, typed, limits);
  expect(Object.values(entry.texts)).toEqual(texts);
  // An empty text counts as 0 here, which matches an entry without a discount.
  expect(entry.amount).toBe(Number(texts[1]));
  // Holds even where the final text still reads 700: the error is judged by the capped amount of
  // 80, which gives 720.
  expect(priceError(entry, limits)).toBeNull();
});

test('a final price that is left rises to the floor; a late rule and an unreadable number stop the sale', () => {
  const limits = limitsOf({});
  const entry = leaveField('final', typeInto('final', '700', limits), limits);
  expect(entry).toMatchObject({ amount: 80, texts: { final: '720' } });
  // The entry keeps its 80 off, but 5% off 800 puts the floor at 760, above the resulting 720.
  expect(priceError(entry, limitsOf({ rule: { maxDiscount: 5 } }))).toBe('Below min price AED\u00A0760');
  expect(priceError(typeInto('amount', '1,5000', limits), limits)).toBe('Enter a number');
});
