/*
 * Runs the calculations behind the checkout on plain objects, without a backend. A cart line goes
 * through the tax calculation and becomes a quote line; a delivery goes from prefilled through
 * picked or typed changes to the columns that are stored. The delivery steps return new objects,
 * so the tests chain them and share their fixtures. Expectations are mostly partial: a key that is
 * left out of an expected object is not checked.
 */
import { type BucketItem, itemOfLine } from '../cart/bucketItems';
import {
  deliveryColumns,
  NO_DELIVERY,
  prefilled,
  withCustomerAddress,
  withPickedAddress,
  withTypedAddress,
} from './checkoutDelivery';
import { quoteLineOf } from './checkoutQuote';
import { checkoutTax, type TaxMode } from './checkoutTax';

/**
 * The stored 33.33 % is rounded: of 300 it gives 99.99, while the discount is 100. The quote line
 * test depends on that gap.
 */
const line = (more: Partial<BucketItem>): BucketItem => ({
  ...itemOfLine({
    id: 'line',
    product_id: 'sofa',
    product_name: 'Sofa',
    sku: null,
    quantity: 3,
    unit_price: 100,
    discount_percent: 33.33,
    discount_amount: 100,
    line_total: 200,
    requires_approval: false,
    image_url: null,
    tax_rate: null,
    hsn_code: null,
    cost_price: null,
    supplier_id: null,
  }),
  ...more,
});

const vat = { tax_name: 'VAT', tax_rate: 5, is_gst: false };

// A typed rate applies to the total of 200, so 12.5 % gives 25. By line, 5 % and 18 % of 200 each
// add up to 46, and the header rate is 0 because no single one fits. A line's own 0 must not fall
// back to the company's 5.
test.each<[string, TaxMode, string, typeof vat | null, (number | null)[], object]>([
  ['none', 'zero', '', vat, [5], { amount: 0, headerRate: 0, suffix: '(0%)' }],
  ['typed', 'custom', '12,5', vat, [5], { amount: 25, headerRate: 12.5, suffix: '(12,5%)' }],
  ['nothing typed', 'custom', '', vat, [5], { amount: 0, headerRate: 0, suffix: '(0%)' }],
  ['a negative one', 'custom', '-5', vat, [5], { amount: 0, headerRate: 0 }],
  ["the company's", 'auto', '', vat, [null], { amount: 10, headerRate: 5, suffix: '(5% VAT)' }],
  ['a rate of 0', 'auto', '', vat, [0], { amount: 0, headerRate: 0 }],
  ['different ones', 'auto', '', vat, [5, 18], { amount: 46, headerRate: 0, suffix: '(Mixed rates)' }],
  ['none known', 'auto', '', null, [null], { amount: 0, suffix: '(0% Tax)' }],
])('tax: %s', (_name, mode, customText, configuration, rates, expected) => {
  const items = rates.map((taxRate) => line({ taxRate }));
  expect(checkoutTax({ mode, customText, configuration, items, total: 200 })).toMatchObject(expected);
});

test('a quote line keeps the discount exact, and the link of a made-to-order item', () => {
  const quoted = quoteLineOf(line({ isCustom: true, customProductId: 'made', specifications: 'Piping' }), 5);
  expect(quoted).toMatchObject({
    product_id: null,
    custom_product_id: 'made',
    discount_amount: 100,
    tax_amount: 10,
    total: 210,
    specifications: 'Piping',
  });
  // Works the discount back from the percentage, 100 / 300 * 100. A percentage rounded to 33.33
  // would give 99.99 and fail here.
  expect((300 * (quoted.discount_percentage ?? 0)) / 100).toBeCloseTo(100, 9);
});

