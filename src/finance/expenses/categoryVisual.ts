/*
 * Derives a colour pair and an icon from nothing but a category's name, so no colours need to be
 * stored.
 */
import type { FeatherName } from '@/ui/iconName';
import { UNCATEGORIZED } from './expenseRows';

/**
 * For expenses without a category. Like the pairs below, it holds the foreground first, then the
 * background.
 */
const NEUTRAL = ['#6B7280', '#F3F4F6'] as const;

/**
 * A name's hash picks the position, so adding, removing or reordering pairs gives existing
 * categories other colours.
 */
const PALETTE = [
  ['#6366F1', '#EEF2FF'],
  ['#8B5CF6', '#EDE9FE'],
  ['#3B82F6', '#DBEAFE'],
  ['#10B981', '#D1FAE5'],
  ['#EC4899', '#FCE7F3'],
  ['#F59E0B', '#FEF3C7'],
  ['#06B6D4', '#CFFAFE'],
  ['#F97316', '#FFEDD5'],
  ['#14B8A6', '#CCFBF1'],
  ['#A855F7', '#F3E8FF'],
] as const;

/** The first that matches counts. */
const ICONS: [RegExp, FeatherName][] = [
  [/rent|office|warehouse|propert|facilit/i, 'home'],
  [/fuel|petrol|vehicle|transport|salik|toll|parking|deliver|courier|freight/i, 'truck'],
  [/salar|payroll|staff|wage|employee|recruit|bonus|welfare|overtime/i, 'users'],
  [/electric|water|internet|telecom|utilit/i, 'zap'],
  [/market|advert|social|promo|exhibit|commission/i, 'target'],
  [/material|goods|packag|production|suppl|inventory/i, 'package'],
  [/bank|interest|financ|credit|penalt|charge/i, 'credit-card'],
  [/legal|account|consult|government|visa|fee|audit/i, 'briefcase'],
  [/travel|flight|hotel/i, 'map'],
  [/insurance|security/i, 'shield'],
  [/maintenance|repair|clean/i, 'tool'],
  [/software|subscription|print|stationer/i, 'monitor'],
];

/** A category's colours follow from its whole name and its icon from words in it, so that it looks the same everywhere. */
export function categoryVisual(name?: string | null): { color: string; bgColor: string; icon: FeatherName } {
  const text = name === UNCATEGORIZED ? '' : (name ?? '');
  let hash = 0;
  // For "Rent" the hash runs 82, 2643, 82043, 2543449; modulo 10 that is 9, the last pair. The
  // shift by 0 keeps it an unsigned 32-bit number, so the index can't be negative. Case matters
  // here, but not for the icons.
  for (let index = 0; index < text.length; index++) hash = (hash * 31 + text.charCodeAt(index)) >>> 0;
  // Empty text skips the palette, where its hash of 0 would otherwise give the first pair.
  const [color, bgColor] = (text && PALETTE[hash % PALETTE.length]) || NEUTRAL;
  return { color, bgColor, icon: ICONS.find(([words]) => words.test(text))?.[1] ?? 'tag' };
}
