/*
 * Defines figures on orders, invoices, stock and deliveries as data: each entry carries a label, a
 * meaning, a unit, a permission and the SQL that selects its records. Most are built by `counting`
 * from a record kind and a condition, while low stock writes its own query because it has to add
 * up warehouses first. Nothing runs here; `makeClaim` puts the SQL into its statement, which
 * supplies the row `asked` that the conditions read.
 */
import { DELIVERY, INVOICE, inPeriod, ORDER } from '../recordKinds';
import type { ClaimKind } from './claims';
import { counting } from './counting';

/**
 * Ends the meaning of both `sales` and `orders`, so it must read well after “The totals, with tax,
 * of the” and after “The”.
 */
const PLACED = 'orders dated in the period. Cancelled orders are left out.';

/** Invoices by what is left to pay on them, credit notes and overpaid ones too, as the finance hub adds them up. */
const OWED = {
  ...INVOICE,
  day: 'r.due_date',
  amount: 'r.balance_due',
  counts: 'internal.invoice_counts(r.status)',
};

export const CLAIM_KINDS = {
  sales: counting(ORDER, 'Sales', `The totals, with tax, of the ${PLACED}`, inPeriod(ORDER), 'money'),
  orders: counting(ORDER, 'Orders', `The ${PLACED}`, inPeriod(ORDER)),
  receivables: counting(
    OWED,
    'Still to collect',
    'What is left to pay on the invoices, after payments and waivers.',
    'r.balance_due <> 0',
    'money',
  ),
  overdue: counting(
    OWED,
    'Overdue',
    'What is left to pay on the open invoices whose due date has passed.',
    'internal.invoice_is_late(r.status, r.due_date, today)',
    'money',
  ),
  lowStock: {
    label: 'Products low on stock',
    basis:
      "The inventory's alerts: products whose stock on hand, over all warehouses, is at or below their own threshold.",
    unit: 'count',
    screen: 'inventory',
    records: `
      select product.name, null::date, product.sku, coalesce(on_hand, 0), 'products', product.id
      from asked join products product using (company_id) left join (
        select product_id, sum(quantity_on_hand) as on_hand from asked join warehouse_stock using (company_id) group by 1
      ) stock on stock.product_id = product.id
      where not product.is_deleted and coalesce(on_hand, 0) <= coalesce(product.low_stock_threshold, 0)`,
  },
  openDeliveries: counting(
    DELIVERY,
    'Open deliveries',
    'Delivery notes that are waiting, assigned or on the road.',
    DELIVERY.open,
  ),
  lateDeliveries: counting(
    DELIVERY,
    'Late deliveries',
    'Open delivery notes whose delivery date has passed.',
    `${DELIVERY.open} and r.delivery_date < today`,
  ),
} satisfies Record<string, ClaimKind>;
