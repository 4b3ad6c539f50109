/*
 * Holds the part of each summary story that stays the same in every period: words, colours, icon,
 * target list and the access it depends on. The table is typed by `StoryKey`, so a new key does
 * not compile until it has a look. `buildSummaryStories` lays the figures of a period over these
 * looks, and `useCrmSummary` then drops the stories whose `module` the company lacks.
 */
import type { IconName } from '@/ui/iconName';

/**
 * A key names its look in the table and its story in `badgeKeys`, so renaming one touches both.
 */
export type StoryKey =
  'summary' | 'inquiries' | 'visits' | 'quotes' | 'orders' | 'revenue' | 'payments' | 'online';

/** The name, colours and icon of a summary story, and the list that it opens. */
export interface StoryLook {
  label: string;
  icon: IconName;
  tint: string;
  soft: string;
  /**
   * The order counts: both entries are plain strings, so the compiler would not notice them
   * swapped.
   */
  ring: readonly [light: string, dark: string];
  /** The list behind the figure, and the permission that opens it. */
  route: '' | 'Leads' | 'Sessions' | 'Quotes' | 'Orders' | 'Invoices' | 'Reviews';
  /**
   * Empty for the opening story, which has no list of its own.
   */
  grant: string;
  /** The story is told only in a company that has this module. */
  module: 'crm' | 'sales' | null;
  /**
   * False only for the opening story, the one look without a route.
   */
  hasRecords: boolean;
  /** The opening story, which lists the others. */
  anchor?: boolean;
  /**
   * Speaks of "this period" because a look does not know which one is chosen; the story's
   * narrative names it.
   */
  blurb: string;
  ctaLabel: string;
}

/**
 * Summary, visits and online have no module and are kept for any company. Inquiries need "crm";
 * quotes, orders, revenue and payments need "sales". Orders and payments share a route and a
 * grant, since both figures come from orders: one counts them all, the other those not fully paid.
 */
export const STORY_LOOKS: Readonly<Record<StoryKey, StoryLook>> = {
  summary: {
    label: 'Summary',
    icon: 'stats-chart',
    tint: '#15803D',
    soft: '#DCFCE7',
    ring: ['#22C55E', '#15803D'],
    route: '',
    grant: '',
    module: null,
    hasRecords: false,
    anchor: true,
    blurb: '',
    ctaLabel: '',
  },
  inquiries: {
    label: 'New Inquiries',
    icon: 'person-add-outline',
    tint: '#2563EB',
    soft: '#DBEAFE',
    ring: ['#60A5FA', '#2563EB'],
    route: 'Leads',
    grant: 'leads',
    module: 'crm',
    hasRecords: true,
    blurb: 'New people who reached out this period',
    ctaLabel: 'View all inquiries',
  },
  visits: {
    label: 'Visits',
    icon: 'storefront-outline',
    tint: '#16A34A',
    soft: '#DCFCE7',
    ring: ['#4ADE80', '#15803D'],
    route: 'Sessions',
    grant: 'sessions',
    module: null,
    hasRecords: true,
    blurb: 'Showroom and site visits this period',
    ctaLabel: 'View all visits',
  },
  quotes: {
    label: 'Quotes',
    icon: 'document-text-outline',
    tint: '#EA580C',
    soft: '#FFEDD5',
    ring: ['#FB923C', '#EA580C'],
    route: 'Quotes',
    grant: 'quotes',
    module: 'sales',
    hasRecords: true,
    blurb: 'Price quotes raised this period',
    ctaLabel: 'View all quotes',
  },
  orders: {
    label: 'Orders',
    icon: 'cart-outline',
    tint: '#0D9488',
    soft: '#CCFBF1',
    ring: ['#5EEAD4', '#0D9488'],
    route: 'Orders',
    grant: 'orders',
    module: 'sales',
    hasRecords: true,
    blurb: 'Orders booked this period, by collection status',
    ctaLabel: 'View all orders',
  },
  revenue: {
    label: 'Revenue',
    icon: 'trending-up-outline',
    tint: '#7C3AED',
    soft: '#EDE9FE',
    ring: ['#A78BFA', '#7C3AED'],
    route: 'Invoices',
    grant: 'invoices',
    module: 'sales',
    hasRecords: true,
    blurb: 'Money invoiced during this period',
    ctaLabel: 'View all revenue records',
  },
  payments: {
    label: 'Payments',
    icon: 'card-outline',
    tint: '#DB2777',
    soft: '#FCE7F3',
    ring: ['#F9A8D4', '#DB2777'],
    route: 'Orders',
    grant: 'orders',
    module: 'sales',
    hasRecords: true,
    blurb: 'Orders still to collect on this period',
    ctaLabel: 'View all payments',
  },
  online: {
    label: 'Online',
    icon: 'star-outline',
    tint: '#F59E0B',
    soft: '#FEF3C7',
    ring: ['#FCD34D', '#F59E0B'],
    route: 'Reviews',
    grant: 'reviews',
    module: null,
    hasRecords: true,
    blurb: 'Customer reviews received this period',
    ctaLabel: 'View all reviews',
  },
};
