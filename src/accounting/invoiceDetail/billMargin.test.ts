/*
 * Checks the rules for cost, availability and totals on one made-up order line, which each case
 * changes only where it matters. The expected figures can be worked out by hand from that line, so
 * a change to its defaults shifts most of them.
 */
import { normalizeOtherCharges } from '../invoices/otherCharges';
import { buildItemInsight, type SoldLine, summarizeBillMargin } from './billMargin';
import { deriveInvoiceTotals } from './invoiceTotals';

/**
 * Without a taxable_amount the revenue is 525 - 25 = 500. The cast allows the other fields to stay
 * unset.
 */
const line = (facts: Partial<SoldLine> = {}) =>
  ({
    id: 'line',
    name: 'Sofa',
    quantity: 5,
    unit_price: 100,
    final_price: 525,
    tax_amount: 25,
    product_id: 'sofa',
    ...facts,
  }) as SoldLine;
const bought = { purchase_order_item_id: 'po' };

// Three sofas are in stock. With 2 of 5 delivered, 3 are still needed and that is enough; with 1
// delivered, 4 are needed and it isn't. The first case also shows that delivery outranks a custom
// line that was never procured.
test.each([
  ['delivered', { quantity_delivered: 5, product_id: null, custom_product_id: 'made' }],
  ['not_procured', { product_id: null, custom_product_id: 'made' }],
  ['not_received', { purchase_order_created: true }],
  ['received', { purchase_order_created: true, goods_received: true }],
  ['in_stock', { quantity_delivered: 2 }],
  ['insufficient_stock', { quantity_delivered: 1 }],
  ['unknown', { product_id: 'lamp' }],
])('a line is %s', (availability, facts) => {
  expect(buildItemInsight(line(facts), { sofa: 3 }).availability).toBe(availability);
});

test('the best known cost counts, and lines without one stay out of the margin', () => {
  const costs = { po: { unit_price: 60, actual_unit_price: 70 } };
  const items = [
    buildItemInsight(line({ ...bought, cost_price: 50 }), {}, costs),
    buildItemInsight(
      line({ ...bought, cost_price: 50 }),
      {},
      { po: { unit_price: 60, actual_unit_price: null } },
    ),
    buildItemInsight(line({ cost_price: 50 }), {}),
    buildItemInsight(line(), {}),
  ];
  expect(items.map((item) => [item.costStage, item.cost])).toEqual([
    ['billed', 350],
    ['po', 300],
    ['estimate', 250],
    ['estimate', null],
  ]);
  // The margins are 150, 200 and 250, together 600 of 1500, or 40%. At the catalogue cost each of
  // the three lines would earn 250, hence 50%. The fourth line adds only revenue.
  expect(summarizeBillMargin(items)).toMatchObject({
    revenue: 2000,
    margin: 600,
    marginPct: 40,
    estimateMarginPct: 50,
    itemsMissingCost: 1,
    itemsWithActualCost: 2,
  });
});

test('an invoice adds up from its lines and the charges of its order', () => {
  // The blank label gets a general name, 7.125 is rounded up, and the zero charge and the bare
  // text are dropped.
  const charges = [{ label: ' ', amount: '7.125' }, { label: 'Crane', amount: 0 }, 'none'];
  expect(normalizeOtherCharges(charges)).toEqual([{ label: 'Other charges', amount: 7.13 }]);
  const order = {
    waived_amount: 10,
    freight_charges: 50,
    insurance_charges: 0,
    order_other_charges: charges,
  };
  // The total is 500 - 20 + 25 - 10 + 50 + 7.13 = 552.13. Subtotal and tax are 0 here, so gross
  // and tax must come from the line.
  const invoice = { subtotal: 0, discount_amount: 20, tax_amount: 0, total: 552.13 };
  expect(deriveInvoiceTotals([line()], invoice, order)).toMatchObject({
    gross: 500,
    discount: 20,
    tax: 25,
    reconciles: true,
  });
});
