/*
 * Turns the purchase plans of both demo companies into orders, order lines, receipts and receipt
 * lines, and then books the received goods into stock. The plans are numbered by age, orderOf and
 * receiptOf build the rows in memory, and the inserts go from parents to children. BOOK_THE_GOODS
 * then runs in the database over the inserted rows and brings sold lines, order lines, movements
 * and shelves into line with the receipts. The sales order items that the plans point to must
 * exist before this runs.
 */
import type { Database } from '../../server/postgres/database';
import type { CompanyName } from '../company/companies';
import { day, moment } from '../days';
import { TAX_RATE } from '../goods/lookups';
import { demoId } from '../ids';
import { type Delivery, madeToOrder, type Plan, restocking } from './purchasePlans';

/**
 * The ids text goes in front of the demo ids of a company, and whether it is empty also decides
 * the warehouse and the approver in orderOf. Thanks to satisfies, the names keep their literal
 * types and can index TAX_RATE.
 */
const COMPANIES = [
  { name: 'oasis', ids: '', currency: 'AED', buyer: 'farah', keeper: 'tariq' },
  { name: 'meridian', ids: 'meridian:', currency: 'INR', buyer: 'arjun', keeper: 'arjun' },
] satisfies ({ name: CompanyName } & Record<string, string>)[];

type Company = (typeof COMPANIES)[number];

/**
 * Pads to at least four digits: 7 becomes 0007, while 12345 stays as it is.
 */
const padded = (number: number) => String(number).padStart(4, '0');

/** Orders and receipts in every state. Their goods enter stock through the same procedures as a phone's. */
export async function seedPurchasing(db: Database) {
  for (const company of COMPANIES) {
    const companyId = demoId(`company:${company.name}`);
    const plans = [...(await madeToOrder(db, companyId)), ...(await restocking(db, companyId))];
    // The oldest plan gets number 1, so numbers rise with time. The number also goes into the
    // order's demo id, so a plan added in the middle changes the ids of all later orders.
    const orders = plans
      .sort((one, other) => other.daysAgo - one.daysAgo)
      .map((plan, index) => orderOf(company, plan, index + 1));
    // Receipts are numbered by the age of the delivery across all orders, not order by order. A
    // late second delivery of order 1 can therefore have a higher number than the first delivery
    // of order 5.
    const receipts = orders
      .flatMap((order) => order.deliveries.map((delivery) => ({ order, delivery })))
      .sort((one, other) => other.delivery.daysAgo - one.delivery.daysAgo)
      .map(({ order, delivery }, index) => receiptOf(company, order, delivery, index + 1));
    // The four inserts follow the references: lines name their order, receipts name an order, and
    // receipt lines name both a receipt and an order line.
    await db.insert(
      'purchase_orders',
      orders.map(({ row }) => row),
    );
    await db.insert(
      'purchase_order_items',
      orders.flatMap(({ lines }) => lines),
    );
    await db.insert(
      'goods_receipts',
      receipts.map(({ row }) => row),
    );
    await db.insert(
      'goods_receipt_items',
      receipts.flatMap(({ lines }) => lines),
    );
  }
  // Runs once, after both companies are in. The script doesn't filter by company, so inside the
  // loop it would book the receipts of the first company a second time.
  await db.exec(BOOK_THE_GOODS);
}

function orderOf(
  company: Company,
  { status, daysAgo, supplier_id, lines, deliveries }: Plan,
  number: number,
) {
  const id = demoId(`${company.ids}purchase order:${number}`);
  // With lines of 2 at 500 and 1 at 300 the subtotal is 1300. A tax rate of 5 percent then gives a
  // tax of 65 and a total of 1365.
  const subtotal = lines.reduce((sum, line) => sum + line.quantity * line.unit_price, 0);
  const tax_percent = TAX_RATE[company.name];
  const total_amount = (subtotal * (100 + tax_percent)) / 100;
  // Only these two states get an approver and a time, which is 09:30 on the day after the order.
  const isDecided = status === 'approved' || status === 'rejected';
  const isComplete = status === 'received' || status === 'closed';
  // Adds the order number as milliseconds, so order 7 is created 7 ms after 11:00. Orders of the
  // same day thus keep distinct times in the order of their numbers.
  const created_at = new Date(Date.parse(moment(daysAgo, '11:00')) + number).toISOString();
  // The goods are expected on the day of the first delivery, or 21 days after the order if none is
  // planned: an order made 5 days ago expects them in 16 days. The received date comes from the
  // last delivery and is set only for a complete order.
  const row = {
    id,
    company_id: demoId(`company:${company.name}`),
    po_number: `PO-${padded(number)}`,
    supplier_id,
    warehouse_id: demoId(company.ids ? `${company.ids}warehouse:1` : 'warehouse:2'),
    order_date: day(daysAgo),
    expected_date: day(deliveries[0]?.daysAgo ?? daysAgo - 21),
    received_date: isComplete ? day(deliveries.at(-1)?.daysAgo ?? 0) : null,
    status,
    payment_status: status === 'closed' ? 'paid' : 'unpaid',
    currency: company.currency,
    subtotal,
    tax_amount: (subtotal * tax_percent) / 100,
    total_amount,
    amount_paid: status === 'closed' ? total_amount : 0,
    notes: number % 3 ? null : 'Please call the warehouse a day before delivery.',
    approved_by: isDecided ? demoId(company.ids ? 'user:arjun' : 'user:layla') : null,
    approved_at: isDecided ? moment(daysAgo - 1, '09:30') : null,
    created_by: demoId(`user:${company.buyer}`),
    created_at,
    updated_at: created_at,
  };
  // Receipt lines refer to these ids, so they are made here and not left to the database. They are
  // built from the order number and the place of the line, starting at 1.
  const numbered = lines.map((line, index) => ({
    ...line,
    id: demoId(`${company.ids}purchase order:${number}:line:${index + 1}`),
    purchase_order_id: id,
    tax_percent,
  }));
  return { row, lines: numbered, deliveries };
}

