import type { ClaimKind } from './claims';

const orders = `
  select concat_ws(' · ', sale.order_number, customer.name), sale.order_date, sale.order_number, sale.grand_total,
    'sales_orders', sale.id
  from asked join sales_orders sale using (company_id) left join customers customer on customer.id = sale.customer_id
  where sale.order_date between first_day and last_day and sale.status not in ('draft', 'cancelled')
    and (owner_id is null or owner_id in (sale.sales_representative_id, sale.created_by))`;

const openInvoices = `
  select concat_ws(' · ', invoice_number, customer_name), due_date, invoice_number, balance_due, 'invoices', id
  from asked join invoices using (company_id)
  where status in ('unpaid', 'partial', 'overdue') and balance_due > 0 and (owner_id is null or owner_id = created_by)`;

const openDeliveries = `
  select concat_ws(' · ', note.dn_number, customer.name), note.delivery_date, note.dn_number, null, 'delivery_notes', note.id
  from asked join delivery_notes note using (company_id) left join customers customer on customer.id = note.customer_id
  where note.status in ('pending', 'ready', 'assigned', 'in_transit') and (owner_id is null or owner_id = note.driver_id)`;

export const CLAIM_KINDS = {
  sales: {
    label: 'Sales',
    basis:
      'The totals, with tax, of the orders dated in the period. Drafts and cancelled orders are left out.',
    unit: 'money',
    screen: 'orders',
    records: orders,
  },
  orders: {
    label: 'Orders',
    basis: 'The orders dated in the period. Drafts and cancelled orders are left out.',
    unit: 'count',
    screen: 'orders',
    records: orders,
  },
  receivables: {
    label: 'Still to collect',
    basis: 'What is left to pay on the open invoices, after payments and waivers.',
    unit: 'money',
    screen: 'invoices',
    records: openInvoices,
  },
  overdue: {
    label: 'Overdue',
    basis: 'What is left to pay on the open invoices whose due date has passed.',
    unit: 'money',
    screen: 'invoices',
    records: `${openInvoices} and (due_date < today or status = 'overdue')`,
  },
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
  openDeliveries: {
    label: 'Open deliveries',
    basis: 'Delivery notes that are waiting, assigned or on the road.',
    unit: 'count',
    screen: 'deliveries',
    records: openDeliveries,
  },
  lateDeliveries: {
    label: 'Late deliveries',
    basis: 'Open delivery notes whose delivery date has passed.',
    unit: 'count',
    screen: 'deliveries',
    records: `${openDeliveries} and note.delivery_date < today`,
  },
} satisfies Record<string, ClaimKind>;
