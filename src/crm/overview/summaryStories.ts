/*
 * Turns the figures of a period into eight stories in a fixed order, the summary first. `story`
 * joins a look from `STORY_LOOKS` with a figure that carries finished text next to raw numbers.
 * Inquiries and revenue are the two KPIs told against the period before, through `againstBefore`;
 * reviews have their own builder because they may be none. Nothing is fetched or filtered here, so
 * the same input gives the same stories.
 */
import { compactMoney } from '@/ui/amounts/money';
import { deltaPct, grouped, pctOf, pretty } from './formats';
import type { CrmOverviewStats, Kpi } from './overview';
import { STORY_LOOKS, type StoryKey, type StoryLook } from './storyLooks';

/**
 * One part of a breakdown. The value is a raw count, not a share of the whole.
 */
export interface Segment {
  label: string;
  value: number;
  color: string;
}

interface StoryFigure {
  /** The headline, ready to show. */
  value: string;
  caption: string;
  /**
   * Per cent for inquiries and revenue, percentage points for online reviews. Null where there is
   * no change to tell.
   */
  deltaPct: number | null;
  narrative: string;
  /**
   * Either this period beside the one before, or two steps within one period, such as 'Visited'
   * and 'Purchased'. The values stay unformatted.
   */
  compare?: { aLabel: string; aValue: number; bLabel: string; bValue: number };
  composition?: Segment[];
}

export interface SummaryStory extends StoryLook, StoryFigure {
  key: StoryKey;
}

/**
 * `compareLabel` is expected to open with "vs", which `againstBefore` cuts off to name the earlier
 * period.
 */
interface StoryWords {
  currency: string;
  periodLabel: string;
  compareLabel: string;
}

/**
 * The order of the spreads matters: the figure comes last, so its `deltaPct` replaces the null,
 * and a story without a comparison can leave it out.
 */
const story = (
  key: StoryKey,
  figure: Omit<StoryFigure, 'deltaPct'> & Partial<StoryFigure>,
): SummaryStory => ({
  key,
  ...STORY_LOOKS[key],
  deltaPct: null,
  ...figure,
});

/** The eight stories of a period, whatever modules the company has. */
export function buildSummaryStories(overview: CrmOverviewStats, words: StoryWords): SummaryStory[] {
  const { kpis, visit_to_purchase: visits, quote_to_order: quotes, orders_payments: orders } = overview;
  // In lower case, to stand in the middle of a sentence: "Last 30 Days" becomes "last 30 days".
  const period = words.periodLabel.toLowerCase();
  // Added up before grouping, because `grouped` returns text. With 3 part paid and 2 pending this
  // is "5".
  const waiting = grouped(orders.partially_paid + orders.pending);
  // Orders and payments hold this same array, so changing it through one story would change the
  // other.
  const composition = [
    { label: 'Fully paid', value: orders.fully_paid, color: '#059669' },
    { label: 'Part paid', value: orders.partially_paid, color: '#D97706' },
    { label: 'Not paid', value: orders.pending, color: '#DC2626' },
  ];
  // The payments text has a second form for a period without orders, which would otherwise read
  // "Of the 0 orders". Its numbers agree as long as the three payment states add up to the total,
  // as in 3 + 2 + 7 = 12; that is left to the database.
  return [
    story('summary', {
      value: '',
      caption: words.periodLabel,
      narrative: `Everything that happened in ${period}. Tap any line to open it on its own, with the records behind it.`,
    }),
    story('inquiries', {
      value: grouped(kpis.inquiries.current),
      ...againstBefore(kpis.inquiries, words),
      narrative: `New people who got in touch during ${period} — calls, WhatsApp, walk-ins and website enquiries. Someone appears here once, on the day they first contacted you.`,
    }),
    story('visits', {
      value: grouped(visits.visits),
      caption: `in ${period}`,
      compare: { aLabel: 'Visited', aValue: visits.visits, bLabel: 'Purchased', bValue: visits.purchased },
      narrative: `Customers who came into the showroom, or were visited on site, during ${period}. Counted from the visit each salesperson recorded, so one visit is one line.`,
    }),
    story('quotes', {
      value: grouped(quotes.quotes),
      caption: `raised in ${period}`,
      compare: { aLabel: 'Quoted', aValue: quotes.quotes, bLabel: 'Converted', bValue: quotes.converted },
      narrative: `Price quotes given out during ${period}, counted by the date on the quote. This is what you offered — it only becomes money once the customer buys and you invoice it.`,
    }),
    story('orders', {
      value: grouped(orders.total),
      caption: `booked in ${period}`,
      composition,
      narrative: `Orders customers placed during ${period}. Cancelled orders are left out. An order is a promise to buy — the money is counted separately, when you invoice it.`,
    }),
    story('revenue', {
      value: compactMoney(kpis.revenue.current, words.currency),
      ...againstBefore(kpis.revenue, words),
      narrative: `Money invoiced during ${period}, added up from your invoices. Draft and cancelled invoices are left out. Orders are not counted here — only what you actually billed.`,
    }),
    story('payments', {
      value: waiting,
      caption: `orders still to collect on in ${period}`,
      composition,
      narrative: orders.total
        ? `Of the ${grouped(orders.total)} orders placed in ${period}, ${waiting} are still waiting on money — ${grouped(orders.partially_paid)} part paid and ${grouped(orders.pending)} not paid at all. The other ${grouped(orders.fully_paid)} are settled. This is where each order stands today, not a record of what was collected when.`
        : `No orders were placed in ${period}, so there is nothing to collect yet.`,
    }),
    onlineStory(overview.sentiment, period),
  ];
}

