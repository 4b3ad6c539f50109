import type { Look } from '@/ui/cards/LookBadge';
import { GREEN, RED } from '../invoices/invoiceLook';
import type { Direction, JournalStatus } from '../records';
import type { LedgerPeriod } from './ledgerRows';

/** Each in the order in which the ledger can be narrowed to them. */
export const PERIOD_LABELS: Readonly<Record<LedgerPeriod, string>> = {
  month: 'This Month',
  week: 'This Week',
  today: 'Today',
  all: 'All Time',
};

/** `short` is the sign of one line, `many` names all of them. */
export const DIRECTION_LOOK: Readonly<Record<Direction, Look & { many: string; short: string }>> = {
  debit: {
    label: 'Debit',
    many: 'Debits',
    short: 'Dr',
    color: RED,
    background: '#FEE2E2',
    icon: 'arrow-up-right',
  },
  credit: {
    label: 'Credit',
    many: 'Credits',
    short: 'Cr',
    color: GREEN,
    background: '#D1FAE5',
    icon: 'arrow-down-left',
  },
};

export const JOURNAL_STATUS_LOOK: Readonly<Record<JournalStatus, Look>> = {
  posted: { label: 'Posted', color: GREEN, background: '#D1FAE5', icon: 'check-circle' },
  draft: { label: 'Draft', color: '#F59E0B', background: '#FEF3C7', icon: 'edit-3' },
  reversed: { label: 'Reversed', color: RED, background: '#FEE2E2', icon: 'rotate-ccw' },
};
