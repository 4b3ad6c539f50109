/*
 * Holds what the ledger is filtered by and puts it into words. The state keeps the period, not its
 * dates: the range is worked out on each render, so it moves on with the day. `describeFilters`
 * takes the object that the hook returns.
 */
import { useState } from 'react';
import { dotted } from '@/ui/words';
import type { LedgerEntryFilters, LedgerScreenStats } from './ledgerEntries';
import { DIRECTION_LOOK, JOURNAL_STATUS_LOOK, PERIOD_LABELS } from './ledgerLook';
import { getLedgerDateRange, type LedgerPeriod } from './ledgerRows';

/** The ledger's filters. It opens on this month. */
export function useLedgerFilters() {
  const [period, setPeriod] = useState<LedgerPeriod>('month');
  const [direction, setDirection] = useState<LedgerEntryFilters['direction']>('all');
  const [status, setStatus] = useState<LedgerEntryFilters['status']>('all');
  const [accountId, setAccountId] = useState('all');
  const { start, end } = getLedgerDateRange(period);
  return {
    period,
    setPeriod,
    direction,
    setDirection,
    status,
    setStatus,
    accountId,
    setAccountId,
    startDate: start,
    endDate: end,
    isFiltered: period !== 'month' || direction !== 'all' || status !== 'all' || accountId !== 'all',
    // Has to match the initial states and `isFiltered`, or a cleared filter would still count as
    // set.
    clear: () => {
      setPeriod('month');
      setDirection('all');
      setStatus('all');
      setAccountId('all');
    },
  };
}

export type LedgerFilters = ReturnType<typeof useLedgerFilters>;

/** "This Month · Debits · 1010" */
export function describeFilters(
  { period, direction, status, accountId }: LedgerFilters,
  accounts: LedgerScreenStats['accounts'] = [],
): string {
  // Without a match, as for "all" or while the list of accounts is still empty, the account is
  // left out of the text.
  const account = accounts.find(({ id }) => id === accountId);
  return dotted(
    PERIOD_LABELS[period],
    direction !== 'all' && DIRECTION_LOOK[direction].many,
    status !== 'all' && JOURNAL_STATUS_LOOK[status].label,
    account?.code || account?.name,
  );
}
