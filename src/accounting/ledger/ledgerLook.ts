/*
 * Maps the ledger's periods, directions and journal statuses to the words, colours and icons that
 * stand for them. The tables are constants without logic. Each is keyed by its union type, so a
 * new period, direction or status doesn't compile until it has an entry here. `describeFilters`
 * takes its words from all three.
 */
import type { Look } from '@/ui/cards/LookBadge';
import { GREEN, RED } from '../invoices/invoiceLook';
import type { Direction, JournalStatus } from '../records';
import type { LedgerPeriod } from './ledgerRows';

/** In the order of the ledger's filter. */
export const PERIOD_LABELS: Readonly<Record<LedgerPeriod, string>> = {
  month: 'This Month',
  week: 'This Week',
  today: 'Today',
  all: 'All Time',
};

/** `short` marks a single line, `many` names the filter. */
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