describe('delivery', () => {
  const customer = {
    phone: '+971 50 1',
    address: 'Villa 3',
    address_line2: 'Mirdif',
    floor: '2',
    city: 'Dubai',
    postal_code: null,
    formatted_address: 'Villa 3, Mirdif, Dubai',
  };
  const pick = {
    formattedAddress: 'Coral Tower, Dubai Marina',
    address: 'Coral Tower',
    city: 'Dubai',
    state: 'Dubai',
    postalCode: '',
    country: '',
    countryCode: '',
    latitude: 25.1,
    longitude: 55.1,
    area: 'Dubai Marina',
    placeId: 'place',
  };

  test("starts with the customer's record and with what was typed before it arrived", () => {
    expect(prefilled(NO_DELIVERY, customer)).toMatchObject({
      address: 'Villa 3, Mirdif, Dubai',
      area: 'Mirdif',
      deliveryMobile: '+971 50 1',
    });
    // Only the address decides whether the customer's record is used. A typed city or phone
    // replaces its own field and leaves the rest to be filled in.
    const typed = prefilled({ ...NO_DELIVERY, city: 'Sharjah', deliveryMobile: '1' }, customer);
    expect(typed).toMatchObject({
      address: 'Villa 3, Mirdif, Dubai',
      city: 'Sharjah',
      deliveryMobile: '1',
      useCustomerMobile: false,
    });
  });

  test('a picked point goes with its address, and what is typed over it is stored', () => {
    // The picked place has no postal code, so 12345 counts as typed and must survive a change of
    // street.
    const picked = { ...withPickedAddress(NO_DELIVERY, pick), pincode: '12345' };
    expect(deliveryColumns(picked)).toMatchObject({ delivery_latitude: 25.1, delivery_area: 'Dubai Marina' });
    expect(deliveryColumns(withCustomerAddress(picked, customer, true))).toMatchObject({
      delivery_latitude: null,
      delivery_area: 'Mirdif',
    });
    expect(deliveryColumns(withTypedAddress(picked, 'Apt 5, Coral Tower'))).toMatchObject({
      delivery_address: 'Apt 5, Coral Tower',
      delivery_latitude: 25.1,
      delivery_area: 'Dubai Marina',
    });
    // This text still contains "Coral Tower", so typing keeps the picked place. The point is
    // dropped only when the columns are made.
    expect(deliveryColumns(withTypedAddress(picked, 'Coral Towers, Dubai'))).toMatchObject({
      delivery_latitude: null,
    });
    // The area goes because it equals the picked one; the pincode differs from the picked one and
    // stays.
    expect(deliveryColumns(withTypedAddress(picked, 'Villa 9'))).toMatchObject({
      delivery_address: 'Villa 9',
      delivery_latitude: null,
      delivery_area: null,
      delivery_pincode: '12345',
    });
  });

  // A street that the formatted address lacks is put in front, even if the building is then named
  // twice.
  test.each([
    ['Jetty Heights, Flat 1204', 'Jetty Heights, Dubai', 'Jetty Heights, Flat 1204, Jetty Heights, Dubai'],
    ['Jetty Heights', 'Jetty Heights, Dubai', 'Jetty Heights, Dubai'],
    ['Jetty Heights', null, 'Jetty Heights'],
  ])('the street "%s" of a customer at "%s" is not lost', (address, formatted_address, whole) => {
    expect(prefilled(NO_DELIVERY, { ...customer, address, formatted_address }).address).toBe(whole);
  });

  test('a pickup keeps only the date and the instructions', () => {
    const delivery = { ...prefilled(NO_DELIVERY, customer), expectedDate: '2025-03-05', notes: 'Ring' };
    // The rest pattern collects the other columns, so a column added later must be null for a
    // pickup too.
    const { delivery_type, expected_delivery_date, delivery_notes, ...place } = deliveryColumns({
      ...delivery,
      type: 'pickup',
    });
    expect([delivery_type, expected_delivery_date, delivery_notes]).toEqual(['pickup', '2025-03-05', 'Ring']);
    expect(Object.values(place).every((value) => value === null)).toBe(true);
  });
});
