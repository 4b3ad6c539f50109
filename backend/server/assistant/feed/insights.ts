/*
 * Turns figures into short posts that tell an employee what needs attention. Each entry of the
 * list names a figure, a title and a place to go; `insightOf` has the figure worked out and stored
 * as a claim, then writes the post from that claim, so the text and its audit rest on the same
 * records. Entries without records, or not open to the role, yield nothing. The employee's own
 * open work is added as a last post, which has no claim.
 */
import { type Claim, type ClaimKind, makeClaim } from '../claims/claims';
import { CLAIM_KINDS } from '../claims/kinds';
import { missionOf } from '../work';
import { FIGURES } from './figures';
import { lastDays } from './periods';
import { link, type Post } from './post';
import type { Reader } from './reader';
import { counted, listed, money } from './words';

interface Insight {
  key: string;
  category: string;
  severity: string;
  kind: ClaimKind;
  /** Counts over so many days up to today, in place of how things stand. */
  days?: number;
  /** The whole company's figure, which a role that sees only its own records is not told. */
  needsAll?: boolean;
  /** Gets the figure as a text, and how many records are behind it. */
  title: (figure: string, count: number) => string;
  /**
   * Label and route of the button under the insight, passed on to `link` as its first two
   * arguments.
   */
  list: [label: string, route: string];
  question?: string;
}

/**
 * Begins a sentence with the right verb: 5 compliance alerts give “5 compliance alerts are”, and a
 * single one takes “is”.
 */
const are = (count: number, one: string, many?: string) =>
  `${counted(count, one, many)} ${count === 1 ? 'is' : 'are'}`;

/** The most pressing first. One that has no records behind it is not told. */
const INSIGHTS: Insight[] = [
  {
    key: 'overdue',
    category: 'receivables',
    severity: 'critical',
    kind: CLAIM_KINDS.overdue,
    // The first argument is the value already written as money, which suits only figures in money.
    // Titles of plain counts ignore it and use the second.
    title: (sum, count) => `${sum} is overdue on ${counted(count, 'invoice')}`,
    list: ['Open invoices', '/finance/invoices'],
    question: 'Which invoices are overdue?',
  },
  {
    key: 'late_deliveries',
    category: 'mybusiness_delivery',
    severity: 'high',
    kind: CLAIM_KINDS.lateDeliveries,
    needsAll: true,
    title: (_, count) => `${are(count, 'delivery', 'deliveries')} running late`,
    list: ['Open deliveries', 'Deliveries'],
  },
  {
    key: 'late_purchases',
    category: 'procurement',
    severity: 'high',
    kind: FIGURES.latePurchases,
    title: (_, count) => `${are(count, 'purchase order')} past the expected date`,
    list: ['Open purchase orders', '/purchasing/orders'],
  },
  {
    key: 'stops',
    category: 'mybusiness_delivery',
    severity: 'medium',
    kind: FIGURES.myStops,
    title: (_, count) => `${are(count, 'stop')} left on your route today`,
    list: ['Open my route', 'DriverRoute'],
  },
  {
    key: 'cash',
    category: 'receivables',
    severity: 'medium',
    kind: FIGURES.cashHeld,
    title: (sum) => `${sum} that you collected is not yet settled`,
    list: ['Open my collections', 'CashCollection'],
  },
  {
    key: 'expiring_quotes',
    category: 'conversion',
    severity: 'medium',
    kind: FIGURES.expiringQuotes,
    title: (sum, count) => `${are(count, 'quote')} about to expire, worth ${sum}`,
    list: ['Open quotes', '/sales/quotes'],
  },
  {
    key: 'low_stock',
    category: 'inventory',
    severity: 'medium',
    kind: CLAIM_KINDS.lowStock,
    title: (_, count) => `${are(count, 'product')} low on stock`,
    list: ['Open inventory', 'InventoryHub'],
    question: 'Which products are low on stock?',
  },
  {
    key: 'new_leads',
    category: 'leads',
    severity: 'medium',
    kind: FIGURES.untouchedLeads,
    title: (_, count) => `${are(count, 'lead')} waiting for a first call`,
    list: ['Open leads', '/crm/leads'],
  },
  {
    key: 'leave',
    category: 'mybusiness_hr',
    severity: 'medium',
    kind: FIGURES.leaveRequests,
    title: (_, count) => `${are(count, 'leave request')} waiting for a decision`,
    list: ['Open leave requests', 'LeaveList'],
  },
  {
    key: 'compliance',
    category: 'hr_compliance',
    severity: 'medium',
    kind: FIGURES.compliance,
    title: (_, count) => `${are(count, 'compliance alert')} open`,
    list: ['Open alerts', 'ComplianceAlerts'],
  },
  {
    key: 'sales',
    category: 'mybusiness_sales',
    severity: 'normal',
    kind: CLAIM_KINDS.sales,
    days: 7,
    // “Seven days” is written out here, so it has to change together with `days` above.
    title: (sum, count) => `${sum} sold in seven days, on ${counted(count, 'order')}`,
    list: ['Open orders', '/sales/orders'],
  },
];