function receiptOf(company: Company, order: ReturnType<typeof orderOf>, delivery: Delivery, number: number) {
  const { company_id, supplier_id, warehouse_id } = order.row;
  const { status, daysAgo } = delivery;
  const id = demoId(`${company.ids}goods receipt:${number}`);
  const keeper = demoId(`user:${company.keeper}`);
  const created_at = moment(daysAgo, '09:15');
  // Receipts in other states keep their lines pending, without an inspector or a time.
  const isInspected = ['approved', 'billed', 'rejected'].includes(status);
  const row = {
    id,
    company_id,
    grn_number: `GRN-${day(daysAgo).slice(0, 4)}-${padded(number)}`,
    purchase_order_id: order.row.id,
    supplier_id,
    warehouse_id,
    receipt_date: day(daysAgo),
    status,
    created_by: keeper,
    created_at,
  };
  // Each line arrives in the same share. If 6 are ordered, the share is 0.5 and 1 is rejected,
  // then 3 are received, 2 accepted, and the verdict is partial. A rejected receipt refuses all
  // that came; otherwise only the first line carries the rejected pieces, which must not exceed
  // what it received, or the accepted quantity turns negative.
  const lines = order.lines.map((line, index) => {
    const received = line.quantity * delivery.share;
    const rejected = status === 'rejected' ? received : index ? 0 : (delivery.rejected ?? 0);
    const verdict = rejected === received ? 'failed' : rejected ? 'partial' : 'passed';
    return {
      company_id,
      goods_receipt_id: id,
      purchase_order_item_id: line.id,
      product_id: line.product_id ?? null,
      custom_product_id: line.custom_product_id ?? null,
      sales_order_item_id: line.sales_order_item_id ?? null,
      description: line.description,
      ordered_qty: line.quantity,
      received_qty: received,
      accepted_qty: received - rejected,
      rejected_qty: rejected,
      rejection_reason: rejected ? 'Damaged in Transit' : null,
      unit_cost: line.unit_price,
      warehouse_id,
      qa_status: isInspected ? verdict : 'pending',
      inspected_by: isInspected ? keeper : null,
      inspected_at: isInspected ? moment(daysAgo, '15:00') : null,
    };
  });
  return { row, lines };
}

/**
 * The order of the statements matters. The first links sold lines to their purchase and sets
 * received_qty to 0; run after the receiving, it would wipe the received quantities. Receiving
 * skips drafts and lines with nothing accepted, and a line without product_id goes the custom way.
 * Order lines are then set to the accepted sum: 5 of 6 is partial, 6 is received. Movements are
 * found by their note, which must read "Received on" and the receipt number, and take the time of
 * the receipt. Shelves come last because they copy those corrected times.
 */
const BOOK_THE_GOODS = `
  update sales_order_items sold set purchase_order_created = true, purchase_order_id = purchase.id,
    purchase_order_item_id = line.id, po_created_at = purchase.created_at, goods_received = false, received_qty = 0
  from purchase_order_items line join purchase_orders purchase on purchase.id = line.purchase_order_id
  where line.sales_order_item_id = sold.id;

  select case when line.product_id is null
    then receive_custom_product(line.company_id, goods_receipt_id, line.purchase_order_item_id, line.custom_product_id, sold.id,
      sold.order_id, line.warehouse_id, accepted_qty, unit_cost, receipt.created_by)
    else receive_regular_product(line.company_id, goods_receipt_id, line.purchase_order_item_id, line.product_id,
      line.warehouse_id, accepted_qty, unit_cost, receipt.created_by) end
  from goods_receipt_items line join goods_receipts receipt on receipt.id = goods_receipt_id
  left join sales_order_items sold on sold.id = line.sales_order_item_id
  where receipt.status <> 'draft' and accepted_qty > 0 order by receipt.created_at;

  update purchase_order_items line
  set received_quantity = arrived.quantity, status = case when arrived.quantity < line.quantity then 'partial' else 'received' end
  from (
    select purchase_order_item_id, sum(accepted_qty) as quantity
    from goods_receipt_items join goods_receipts receipt on receipt.id = goods_receipt_id
    where receipt.status <> 'draft' and accepted_qty > 0 group by 1
  ) arrived
  where line.id = purchase_order_item_id;

  update inventory_movements moved set created_at = receipt.created_at from goods_receipts receipt
  where moved.company_id = receipt.company_id and moved.notes = 'Received on ' || grn_number;
  update warehouse_stock shelf set last_movement_at = moved.at
  from (select product_id, warehouse_id, max(created_at) as at from inventory_movements
        where reference_type = 'goods_receipt' group by 1, 2) moved
  where shelf.product_id = moved.product_id and shelf.warehouse_id = moved.warehouse_id;`;
