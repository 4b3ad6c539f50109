import { DAY_MS, utcDaysAgo } from '@/app/company/tenantClock';
import { buyingTags, calcSegment, listSegment } from './segments';

const instant = (daysAgo: number) => new Date(Date.now() - daysAgo * DAY_MS).toISOString();

test.each([
  [{ total_orders: 0, is_blacklisted: true }, 'blacklisted', 'blacklisted', ''],
  [{ total_orders: 3, status: 'churned' }, 'regular', 'blacklisted', ''],
  [{ total_orders: 0, total_spent: 60_000 }, 'new', 'new', 'high-value'],
  [{ total_orders: 9, total_spent: 50_000, last_order_date: utcDaysAgo(90) }, 'regular', 'regular', ''],
  [{ total_orders: 9, last_order_date: instant(90 + 23 / 24) }, 'regular', 'regular', ''],
  [
    { total_orders: 10, last_order_date: utcDaysAgo(91), is_vip: true },
    'inactive',
    'inactive',
    'frequent-buyer dormant vip',
  ],
  [
    { total_orders: 1, total_spent: 50_001, last_order_date: instant(200) },
    'vip',
    'vip',
    'high-value dormant',
  ],
  [{}, 'regular', 'regular', ''],
])('segments and tags, case %#', (row, listed, onPage, tags) => {
  expect([listSegment(row), calcSegment({ status: null, ...row }), buyingTags(row).join(' ')]).toEqual([
    listed,
    onPage,
    tags,
  ]);
});