/** So many of its records an insight names. */
const NAMED = 3;

/**
 * Relies on the order of the evidence: the first record is the largest amount, or the oldest one
 * of a count. The evidence is already cut to `NAMED` records, so the remainder comes from the full
 * `record_count`: with 5 records, three labels are followed by “and 2 more”.
 */
function narrativeOf({ evidence, unit, record_count: count }: Claim): string {
  const [first] = evidence;
  if (unit !== 'count')
    return `${count > 1 ? 'The largest is' : 'It is'} ${first?.label}, with ${money(first?.amount ?? 0, unit)}.`;
  const named = evidence.map(({ label }) => label);
  return [...named, ...(count > NAMED ? [`and ${count - NAMED} more`] : [])].join('\n');
}

async function insightOf(reader: Reader, insight: Insight): Promise<Post[]> {
  const { key, category, severity, kind, days, needsAll, title, list, question } = insight;
  // Leaves before any claim is made, so that somebody who sees only their own records doesn't get
  // a smaller number under a title meant for the whole company.
  if (needsAll && reader.sight(kind.screen) !== 'all') return [];
  const period = days ? lastDays(reader.today, days) : undefined;
  // All records are stored with the claim, but only the few that the narrative names are fetched.
  const claim = await makeClaim(reader, kind, period, NAMED);
  // Covers both a null claim, where the role may not see the records, and a figure with nothing
  // behind it.
  if (!claim?.record_count) return [];
  return [
    {
      id: `insight:${key}`,
      subject_type: 'insight',
      subject_id: key,
      category,
      severity,
      title: title(money(claim.value, reader.currency), claim.record_count),
      narrative: narrativeOf(claim),
      claim_ids: { [key]: claim.id },
      citation_count: claim.record_count,
      action_options: [
        link(...list, period && { ...period, periodLabel: `Last ${days} days` }),
        ...(question
          ? [{ action_type: 'run_query', label: `Ask: ${question}`, query: question } as const]
          : []),
      ],
    },
  ];
}

/**
 * Takes its number from the employee's work list instead of a stored figure, and so gives no
 * `claim_ids`.
 */
async function missionInsight({ db, employee }: Reader): Promise<Post[]> {
  const { work_items: work } = await missionOf(db, employee);
  if (!work.length) return [];
  // Even one critical or high item raises the post to medium severity; with none it stays normal
  // and shows no metric.
  const urgent = work.filter(({ band }) => band === 'critical' || band === 'high').length;
  return [
    {
      id: 'insight:mission',
      subject_type: 'insight',
      subject_id: 'mission',
      category: 'mission',
      severity: urgent ? 'medium' : 'normal',
      title: `${are(work.length, 'piece of work', 'pieces of work')} waiting for you`,
      narrative: `First ${listed(work.slice(0, 2).map(({ title }) => `“${title}”`))}.`,
      supporting_data: urgent ? { metric: `${urgent} urgent` } : null,
      action_options: [link('Open my work', 'MyWork')],
    },
  ];
}

/**
 * The figures are worked out at the same time, but `Promise.all` keeps the order of the list, so
 * the most pressing still comes first. Flattening removes the empty results. A single failure
 * rejects the whole set.
 */
export const insightsOf = async (reader: Reader) =>
  (
    await Promise.all([...INSIGHTS.map((insight) => insightOf(reader, insight)), missionInsight(reader)])
  ).flat();
