/*
 * Lists the reasons that a stock adjustment can have in each direction, with their looks, and
 * gives the adjustment type that belongs to a reason's label. The label ties the two tables
 * together, so a label changed in only one of them no longer finds its type.
 */
import type { IconName } from '@/ui/iconName';

export type Direction = 'add' | 'remove';

const reason = (label: string, icon: IconName, color: string, soft: string) => ({ label, icon, color, soft });

/**
 * The same object closes both lists, and its shape types their entries. It has no entry in
 * `ADJUSTMENT_TYPE_BY_REASON`, so it falls under the rule for every other reason.
 */
const OTHER = reason('Other', 'ellipsis-horizontal-outline', '#6B7280', '#F3F4F6');

export const STOCK_ADJUSTMENT_REASONS: Record<Direction, (typeof OTHER)[]> = {
  add: [
    reason('Purchase/Receiving', 'cube-outline', '#10B981', '#D1FAE5'),
    reason('Returned by Customer', 'arrow-undo-outline', '#3B82F6', '#DBEAFE'),
    reason('Found in Count', 'search-outline', '#8B5CF6', '#EDE9FE'),
    reason('Transfer In', 'arrow-forward-outline', '#06B6D4', '#CFFAFE'),
    OTHER,
  ],
  remove: [
    reason('Sale', 'cash-outline', '#10B981', '#D1FAE5'),
    reason('Damaged/Expired', 'alert-circle-outline', '#EF4444', '#FEE2E2'),
    reason('Lost in Count', 'help-circle-outline', '#F59E0B', '#FEF3C7'),
    reason('Transfer Out', 'arrow-back-outline', '#06B6D4', '#CFFAFE'),
    reason('Sample/Demo', 'gift-outline', '#EC4899', '#FCE7F3'),
    OTHER,
  ],
};

/** The adjustment type of each reason, by which the journal finds its accounts. Every other reason is a "count". */
export const ADJUSTMENT_TYPE_BY_REASON: Readonly<Record<string, string>> = {
  'Purchase/Receiving': 'purchase',
  'Returned by Customer': 'return',
  'Found in Count': 'found',
  'Transfer In': 'transfer',
  Sale: 'sale',
  'Damaged/Expired': 'damage',
  'Lost in Count': 'count',
  'Transfer Out': 'transfer',
  'Sample/Demo': 'damage',
};
