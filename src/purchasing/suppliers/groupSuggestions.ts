/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { requireCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { formatCurrency } from '@/ui/amounts/money';
import { sumBy } from '@/ui/amounts/sums';
import { groupedBy } from '@/ui/list/groupedBy';
import { quantityOf } from '../quantities';
import { getSuppliersWithStats, type SupplierWithStats } from './supplierStats';

interface SoldLine {
  id: string;
  supplier_id: string;
  quantity: number | null;
  final_price: number | null;
  created_at: string;
}

interface VendorSalesStats {
  totalSales: number;
  totalQuantity: number;
  /** Sold lines, not orders. */
  orderCount: number;
  /** Of the last 30 days. */
  recentSales: number;
  /**
   * Per sold line, like `orderCount`: three lines of 10 in one order give 30 / 3 = 10. It is 0 for
   * a supplier without lines.
   */
  avgOrderValue: number;
}

type Vendor = SupplierWithStats & { stats: VendorSalesStats };

/**
 * Highest first, without those at zero. `filter` makes a new array, so the sort leaves the
 * caller's list in its order.
 */
const ranked = (vendors: Vendor[], figure: keyof VendorSalesStats) =>
  vendors
    .filter(({ stats }) => stats[figure] > 0)
    .sort((one, other) => other.stats[figure] - one.stats[figure]);

const topBy = (figure: keyof VendorSalesStats) => (vendors: Vendor[]) => {
  const candidates = ranked(vendors, figure);
  // Rounding up means that even one candidate yields a member: 4 give 0.6 and so 1, 20 give 3, and
  // none give 0. The share is of the candidates still left with a figure above zero, not of all
  // suppliers.
  return candidates.slice(0, Math.ceil((15 * candidates.length) / 100));
};

/**
 * An empty group has no last member, so the amount falls back to 0. Cents are rounded off: 1500.4
 * is shown as 1,500.00.
 */
const money = (amount = 0) => formatCurrency(Math.round(amount));

/**
 * The suggested groups, in order: a supplier joins the first one that fits. `criteria` describes the limit by the group's last
 * member.
 */
const GROUPS = [
  {
    id: 'internal-mfg',
    name: 'Internal Manufacturing',
    code: 'INT-MFG',
    description: 'In-house manufacturing units',
    icon: 'HiOutlineOfficeBuilding',
    color: 'purple',
    take: (vendors) => vendors.filter((vendor) => vendor.supplier_type === 'internal_manufacturing'),
    criteria: () => 'Type: Internal Manufacturing',
  },
  {
    id: 'top-revenue',
    name: 'Top Revenue Generators',
    code: 'TOP-REV',
    description: 'Vendors contributing the highest revenue (top 15%)',
    icon: 'HiOutlineTrendingUp',
    color: 'emerald',
    take: topBy('totalSales'),
    criteria: (last) => `Sales > ${money(last?.totalSales)}`,
  },
  {
    id: 'high-volume',
    name: 'High Volume Suppliers',
    code: 'HIGH-VOL',
    description: 'Vendors with highest item quantity sold',
    icon: 'HiOutlineCube',
    color: 'blue',
    take: topBy('totalQuantity'),
    criteria: (last) => `Qty > ${last?.totalQuantity ?? 0} items`,
  },
  {
    id: 'premium-suppliers',
    name: 'Premium Suppliers',
    code: 'PREMIUM',
    description: 'Vendors with highest average order value',
    icon: 'HiOutlineStar',
    color: 'amber',
    take: topBy('avgOrderValue'),
    criteria: (last) => `Avg Order > ${money(last?.avgOrderValue)}`,
  },
  {
    id: 'frequent-partners',
    name: 'Frequent Partners',
    code: 'FREQUENT',
    description: 'Vendors with repeat orders (reliable business)',
    icon: 'HiOutlineRefresh',
    color: 'cyan',
    // Two sold lines are enough, even within one sales order.
    take: (vendors) => ranked(vendors, 'orderCount').filter(({ stats }) => stats.orderCount >= 2),
    // The list is ranked, so the last member has the lowest count; an empty group shows the
    // minimum of 2.
    criteria: (last) => `${last?.orderCount ?? 2}+ orders`,
  },
  {
    id: 'zero-sales',
    name: 'Zero Sales',
    code: 'ZERO',
    description: 'Vendors with no sales or stock movement',
    icon: 'HiOutlineExclamationCircle',
    color: 'red',
    // Goods given away at price 0 also leave a supplier here, unless its quantity already put it
    // in the volume group.
    take: (vendors) => vendors.filter(({ stats }) => stats.totalSales === 0),
    criteria: () => 'No sales recorded',
  },
] satisfies {
  /**
   * `take` has to return the very objects it was given, because members are removed from the rest
   * by identity.
   */
  take: (vendors: Vendor[]) => Vendor[];
  criteria: (last?: VendorSalesStats) => string;
  /**
   * Lets the display fields through unchecked. `satisfies` still keeps their exact types for the
   * result.
   */
  [look: string]: unknown;
}[];

function salesStatsOf(lines: SoldLine[], recentFrom: number): VendorSalesStats {
  const totalSales = sumBy(lines, (line) => line.final_price);
  return {
    totalSales,
    totalQuantity: quantityOf(lines, (line) => line.quantity),
    orderCount: lines.length,
    recentSales: sumBy(lines, (line) => (Date.parse(line.created_at) >= recentFrom ? line.final_price : 0)),
    avgOrderValue: totalSales / (lines.length || 1),
  };
}

/** Sorts the suppliers into six groups by what was sold of their goods; nobody is in two. */
export async function getVendorGroupSuggestions() {
  const [suppliers, sold] = await Promise.all([
    getSuppliersWithStats(),
    readAll<SoldLine>(() =>
      supabase
        .from('sales_order_items')
        .select('id, supplier_id, quantity, final_price, created_at')
        .eq('company_id', requireCompany())
        .not('supplier_id', 'is', null),
    ),
  ]);
  // `setDate` returns milliseconds, which compare directly with `Date.parse`, and it steps back
  // over a month's start by itself.
  const recentFrom = new Date().setDate(new Date().getDate() - 30);
  const linesOf = groupedBy(sold, (line) => line.supplier_id);
  // Everyone not yet in a group. It shrinks with each one, so the order of GROUPS decides who goes
  // where.
  let left: Vendor[] = suppliers.map((supplier) => ({
    ...supplier,
    stats: salesStatsOf(linesOf.get(supplier.id) ?? [], recentFrom),
  }));
  // The callback changes `left`, so the groups must run one after another. A supplier whose only
  // sale is too small for the rankings stays in `left` at the end and is in no group.
  return GROUPS.map(({ take, criteria, ...look }) => {
    const vendors = take(left);
    const taken = new Set(vendors);
    left = left.filter((vendor) => !taken.has(vendor));
    // The group's average is the mean of its members' averages, so each supplier weighs the same
    // however much it sold: 700 and 10 give 355. An empty group gets 0.
    return {
      ...look,
      criteria: criteria(vendors.at(-1)?.stats),
      vendors,
      totalSales: sumBy(vendors, ({ stats }) => stats.totalSales),
      totalQuantity: quantityOf(vendors, ({ stats }) => stats.totalQuantity),
      avgOrderValue: sumBy(vendors, ({ stats }) => stats.avgOrderValue) / (vendors.length || 1),
    };
  });
}

/**
 * Derived from the function, so a field added to the result or to GROUPS shows up here by itself.
 */
export type VendorGroupSuggestion = Awaited<ReturnType<typeof getVendorGroupSuggestions>>[number];
