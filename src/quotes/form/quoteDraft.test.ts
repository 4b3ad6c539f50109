/*
 * Checks the rules behind the quote form without rendering it: how a line gets its code and
 * prices, what an edit stores, what another customer does to the delivery address, and which
 * discounts wait for an approval. Cases about an existing quote build it with `stored`, turn it
 * into a draft or give it to the discount check, and compare the result with worked numbers. The
 * day is passed in as `TODAY`, so the expected dates do not depend on the clock.
 */
import type { ProductOption, QuoteLine, QuoteRecord } from '@/quotes/quoteRecords';
import { linesToApprove } from '../rules/discountVerdicts';
import { lineDiscount, recalcItem } from '../rules/lineArithmetic';
import { checkDiscounts } from './discountCheck';
import { discountPerUnit, fillLine, LINE_NUMBERS, newLine, renameLine, supplyLine } from './formLines';
import {
  columnsToStore,
  draftLine,
  draftOf,
  editToStore,
  emptyDraft,
  headerOptions,
  missingIn,
  type QuoteDraft,
  totalsToStore,
  WALK_IN,
  withCustomer,
} from './quoteDraft';

const TODAY = '2026-03-10';
const sofa = {
  id: 'sofa',
  name: 'Luna Sofa',
  sku: 'S-1',
  mrp: 1000,
  tax_rate: 5,
  supplier_name: 'Acme',
} as ProductOption;
/**
 * 2 × 100 with 5 % tax comes to 210, the sum from which the totals further down start.
 */
const taxed = recalcItem({ name: 'Lamp', quantity: 2, unit_price: 100, tax_percentage: 5 });

/**
 * `rest` is spread last, so a case can replace the items as well as the header fields.
 */
const stored = (rest: Partial<QuoteRecord>) =>
  ({ items: [taxed], discount_amount: 0, tax_percentage: 0, freight_charges: 0, ...rest }) as QuoteRecord;

/**
 * Changes each line under its old key and sets `touched` by hand, since there is no form here to
 * do it.
 */
const edited = (quote: QuoteRecord, change: (line: QuoteLine) => QuoteLine) => {
  const draft = draftOf(quote, TODAY);
  return {
    ...draft,
    touched: true,
    lines: draft.lines.map(({ key, line }) => ({ key, line: change(line) })),
  };
};

describe('a line', () => {
  test('gets a code from its name and supplier, but never a blank or a catalogue one', () => {
    const table = renameLine(newLine(), 'Oak table ß');
    // Upper case turns "ß" into "SS", so the name gives exactly the ten characters that a code
    // part may have. The digits are random, hence a pattern and not a fixed code.
    expect(table.sku).toMatch(/^CSTM-CUSTOM-OAKTABLESS-\d{4}$/);
    // A blank name makes no new code, so the one before it stays.
    expect(renameLine(table, '  ').sku).toBe(table.sku);
    // "ACMEFURNITURECO" is cut after ten characters.
    const supplied = supplyLine(table, { id: 'a', name: 'Acme Furniture Co.' });
    expect(supplied.sku).toMatch(/^CSTM-ACMEFURNIT-OAKTABLESS-\d{4}$/);
    // Filling the line sets `is_custom` to false, so a later rename keeps the product's own code.
    expect(renameLine(fillLine(table, sofa), 'Luna').sku).toBe('S-1');
  });

  test('that takes a catalogue product keeps quantity and discount, and is not made to order any more', () => {
    const made = { custom_product_id: 'c', color: 'Sand', description: 'Oak, 2 m' };
    const wanted = { ...newLine(), ...made, quantity: 3, discount_amount: 10 };
    // 3 × 1000 less 10 on each unit is 2970, and the product's 5 % tax makes it 3118.5.
    expect(fillLine(wanted, sofa)).toMatchObject({
      unit_price: 1000,
      total: (3000 - 30) * 1.05,
      is_custom: false,
      custom_product_id: null,
      description: null,
      color: null,
    });
  });

  test('shows a percentage as the discount on one unit, and a typed discount takes its place', () => {
    // Has both kinds of discount. The percentage wins: 10 % of 100 is 10 per unit, whatever the
    // amount of 30 says. The typed 5 then sets the percentage to 0, and 3 units give 15.
    const line = { ...taxed, quantity: 3, discount_percentage: 10, discount_amount: 30 };
    expect(discountPerUnit(line)).toBe(10);
    expect(lineDiscount(LINE_NUMBERS.discount(line, 5))).toBe(15);
    // Typed before the price is.
    expect(discountPerUnit(LINE_NUMBERS.discount(newLine(), 5))).toBe(5);
    // The cap is part of the rule itself and does not rely on the field's `max`.
    expect(LINE_NUMBERS.tax(line, 150).tax_percentage).toBe(100);
  });
});

