/*
 * Fixes how transaction statuses and the two directions of money look on a badge: label, colour,
 * background and icon.
 */
import type { TransactionStatus } from '@/accounting/records';
import type { Look } from '@/ui/cards/LookBadge';
import type { FeatherName } from '@/ui/iconName';

export const MONEY_IN = '#10B981';
export const MONEY_OUT = '#EF4444';
export const VOID = '#9CA3AF';

export const look = (label: string, color: string, background: string, icon: FeatherName): Look => ({
  label,
  color,
  background,
  icon,
});

/**
 * Keyed by `TransactionStatus`, so a status added there doesn't compile until it has a look here.
 */
export const STATUS_LOOKS: Record<TransactionStatus, Look> = {
  draft: look('Draft', '#6B7280', '#F3F4F6', 'edit-3'),
  pending: look('Pending', '#F59E0B', '#FEF3C7', 'clock'),
  completed: look('Completed', '#10B981', '#D1FAE5', 'check-circle'),
  cancelled: look('Cancelled', '#6B7280', '#F3F4F6', 'x-circle'),
  reversed: look('Reversed', '#8B5CF6', '#EDE9FE', 'rotate-ccw'),
  amended: look('Amended', '#3B82F6', '#DBEAFE', 'edit-2'),
};

/**
 * The text colour comes from the shared constant but the pale background is written out, so a new
 * colour needs both changed.
 */
export const RECEIVED = look('Received', MONEY_IN, '#D1FAE5', 'arrow-down-left');
export const PAID_OUT = look('Paid Out', MONEY_OUT, '#FEE2E2', 'arrow-up-right');
