/*
 * Holds the sources by which approvals can be filtered, each with its label and icon, and finds
 * the icon for a source in the same list.
 */
import type { FeatherName } from '@/ui/iconName';

interface SourceFilter {
  /**
   * Compared with `sourceType` letter for letter. 'all' is no source; the approvals screen takes
   * it as no filter.
   */
  key: string;
  label: string;
  icon: FeatherName;
}

export const APPROVAL_SOURCE_FILTERS: readonly SourceFilter[] = [
  { key: 'all', label: 'All', icon: 'layers' },
  { key: 'sales_discount', label: 'Discounts', icon: 'percent' },
  { key: 'purchase_order', label: 'POs', icon: 'shopping-cart' },
  { key: 'expense', label: 'Expenses', icon: 'credit-card' },
  { key: 'invoice', label: 'Invoices', icon: 'file-text' },
  { key: 'credit_note', label: 'Credits', icon: 'rotate-ccw' },
  { key: 'journal_entry', label: 'Journals', icon: 'book' },
  { key: 'leave', label: 'Leave', icon: 'calendar' },
];

/**
 * A type that isn't in the list gets the plain 'file' icon.
 */
export const iconOfSource = (sourceType: string): FeatherName =>
  APPROVAL_SOURCE_FILTERS.find(({ key }) => key === sourceType)?.icon ?? 'file';