describe('what an edit stores', () => {
  test('untouched lines keep the discount that the quote was given', () => {
    const quote = stored({ discount_amount: 20, freight_charges: 30 });
    // 210 with tax, plus 30 freight, less the 20 that only the header knows.
    expect(totalsToStore(draftOf(quote, TODAY), quote)).toMatchObject({
      discount_amount: 20,
      grand_total: 220,
    });
    // One lamp is 105, and the freight makes it 135. The header's 20 was given for other lines and
    // does not carry over.
    const changed = edited(quote, (line) => LINE_NUMBERS.quantity(line, 1));
    expect(totalsToStore(changed, quote)).toMatchObject({ discount_amount: 0, grand_total: 135 });
  });

  test('a tax taken off the lines stays off; one that only the header had remains', () => {
    const quote = stored({ tax_percentage: 5 });
    // The header's 5 % must not come back in place of the line's tax, which would make 210 again.
    const untaxed = edited(quote, (line) => LINE_NUMBERS.tax(line, 0));
    expect(headerOptions(untaxed, quote)).toEqual({ tax_percentage: 0 });
    expect(totalsToStore(untaxed, quote).grand_total).toBe(200);

    // Here no line ever had a tax, so the header's 5 % still applies after an edit: 200 becomes
    // 210.
    const plain = stored({ tax_percentage: 5, items: [{ ...taxed, tax_percentage: 0, tax_amount: 0 }] });
    expect(
      totalsToStore(
        edited(plain, (line) => line),
        plain,
      ).grand_total,
    ).toBe(210);
  });

  // The last day still counts: an expired quote valid until today is sent again, one that ended
  // yesterday is not. Undefined means that the edit leaves the status alone.
  test.each([
    ['expired', TODAY, 'sent'],
    ['expired', '2026-03-09', undefined],
    ['accepted', TODAY, undefined],
  ])('a quote that is %s and now valid until %s becomes: %s', (status, valid_until, becomes) => {
    const quote = stored({ status, valid_until });
    expect(editToStore(draftOf(quote, TODAY), quote, TODAY).status).toBe(becomes);
  });

  test('the delivery fields go only with a delivery', () => {
    // The address is filled in but there is no delivery yet, so it is stored as null. The blank
    // notes become null too, and the validity ends seven days after `TODAY`.
    const draft = { ...emptyDraft(TODAY), address: ' Villa 4 ', mobile: ' ', notes: ' ' };
    expect(columnsToStore(draft)).toMatchObject({
      delivery_address: null,
      valid_until: '2026-03-17',
      notes: null,
    });
    expect(columnsToStore({ ...draft, delivery: 'delivery' })).toMatchObject({
      delivery_address: 'Villa 4',
      delivery_mobile: null,
    });
  });

  test('the address to correct has all the parts that the checkout stored', () => {
    const quote = stored({
      delivery_flat_no: '5',
      delivery_building_name: 'Marina Crown',
      delivery_address: 'Street 15, Dubai Marina',
      delivery_floor: '3',
      delivery_area: 'Dubai Marina',
      delivery_city: 'Dubai',
      delivery_pincode: '12345',
    });
    // Area and city already occur in the street line, and neither is named a second time.
    expect(draftOf(quote, TODAY).address).toBe('5, Marina Crown, Floor 3, Street 15, Dubai Marina, 12345');
  });

  test('another customer is not delivered to at the address of the first, unless it was typed', () => {
    const [ana, ben] = [
      { id: 'ana', name: 'Ana' },
      { id: 'ben', name: 'Ben' },
    ];
    const quote = stored({ customer_id: 'ana', delivery_address: 'Villa 4', delivery_mobile: '+971 50 1' });
    // Applies the choices one after another, each against the same stored quote, as when somebody
    // changes their mind.
    const choose = (draft: QuoteDraft, ...customers: QuoteDraft['customer'][]) =>
      customers.reduce((before, customer) => withCustomer(before, customer, quote), draft);
    const draft = draftOf(quote, TODAY);
    // A quote that is saved as a walk-in's may get its next customer on another day.
    expect(choose(draft, WALK_IN)).toMatchObject({ address: '', mobile: '' });
    expect(choose(draft, WALK_IN, ben)).toMatchObject({ customer: ben, address: '', mobile: '' });
    // Back at the quote's own customer, the stored address and number return.
    expect(choose(draft, ben, ana)).toMatchObject({ address: 'Villa 4', mobile: '+971 50 1' });
    // The address differs from the stored one and so counts as typed. The number was not touched
    // and goes with the first customer.
    expect(choose({ ...draft, address: 'Site 9' }, ben)).toMatchObject({ address: 'Site 9', mobile: '' });
  });

  test.each([
    ['Add Items', []],
    ['Missing Name', [taxed, { ...taxed, name: ' ' }]],
    ['Invalid Quantity', [{ ...taxed, quantity: 0 }]],
    [undefined, [taxed]],
  ])('is complete, or else: %s', (title, lines) => {
    // The first element of the result is the title of the message; a complete draft gives no
    // result at all.
    expect(missingIn({ ...emptyDraft(TODAY), lines: lines.map(draftLine) })?.[0]).toBe(title);
  });
});