function againstBefore({ current, previous }: Kpi, { periodLabel, compareLabel }: StoryWords) {
  const before = pretty(compareLabel.replace(/^vs\s*/i, ''));
  // The period before may have the same name as the period, such as "Last 30 days". Then it is called "Previous 30 days".
  const bLabel =
    before.toLowerCase() === periodLabel.toLowerCase() ? before.replace(/^last/i, 'Previous') : before;
  // Spread into a story, this fills in everything but the value and the narrative. The change is
  // null when the earlier period had nothing and this one has something.
  return {
    caption: compareLabel,
    deltaPct: deltaPct(current, previous),
    compare: { aLabel: periodLabel, aValue: current, bLabel, bValue: previous },
  };
}

function onlineStory(sentiment: CrmOverviewStats['sentiment'], period: string): SummaryStory {
  const { total, positive, neutral, negative, prev_total, prev_positive } = sentiment;
  // Without reviews the share of happy ones would come out as 0%, which reads like bad ratings. So
  // this story has no share, no breakdown and no change.
  if (!total)
    return story('online', {
      value: grouped(0),
      caption: `no reviews in ${period}`,
      narrative: `No customer reviews came in during ${period}.`,
    });
  // Kept unrounded, so that the change below is rounded once. For 2 of 3 against 1 of 7 that gives
  // 66.67 - 14.29, so 52; rounding both shares first would give 53.
  const happy = pctOf(positive, total);
  return story('online', {
    value: grouped(total),
    caption: `reviews in ${period} · ${Math.round(happy)}% happy`,
    // In percentage points.
    deltaPct: prev_total ? Math.round(happy - pctOf(prev_positive, prev_total)) : null,
    composition: [
      { label: 'Happy', value: positive, color: '#059669' },
      { label: 'Neutral', value: neutral, color: '#94A3B8' },
      { label: 'Unhappy', value: negative, color: '#DC2626' },
    ],
    narrative: `Customers left ${grouped(total)} reviews in ${period} — ${grouped(positive)} happy, ${grouped(neutral)} neutral and ${grouped(negative)} unhappy. These are ratings customers gave us, not mentions picked up from social media.`,
  });
}
