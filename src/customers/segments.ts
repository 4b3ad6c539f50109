import { DAY_MS, utcDaysAgo } from '@/app/company/tenantClock';
import type { Look } from '@/ui/cards/LookBadge';
import type { CustomerRecord, CustomerSegment } from './records';

export const SEGMENT_LOOKS: Readonly<Record<CustomerSegment, Look>> = {
  new: { label: 'New', icon: 'star', color: '#6366F1', background: '#EEF2FF' },
  regular: { label: 'Regular', icon: 'user', color: '#3B82F6', background: '#DBEAFE' },
  vip: { label: 'VIP', icon: 'award', color: '#F59E0B', background: '#FEF3C7' },
  inactive: { label: 'Inactive', icon: 'clock', color: '#6B7280', background: '#F3F4F6' },
  blacklisted: { label: 'Blacklisted', icon: 'slash', color: '#EF4444', background: '#FEE2E2' },
};

const HIGH_VALUE = 50_000;
const DORMANT_DAYS = 90;
const FREQUENT_ORDERS = 10;

type Buying = Partial<Pick<CustomerRecord, 'total_orders' | 'total_spent' | 'last_order_date'>>;

/** Whole days. A date without a time counts from its midnight in UTC. */
export const daysSinceOrder = ({ last_order_date }: Buying) =>
  last_order_date ? Math.floor((Date.now() - Date.parse(last_order_date)) / DAY_MS) : null;

const isHighValue = ({ total_spent = 0 }: Buying) => total_spent > HIGH_VALUE;
const isDormant = (customer: Buying) => (daysSinceOrder(customer) ?? 0) > DORMANT_DAYS;

function segmentByOrders(customer: Buying): CustomerSegment {
  if (customer.total_orders === 0) return 'new';
  if (isHighValue(customer)) return 'vip';
  return isDormant(customer) ? 'inactive' : 'regular';
}

/** The segment that the customer list shows. */
export const listSegment = (customer: Buying & { is_blacklisted?: boolean }): CustomerSegment =>
  customer.is_blacklisted ? 'blacklisted' : segmentByOrders(customer);

/** The segment that the customer's own page shows. There the status "churned" makes a customer "Blacklisted" too. */
export const calcSegment = (customer: Parameters<typeof listSegment>[0] & { status: string | null }) =>
  customer.status === 'churned' ? 'blacklisted' : listSegment(customer);

/** Backend filters that find all of a segment's customers and a few others. `listSegment` then sorts these out on the phone. */
export function segmentConditions(segment: CustomerSegment): string[] {
  return {
    blacklisted: ['is_blacklisted.is.true'],
    new: ['total_orders.eq.0'],
    vip: [`total_spent.gt.${HIGH_VALUE}`],
    inactive: [`last_order_date.lte.${utcDaysAgo(DORMANT_DAYS)}`],
    regular: [
      'total_orders.is.null,total_orders.neq.0',
      `last_order_date.is.null,last_order_date.gte.${utcDaysAgo(DORMANT_DAYS + 1)}`,
    ],
  }[segment];
}

export type BuyingTag = 'high-value' | 'frequent-buyer' | 'dormant' | 'vip';

export function buyingTags(customer: Buying & { is_vip?: boolean }): BuyingTag[] {
  const tags: BuyingTag[] = [];
  if (isHighValue(customer)) tags.push('high-value');
  if ((customer.total_orders ?? 0) >= FREQUENT_ORDERS) tags.push('frequent-buyer');
  if (isDormant(customer)) tags.push('dormant');
  if (customer.is_vip) tags.push('vip');
  return tags;
}
