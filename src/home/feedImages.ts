/*
 * Chooses a bundled picture for a post from its category, id and severity. A critical or high
 * severity overrides the category; otherwise the category is looked up in a table, and whatever
 * the table lacks gets the activity set. A hash of the id then picks one picture within the set,
 * so no choice has to be stored. Drawing and prefetching both go through feedThemeImage, which is
 * why they arrive at the same asset.
 */
import { Asset } from 'expo-asset';
import { hashOf } from '@/ui/hashOf';

/** The order within a set decides which picture an id gets. */
const SETS = {
  sales: [
    require('../../assets/feed/sales-catalog-1.jpg'),
    require('../../assets/feed/sales-agreement-1.jpg'),
    require('../../assets/feed/sales-team-1.jpg'),
    require('../../assets/feed/sales-showroom-1.jpg'),
  ],
  inventory: [require('../../assets/feed/inventory-scan-1.jpg')],
  finance: [require('../../assets/feed/finance-review-1.jpg')],
  purchasing: [
    require('../../assets/feed/purchasing.png'),
    require('../../assets/feed/purchasing-2-1.png'),
    require('../../assets/feed/purchasing-2-2.png'),
    require('../../assets/feed/purchasing-2-3.png'),
    require('../../assets/feed/purchasing-2-4.png'),
    require('../../assets/feed/purchasing-2-5.png'),
  ],
  hr: [
    require('../../assets/feed/hr.png'),
    require('../../assets/feed/hr-2-1.png'),
    require('../../assets/feed/hr-2-2.png'),
    require('../../assets/feed/hr-2-3.png'),
    require('../../assets/feed/hr-2-4.png'),
  ],
  crm: [require('../../assets/feed/crm-meeting-1.jpg'), require('../../assets/feed/crm-welcome-1.jpg')],
  delivery: [
    require('../../assets/feed/delivery-loading-1.jpg'),
    require('../../assets/feed/delivery-dock-1.jpg'),
  ],
  team: [
    require('../../assets/feed/team.png'),
    require('../../assets/feed/milestones-1.png'),
    require('../../assets/feed/milestones-2.png'),
    require('../../assets/feed/milestones-3.png'),
    require('../../assets/feed/collaboration-1.png'),
    require('../../assets/feed/collaboration-2.png'),
    require('../../assets/feed/collaboration-3.png'),
  ],
  mission: [
    require('../../assets/feed/mission-exec-1.jpg'),
    require('../../assets/feed/mission-exec-2.jpg'),
    require('../../assets/feed/mission-exec-3.jpg'),
  ],
  activity: [
    require('../../assets/feed/activity.png'),
    require('../../assets/feed/operations-1.png'),
    require('../../assets/feed/operations-2.png'),
    require('../../assets/feed/operations-3.png'),
    require('../../assets/feed/operations-4.png'),
  ],
  showroom: [require('../../assets/feed/showroom.png')],
  foryou: [require('../../assets/feed/foryou.png')],
  insights: [
    require('../../assets/feed/insights-1.png'),
    require('../../assets/feed/insights-2.png'),
    require('../../assets/feed/insights-3.png'),
  ],
  risk: [
    require('../../assets/feed/risk-1.png'),
    require('../../assets/feed/risk-2.png'),
    require('../../assets/feed/risk-3.png'),
  ],
};

/**
 * Taken from the keys of SETS, so a row below that names a theme without pictures does not
 * compile.
 */
type Theme = keyof typeof SETS;

/**
 * Searched from the top: a category entered in two rows would get the first one. The themes 'risk'
 * and 'activity' have no row because themeOf returns them itself.
 */
const CATEGORIES: [Theme, string[]][] = [
  ['sales', ['conversion', 'leads', 'mybusiness_sales', 'situation_thread', 'sales_order_journey']],
  ['inventory', ['inventory', 'mybusiness_inventory', 'grn', 'product_thread']],
  ['finance', ['receivables', 'margin', 'expense', 'mybusiness_finance']],
  [
    'purchasing',
    ['procurement', 'mybusiness_purchasing', 'procurement_thread', 'supplier_thread', 'supplier_journey'],
  ],
  ['crm', ['customer_thread', 'customer_journey', 'playbook', 'mybusiness_crm']],
  ['hr', ['hr_compliance', 'attendance', 'payroll', 'mybusiness_hr']],
  ['delivery', ['mybusiness_delivery']],
  ['team', ['pattern']],
  ['mission', ['mission']],
  ['insights', ['recommendation']],
  ['showroom', ['visits']],
  ['foryou', ['for_you']],
];

/**
 * Severity is tested first, so a 'payroll' post of severity 'high' gets a risk picture and not one
 * of hr. A post whose severity changes can therefore change its picture too.
 */
function themeOf(category: string, severity?: string): Theme {
  if (severity === 'critical' || severity === 'high') return 'risk';
  // 'grn' is found in the inventory row; an unknown category finds no row, and the optional access
  // passes undefined on to the 'activity' default.
  return CATEGORIES.find(([, categories]) => categories.includes(category))?.[0] ?? 'activity';
}

/** The same post always gets the same picture. */
export function feedThemeImage(category: string, id: string, severity?: string): number {
  // A hash of 7 in the two crm pictures gives 7 % 2 = 1, the second one. A set must not be empty,
  // since a remainder by 0 is NaN and finds no picture. Adding or removing a picture also changes
  // the choice for existing ids.
  const set = SETS[themeOf(category, severity)];
  return set[hashOf(id) % set.length];
}

/**
 * Returns at once and reports nothing: a failed load is swallowed, because no caller waits for it.
 */
export function prefetchFeedImage(category: string, id: string, severity?: string) {
  // The async wrapper turns an error thrown before any promise exists into a rejection as well, so
  // the catch below covers both kinds.
  const load = async () => Asset.loadAsync(feedThemeImage(category, id, severity));
  load().catch(() => {});
}
