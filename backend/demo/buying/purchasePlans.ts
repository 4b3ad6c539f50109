import type { GoodsReceiptStatus, PurchaseOrderStatus } from '@/purchasing/records';
import type { Database } from '../../server/postgres/database';
import { chance } from '../chance';

interface PlannedLine {
  product_id?: string;
  custom_product_id?: string;
  sales_order_item_id?: string;
  description: string;
  sku?: string;
  quantity: number;
  unit_price: number;
}

export interface Delivery {
  status: GoodsReceiptStatus;
  daysAgo: number;
  /** Of each line's ordered quantity. */
  share: number;
  /** Pieces of the first line that were sent back. */
  rejected?: number;
}

/** An order and what became of it. */
export interface Plan {
  status: PurchaseOrderStatus;
  daysAgo: number;
  supplier_id: string;
  lines: PlannedLine[];
  deliveries: Delivery[];
}

const whole = (status: GoodsReceiptStatus, daysAgo: number): Delivery => ({ status, daysAgo, share: 1 });

const RESTOCKING: [status: PurchaseOrderStatus, daysAgo: number, ...deliveries: Delivery[]][] = [
  ['closed', 58, whole('billed', 36)],
  ['received', 45, whole('approved', 12)],
  ['received', 40, { ...whole('billed', 24), share: 0.5 }, { ...whole('approved', 8), share: 0.5 }],
  ['partial', 33, { ...whole('approved', 6), rejected: 1 }],
  ['received', 30, whole('approved', 4)],
  ['received', 26, whole('pending_qc', 5)],
  ['ordered', 24, whole('rejected', 9)],
  ['cancelled', 22],
  ['partial', 20, { ...whole('partial', 2), share: 0.5 }],
  ['received', 18, whole('pending_qc', 1)],
  ['rejected', 15],
  ['confirmed', 12, { ...whole('draft', 0), share: 0.5 }],
  ['sent', 8],
  ['approved', 5],
  ['pending', 2],
  ['draft', 1],
];

/** Orders of catalogue goods, each from one supplier. They are products that were last counted before any of this arrived. */
export async function restocking(db: Database, companyId: string): Promise<Plan[]> {
  const suppliers = await db.query<{ supplier_id: string; goods: Omit<PlannedLine, 'quantity'>[] }>(
    `select supplier_id, jsonb_agg(jsonb_build_object(
       'product_id', product.id, 'description', product.name, 'sku', sku, 'unit_price', cost_price) order by sku desc) as goods
     from products product
     join warehouse_stock shelf on shelf.product_id = product.id
     join warehouses warehouse on warehouse.id = shelf.warehouse_id and warehouse.is_default
     where product.company_id = $1 and product.status = 'active' and not is_kit and quantity_on_hand > 0
       and last_movement_at < now() - interval '40 days'
     group by supplier_id having count(*) > 2 order by supplier_id`,
    [companyId],
  );
  const draw = chance(`restocking of ${companyId}`);
  return RESTOCKING.flatMap(([status, daysAgo, ...deliveries], index) => {
    const supplier = suppliers[index % suppliers.length];
    if (!supplier) return [];
    const lines = supplier.goods
      .slice(0, draw.whole(2, 3))
      .map((good) => ({ ...good, quantity: draw.pick([2, 4, 4, 6, 10]) }));
    return { status, daysAgo, supplier_id: supplier.supplier_id, lines, deliveries };
  });
}

/** What was bought for customers' orders that have come far enough. The other made-to-order lines wait in the queue. */
export async function madeToOrder(db: Database, companyId: string): Promise<Plan[]> {
  const sold = await db.query<{ supplier_id: string; age: number; stage: string; line: PlannedLine }>(
    `select line.supplier_id, current_date - sale.order_date as age,
       case when line.purchase_order_created then 'delivered' else sale.status end as stage,
       jsonb_build_object('custom_product_id', custom_product_id, 'sales_order_item_id', line.id, 'description', name,
         'quantity', quantity, 'unit_price', cost_price) as line
     from sales_order_items line join sales_orders sale on sale.id = line.order_id
     where line.company_id = $1 and custom_product_id is not null and (line.purchase_order_created or sale.status = 'ready')
     order by sale.order_number`,
    [companyId],
  );
  return sold.map(({ supplier_id, age, stage, line }) => {
    const isSettled = stage === 'delivered';
    return {
      status: isSettled ? 'closed' : 'received',
      daysAgo: age,
      supplier_id,
      lines: [line],
      deliveries: [whole(isSettled ? 'billed' : 'approved', Math.max(age - 4, 1))],
    };
  });
}