test('only discounts above the limit need an approval', () => {
  const table: QuoteLine = { name: '', quantity: 1, unit_price: 100 };
  const rules = [{ product_id: null, category_id: null, supplier_id: null, max_discount_percent: 10 }];
  // 10 % of the last one's price are 34.995, which nobody can pay.
  const lines: QuoteLine[] = [
    ...[10, 10.01, 30].map((discount_amount) => ({ ...table, discount_amount })),
    { ...table, unit_price: 349.95, discount_amount: 35 },
  ];
  // The limit allows for rounding to a coin. With coins of 0.01 that is 0.005 points at a price of
  // 100, so 10.01 % is over, while 35 off 349.95 is about 10.0014 % and passes.
  const over = checkDiscounts(lines, new Map(), {
    policy: { rules, repLimitPercent: null },
    quote: null,
  }).violations;
  expect(over.map(({ name }) => name)).toEqual(['Line 2', 'Line 3']);
  // The positions count from 0, but the ids and the names for unnamed lines from 1. The percentage
  // is rounded, so 10.01 reads as 10 although it is over the limit.
  expect(linesToApprove(lines, [1, 2])).toMatchObject([
    { id: 'line-2', discountPercent: 10, finalPrice: 89.99 },
    { id: 'line-3', discountPercent: 30, finalPrice: 70 },
  ]);
});

describe('with a limit of 10 %', () => {
  const policy = { rules: [], repLimitPercent: 10 };
  // The cart counts its limit from the selling price, so it can allow the first and flag the second.
  const allowed = {
    name: 'Sofa',
    product_id: 'sofa',
    quantity: 1,
    unit_price: 1250,
    discount_percentage: 28,
    requires_approval: false,
  };
  // 5 % is below the form's limit of 10, so only the earlier result can flag this line.
  const flagged = { ...allowed, unit_price: 800, discount_percentage: 5, requires_approval: true };
  // Without a result on the line, a flag can only come from the approval status of the quote.
  const unmarked = { ...flagged, requires_approval: undefined };
  const unjudged = { ...unmarked, discount_percentage: 40 };
  const waits = 'pending_approval';

  // The columns are the name, the stored lines and their approval status, then the lines of the
  // draft and the status expected for them. Where units are compared, two flagged sofas exceed the
  // one that was approved.
  test.each<[string, QuoteLine[], string | null, QuoteLine[], string | null]>([
    ['what the cart allowed stays allowed', [allowed], null, [{ ...allowed, quantity: 2 }], null],
    ['until its discount is changed', [allowed], null, [{ ...allowed, discount_percentage: 29 }], waits],
    ['what the cart flagged stays flagged', [allowed, flagged], waits, [flagged], waits],
    ['until it is gone', [allowed, flagged], waits, [allowed], null],
    ['a flag holds also where no line tells of it', [unmarked], waits, [unmarked], waits],
    ['an approval outlasts other changes', [flagged], 'approved', [flagged, taxed], 'approved'],
    ['but covers no more units', [flagged], 'approved', [flagged, flagged], waits],
    ['a rejected discount is asked for again', [flagged], 'rejected', [flagged], waits],
    ['any other word flags nothing', [unmarked], 'not_required', [unmarked], null],
    ['a discount without a result is checked', [unjudged], null, [unjudged], waits],
  ])('%s', (_name, items, discount_approval_status, lines, status) => {
    const quote = stored({ items, discount_approval_status });
    expect(checkDiscounts(lines, new Map(), { policy, quote }).status).toBe(status);
  });
});
