import { supabase } from '@/app/backend/client';
import { oneOf } from '@/app/backend/joinedRow';
import { requireCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { tenantToday } from '@/app/company/tenantClock';
import type { CustomProductRecord } from '@/sales/madeToOrder/customProducts';
import { type Named, NEWEST_FIRST } from '../requests';
import { groupByVendor, type ManufacturingQueueItem as Item, priorityOf, statsOf } from './queueItems';

type Own = 'id' | 'product_id' | 'custom_product_id' | 'description' | 'quantity' | 'quantity_remaining';
type MoreOwn =
  'purchase_order_id' | 'supplier_id' | 'supplier_name' | 'delivery_status' | 'notes' | 'created_at';

type Made = Pick<CustomProductRecord, 'name' | 'cost_price' | 'selling_price' | 'specifications'>;

interface SoldLine extends Pick<Item, Own | MoreOwn> {
  name: string;
  unit_price: number | null;
  cost_price: number | null;
  purchase_order_created: boolean | null;
  sale: Pick<Item, 'customer_id' | 'expected_delivery_date'> & {
    id: string;
    order_number: string;
    order_date: string;
    customer: Named | null;
  };
  made: Made | null;
}

const COLUMNS = `id, product_id, custom_product_id, name, description, quantity, quantity_remaining, unit_price, cost_price,
  supplier_id, supplier_name, delivery_status, purchase_order_created, purchase_order_id, notes, created_at,
  sale:sales_orders!inner(id, order_number, order_date, customer_id, expected_delivery_date, status, customer:customers(id, name)),
  made:custom_products(name, cost_price, selling_price, specifications)`;

/**
 * Size, colour and instructions of a made-to-order item, as the salesperson has entered them. Where the item was sold under another name, it
 * may be another thing by now, so they say what they were entered for.
 */
function inWords(made: Made | null, soldAs: string): string | null {
  const { dimensions, color, notes } = made?.specifications ?? {};
  const words = [dimensions, color, notes].filter(Boolean).join(', ');
  const isRenamed = !!made?.name && made.name !== soldAs;
  return words && isRenamed ? `${words} (entered for ${made.name})` : words || null;
}

function itemOf(row: SoldLine, today: string): Item {
  const { name, sale: joined, purchase_order_created, ...line } = row;
  const sale = oneOf(joined) as SoldLine['sale'];
  const made = oneOf(row.made);
  return {
    ...line,
    sales_order_id: sale.id,
    sales_order_number: sale.order_number,
    sales_order_date: sale.order_date,
    customer_id: sale.customer_id,
    customer_name: oneOf(sale.customer)?.name || null,
    product_name: name,
    description: line.description || inWords(made, name),
    unit_price: made?.selling_price ?? line.unit_price ?? 0,
    cost_price: made?.cost_price ?? line.cost_price ?? 0,
    expected_delivery_date: sale.expected_delivery_date,
    has_po: !!purchase_order_created,
    priority: priorityOf(sale.expected_delivery_date, today),
  };
}

/** Every made-to-order line that a customer still wants, ordered or not, the newest first; or those of them with these ids. */
export async function getManufacturingQueue(ids?: string[]): Promise<Item[]> {
  const companyId = requireCompany();
  const rows = await readAll<SoldLine>(() => {
    const lines = supabase
      .from('sales_order_items')
      .select(COLUMNS)
      .eq('company_id', companyId)
      .not('custom_product_id', 'is', null)
      .neq('delivery_status', 'cancelled')
      .neq('sale.status', 'cancelled')
      .order('created_at', NEWEST_FIRST);
    // The ids travel in the request's address, whose length is limited. For more of them, every line is read.
    return ids && ids.length <= 100 ? lines.in('id', ids) : lines;
  });
  const today = tenantToday();
  return rows.map((row) => itemOf(row, today));
}

export const getPendingManufacturingItems = async () =>
  (await getManufacturingQueue()).filter((item) => !item.has_po);
/** No screen uses it yet. */
export const getManufacturingQueueStats = async () => statsOf(await getPendingManufacturingItems());
/** No screen uses it yet. */
export const getGroupedByVendor = async () => groupByVendor(await getPendingManufacturingItems());
