/*
 * Offers the ledger's filters: period, side, status and account. The sheet keeps no choice of its
 * own; each selection goes straight to the setters of the filters object, which also supplies the
 * selected values. The statistics supply the accounts and the counts by status, so those sections
 * depend on what has been loaded.
 */
import { FilterSection, FilterSheet, option, statusOptions } from '@/ui/list/FilterSheet';
import type { MenuOption } from '@/ui/list/OptionMenu';
import type { Direction } from '../records';
import { AccountCode } from './AccountCode';
import type { LedgerScreenStats } from './ledgerEntries';
import { DIRECTION_LOOK, JOURNAL_STATUS_LOOK, PERIOD_LABELS } from './ledgerLook';
import type { LedgerPeriod } from './ledgerRows';
import type { LedgerFilters } from './useLedgerFilters';

interface LedgerFilterSheetProps {
  visible: boolean;
  onClose: () => void;
  filters: LedgerFilters;
  /**
   * Null while no figures are there: the account section then offers just "All accounts" and the
   * status section is hidden.
   */
  stats: LedgerScreenStats | null;
}

/**
 * Choosing the selected account a second time goes back to all accounts. The clear action is
 * handed over only while a filter is set.
 */
export function LedgerFilterSheet({ visible, onClose, filters, stats }: LedgerFilterSheetProps) {
  // With nothing but posted lines a status filter has nothing to separate. Counts of 40 posted and
  // 2 draft show the section; 40 posted alone hide it.
  const { draft = 0, reversed = 0 } = stats?.status_counts ?? {};
  return (
    <FilterSheet
      title="Filter Ledger"
      visible={visible}
      onClose={onClose}
      onClear={filters.isFiltered ? filters.clear : undefined}
    >
      <FilterSection
        title="Period"
        options={PERIODS}
        selected={filters.period}
        onSelect={filters.setPeriod}
      />
      <FilterSection
        title="Type"
        options={TYPES}
        selected={filters.direction}
        onSelect={filters.setDirection}
      />
      {draft + reversed > 0 && (
        <FilterSection
          title="Status"
          options={statusOptions(JOURNAL_STATUS_LOOK, stats?.status_counts)}
          selected={filters.status}
          onSelect={filters.setStatus}
        />
      )}
      <FilterSection
        title="Account"
        options={accountOptions(stats)}
        selected={filters.accountId}
        onSelect={(id) => filters.setAccountId(id === filters.accountId ? 'all' : id)}
      />
    </FilterSheet>
  );
}

/**
 * Object.keys is typed as plain strings, hence the cast. The options appear in the order in which
 * the keys stand in the look tables.
 */
const keysOf = <Key extends string>(looks: Readonly<Record<Key, unknown>>) => Object.keys(looks) as Key[];

const PERIODS: MenuOption<LedgerPeriod>[] = keysOf(PERIOD_LABELS).map((key) =>
  option(key, { label: PERIOD_LABELS[key], icon: 'calendar' }),
);

const TYPES: MenuOption<'all' | Direction>[] = [
  option('all', { label: 'Debits & credits' }),
  ...keysOf(DIRECTION_LOOK).map((key) => {
    const look = DIRECTION_LOOK[key];
    // The label follows the spread because it has to replace the look's own label.
    return option(key, { ...look, label: `${look.many} only` });
  }),
];

/**
 * An account without a code gets a dash, both in its chip and in the spoken text.
 */
const accountOptions = (stats: LedgerScreenStats | null): MenuOption<string>[] => [
  option('all', { label: 'All accounts', icon: 'layers' }),
  ...(stats?.accounts ?? []).map(({ id, code, name, entry_count }) => ({
    key: id,
    label: name,
    spoken: `${code || '—'} ${name}`,
    icon: <AccountCode code={code || '—'} />,
    figure: entry_count,
  })),
];
