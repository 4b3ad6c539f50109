import { companyDay, tenantToday } from '@/app/company/tenantClock';
import { roundToCents } from '@/ui/amounts/money';
import { roundedSumBy } from '@/ui/amounts/sums';
import { shortMonth } from '@/ui/time/dates';
import type { CountedOrder } from '../service/customerOrders';
import type { BoughtLine, EnquiryLog, SessionActivityEntry, ShownProduct } from './entries';

export interface MonthRevenue {
  month: string;
  amount: number;
}

/** This month of the company's calendar and the five before it, oldest first. */
export function last6Months() {
  const [year = 0, month = 1] = tenantToday().split('-').map(Number);
  return Array.from({ length: 6 }, (_, index) => {
    const first = new Date(year, month - 6 + index, 1);
    return {
      key: `${first.getFullYear()}-${String(first.getMonth() + 1).padStart(2, '0')}`,
      label: shortMonth(first),
    };
  });
}

export function monthlyRevenue(
  orders: readonly Pick<CountedOrder, 'created_at' | 'grand_total'>[],
): MonthRevenue[] {
  const months = orders.map(({ created_at }) => companyDay(created_at).slice(0, 7));
  return last6Months().map(({ key, label }) => ({
    month: label,
    amount: roundedSumBy(
      orders.filter((_, index) => months[index] === key),
      ({ grand_total }) => grand_total,
    ),
  }));
}

/**
 * The session with figures that count each product once, at its highest price. When there are no logs for it, its stored figures stay,
 * which count every scan.
 */
export function countedOnce(
  session: SessionActivityEntry,
  logs: readonly EnquiryLog[],
): SessionActivityEntry {
  const highest = new Map<string, number>();
  const added = new Set<string>();
  for (const { session_id, product_id, action, unit_price_at_enquiry } of logs) {
    if (session_id !== session.id || !product_id) continue;
    highest.set(product_id, Math.max(highest.get(product_id) ?? 0, Number(unit_price_at_enquiry) || 0));
    if (action === 'added_to_bucket') added.add(product_id);
  }
  return {
    ...session,
    products_scanned: highest.size || session.products_scanned || 0,
    products_added_to_bucket: added.size || session.products_added_to_bucket || 0,
    total_enquiry_value: roundedSumBy([...highest.values()], Number) || session.total_enquiry_value || 0,
  };
}

const shown = (product: ShownProduct | null) => ({
  name: product?.name || 'Unknown',
  sku: product?.sku || null,
  image_url: product?.image_url || null,
});

interface ProductInterest extends ShownProduct {
  product_id: string;
  /** What was done with the product, such as "scanned" or "added_to_bucket", each once. */
  actions: string[];
}

/**
 * The ten products that interested the customer most, judged by how many different things were done with them. Among equals the latest
 * comes first.
 */
export function productInterests(logs: readonly EnquiryLog[]): ProductInterest[] {
  const interests = new Map<string, ProductInterest>();
  for (const { product_id, products, action } of logs) {
    if (!product_id) continue;
    const interest: ProductInterest = interests.get(product_id) ?? {
      product_id,
      ...shown(products),
      actions: [],
    };
    if (!interest.actions.includes(action)) interest.actions.push(action);
    interests.set(product_id, interest);
  }
  return [...interests.values()].sort((one, other) => other.actions.length - one.actions.length).slice(0, 10);
}

interface TopPurchasedProduct extends ShownProduct {
  /** For a made-to-order line its name. */
  product_id: string;
  total_qty: number;
  total_revenue: number;
}

export function topProducts(lines: readonly Omit<BoughtLine, 'id'>[]): TopPurchasedProduct[] {
  const products = new Map<string, TopPurchasedProduct>();
  for (const line of lines) {
    const product_id = line.product_id || line.name || '';
    const product = products.get(product_id) ?? {
      product_id,
      ...shown(line),
      total_qty: 0,
      total_revenue: 0,
    };
    product.total_qty = roundToCents(product.total_qty + (line.quantity ?? 0));
    product.total_revenue = roundToCents(product.total_revenue + (line.final_price ?? 0));
    products.set(product_id, product);
  }
  return [...products.values()].sort((one, other) => other.total_revenue - one.total_revenue).slice(0, 8);
}
