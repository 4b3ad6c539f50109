import { daysBetween } from '@/app/company/tenantClock';
import { sumBy } from '@/ui/amounts/sums';
import { quantityOf } from '../quantities';

type Priority = 'high' | 'medium' | 'low';

/** A made-to-order line of a customer's order, whose goods purchasing has to order from a supplier. */
export interface ManufacturingQueueItem {
  id: string;
  sales_order_id: string;
  sales_order_number: string;
  sales_order_date: string;
  customer_id: string | null;
  customer_name: string | null;
  product_id: string | null;
  custom_product_id: string;
  product_name: string;
  description: string | null;
  quantity: number;
  /** How much is still to be ordered: costs and totals are worked out from this, not from `quantity`. */
  quantity_remaining: number;
  unit_price: number;
  cost_price: number;
  supplier_id: string | null;
  supplier_name: string | null;
  expected_delivery_date: string | null;
  delivery_status: string;
  purchase_order_id: string | null;
  has_po: boolean;
  priority: Priority;
  notes: string | null;
  created_at: string;
}

type Items = readonly ManufacturingQueueItem[];

export function priorityOf(expectedDate: string | null, today: string): Priority {
  if (!expectedDate) return 'low';
  const days = daysBetween(today, expectedDate);
  return days <= 7 ? 'high' : days <= 30 ? 'medium' : 'low';
}

export const costOf = (item: ManufacturingQueueItem) => item.quantity_remaining * item.cost_price;

export const suppliersOf = (items: Items) => [...new Set(items.flatMap((item) => item.supplier_id || []))];

export const statsOf = (items: Items) => ({
  totalItems: items.length,
  totalQuantity: quantityOf(items, (item) => item.quantity_remaining),
  totalValue: sumBy(items, costOf),
  itemsWithoutVendor: items.filter((item) => !item.supplier_id).length,
  highPriority: items.filter((item) => item.priority === 'high').length,
  vendorCount: suppliersOf(items).length,
});

export type ManufacturingQueueStats = ReturnType<typeof statsOf>;

interface ManufacturingVendorGroup {
  vendor_id: string | null;
  vendor_name: string;
  items: ManufacturingQueueItem[];
  /** A quantity, not a count of lines. */
  total_items: number;
  total_value: number;
}

/** Groups the items by supplier, the group with the largest value first. */
export function groupByVendor(items: Items): ManufacturingVendorGroup[] {
  return [...new Set(items.map((item) => item.supplier_id))]
    .map((vendor_id) => {
      const own = items.filter((item) => item.supplier_id === vendor_id);
      const { totalQuantity, totalValue } = statsOf(own);
      const vendor_name = own[0]?.supplier_name || 'Unassigned';
      return { vendor_id, vendor_name, items: own, total_items: totalQuantity, total_value: totalValue };
    })
    .sort((first, second) => second.total_value - first.total_value);
}

export interface OrderCosts {
  shipping_cost?: number;
  /** An amount, not a percentage. */
  discount_amount?: number;
  /** In percent, by the item's id. */
  itemTaxRates?: Record<string, number>;
}

/** The totals of a purchase order of these items. Tax is worked out before the discount, and nothing is rounded. */
export function orderTotals(
  items: Items,
  { shipping_cost = 0, discount_amount = 0, itemTaxRates }: OrderCosts,
) {
  const subtotal = sumBy(items, costOf);
  const tax_amount = sumBy(items, (item) => (costOf(item) * (itemTaxRates?.[item.id] ?? 0)) / 100);
  const total_amount = subtotal - discount_amount + tax_amount + shipping_cost;
  return { subtotal, tax_amount, discount_amount, shipping_cost, total_amount };
}
