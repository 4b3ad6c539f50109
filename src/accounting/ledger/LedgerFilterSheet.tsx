import Feather from '@expo/vector-icons/Feather';
import type { FeatherName } from '@/ui/iconName';
import { closing, type FilterOption, FilterSection, FilterSheet } from '@/ui/list/FilterSheet';
import type { Direction, JournalStatus } from '../records';
import { AccountCode } from './AccountCode';
import type { LedgerScreenStats } from './ledgerEntries';
import { DIRECTION_LOOK, JOURNAL_STATUS_LOOK, PERIOD_LABELS } from './ledgerLook';
import type { LedgerPeriod } from './ledgerRows';
import type { LedgerFilters } from './useLedgerFilters';

interface LedgerFilterSheetProps {
  visible: boolean;
  onClose: () => void;
  filters: LedgerFilters;
  stats: LedgerScreenStats | null;
}

export function LedgerFilterSheet({ visible, onClose, filters, stats }: LedgerFilterSheetProps) {
  const { draft = 0, reversed = 0 } = stats?.status_counts ?? {};
  const thenClose = closing(onClose);
  return (
    <FilterSheet
      title="Filter Ledger"
      visible={visible}
      onClose={onClose}
      onClear={filters.narrowed ? thenClose(filters.clear) : undefined}
    >
      <FilterSection
        title="Period"
        options={PERIODS}
        selected={filters.period}
        onSelect={thenClose(filters.setPeriod)}
      />
      <FilterSection
        title="Type"
        options={TYPES}
        selected={filters.direction}
        onSelect={thenClose(filters.setDirection)}
      />
      {draft + reversed > 0 && (
        <FilterSection
          title="Status"
          options={statusOptions(stats)}
          selected={filters.status}
          onSelect={thenClose(filters.setStatus)}
        />
      )}
      <FilterSection
        title="Account"
        options={accountOptions(stats)}
        selected={filters.accountId}
        onSelect={thenClose((id) => filters.setAccountId(id === filters.accountId ? 'all' : id))}
      />
    </FilterSheet>
  );
}

const icon = (name: FeatherName, color = '#374151') => <Feather name={name} size={16} color={color} />;
const keysOf = <Key extends string>(looks: Readonly<Record<Key, unknown>>) => Object.keys(looks) as Key[];

const PERIODS: FilterOption<LedgerPeriod>[] = keysOf(PERIOD_LABELS).map((key) => ({
  key,
  label: PERIOD_LABELS[key],
  icon: icon('calendar'),
}));

const TYPES: FilterOption<'all' | Direction>[] = [
  { key: 'all', label: 'Debits & credits', icon: icon('list') },
  ...keysOf(DIRECTION_LOOK).map((key) => {
    const look = DIRECTION_LOOK[key];
    return { key, label: `${look.many} only`, icon: icon(look.icon, look.color) };
  }),
];

function statusOptions(stats: LedgerScreenStats | null): FilterOption<'all' | JournalStatus>[] {
  const present = keysOf(JOURNAL_STATUS_LOOK).filter((key) => stats?.status_counts[key]);
  return [
    { key: 'all', label: 'All statuses', icon: icon('list') },
    ...present.map((key) => {
      const look = JOURNAL_STATUS_LOOK[key];
      return { key, label: look.label, icon: icon(look.icon, look.color), figure: stats?.status_counts[key] };
    }),
  ];
}

const accountOptions = (stats: LedgerScreenStats | null): FilterOption<string>[] => [
  { key: 'all', label: 'All accounts', icon: icon('layers') },
  ...(stats?.accounts ?? []).map(({ id, code, name, entry_count }) => ({
    key: id,
    label: name,
    icon: <AccountCode code={code || '—'} />,
    figure: entry_count,
  })),
];
