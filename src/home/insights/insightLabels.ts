/*
 * Turns the severity and category codes of insights into words, colours and icons. Each exported
 * helper looks its code up in a table and has a fallback, so a code that the tables don't know
 * still gives something to show. The chip wording builds on bandStyle, which therefore decides
 * what an unknown band is called.
 */
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import { lookUp, textOf } from '@/app/backend/looseValues';
import type { IconName } from '@/ui/iconName';

interface BandStyle {
  bg: string;
  fg: string;
  label: string;
  /** The light colour first. */
  ring: readonly [string, string];
}

/**
 * Serves both the unranked band and, with another label, the bands missing from the table.
 */
const NEUTRAL: BandStyle = { bg: '#F8FAFC', fg: '#64748B', label: 'Unranked', ring: ['#E2E8F0', '#94A3B8'] };

const BANDS: Record<string, BandStyle> = {
  critical: { bg: '#FEE2E2', fg: '#B91C1C', label: 'Critical', ring: ['#F87171', '#B91C1C'] },
  high: { bg: '#FEF3C7', fg: '#B45309', label: 'High', ring: ['#FBBF24', '#B45309'] },
  medium: { bg: '#E0F2FE', fg: '#0369A1', label: 'Medium', ring: ['#38BDF8', '#0369A1'] },
  normal: { bg: '#F1F5F9', fg: '#475569', label: 'Normal', ring: ['#CBD5E1', '#64748B'] },
  unranked: NEUTRAL,
};

/**
 * Softer wording than the band labels, with critical and high sharing one text. Unranked is left
 * out, so its chip falls back to the label in BANDS.
 */
const CHIPS = {
  critical: 'Needs attention',
  high: 'Needs attention',
  medium: 'Worth a look',
  normal: 'Good to know',
};

/**
 * The icon is optional: an entry with only a label, such as procurement_thread, gets the default
 * icon from categoryIcon.
 */
const CATEGORIES: Record<string, readonly [label: string, icon?: IconName]> = {
  receivables: ['Receivables', 'cash-outline'],
  conversion: ['Quotes', 'document-text-outline'],
  inventory: ['Stock', 'cube-outline'],
  margin: ['Margin', 'trending-up-outline'],
  pattern: ['Team', 'trophy-outline'],
  playbook: ['Pipeline', 'albums-outline'],
  procurement: ['Purchasing', 'cart-outline'],
  grn: ['Receipts', 'file-tray-full-outline'],
  expense: ['Expenses', 'card-outline'],
  hr_compliance: ['Compliance', 'shield-checkmark-outline'],
  attendance: ['Attendance', 'time-outline'],
  payroll: ['Payroll', 'wallet-outline'],
  leads: ['Leads', 'people-outline'],
  visits: ['Showroom', 'walk-outline'],
  recommendation: ['VORKA recommends', 'sparkles-outline'],
  mybusiness_sales: ['Sales', 'storefront-outline'],
  mybusiness_inventory: ['Stock', 'cube-outline'],
  mybusiness_finance: ['Finance', 'cash-outline'],
  mybusiness_crm: ['Pipeline', 'albums-outline'],
  mybusiness_hr: ['Team', 'people-outline'],
  mybusiness_purchasing: ['Purchasing', 'cart-outline'],
  mybusiness_delivery: ['Delivery', 'car-outline'],
  mission: ['Mission', 'checkmark-done-outline'],
  activity: ['Activity', 'notifications-outline'],
  procurement_thread: ['Purchase Order'],
  supplier_journey: ['Procurement Journey'],
  sales_order_journey: ['Sales Journey'],
  customer_journey: ['Customer Journey'],
  customer_thread: ['Customer Relationship', 'people-outline'],
  supplier_thread: ['Supplier Relationship', 'cart-outline'],
  product_thread: ['Product Lifecycle', 'cube-outline'],
  situation_thread: ['Situation', 'git-branch-outline'],
  for_you: ['For You', 'sparkles-outline'],
};

/**
 * An unknown band keeps the neutral colours but shows its own text instead of "Unranked", or an
 * empty label when it has no text. The spread makes a copy, so NEUTRAL itself stays unchanged.
 */
export const bandStyle = (band?: string): BandStyle =>
  lookUp(BANDS, band) ?? { ...NEUTRAL, label: textOf(band) ?? '' };

/**
 * For example, high gives "Needs attention", while unranked isn't in CHIPS and gives "Unranked".
 */
export const bandChipLabel = (band?: string) => lookUp(CHIPS, band) ?? bandStyle(band).label;

/**
 * A category without an entry is shown by its own text.
 */
export const categoryLabel = (category: string) =>
  lookUp(CATEGORIES, category)?.[0] ?? textOf(category) ?? '';

export const categoryIcon = (category: string): IconName =>
  lookUp(CATEGORIES, category)?.[1] ?? 'bulb-outline';

/**
 * A metric of nothing but spaces counts as none and gives null. Otherwise the text is returned as
 * it came, since the trimming serves only the test.
 */
export function chipMetric({ supporting_data }: Pick<InsightDeckItem, 'supporting_data'>): string | null {
  const metric = textOf(supporting_data?.metric);
  return metric?.trim() ? metric : null;
}
