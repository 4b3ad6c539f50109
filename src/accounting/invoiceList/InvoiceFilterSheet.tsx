import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { closing, type FilterOption, FilterSection, FilterSheet } from '@/ui/list/FilterSheet';
import { theme } from '@/ui/theme';
import { AGE_LOOK, INVOICE_STATUS_LOOK } from '../invoices/invoiceLook';
import type { InvoiceScreenStats } from '../invoices/invoiceQueries';
import type { AgingBucket } from '../invoices/invoiceRows';
import type { InvoiceStatus } from '../records';
import type { InvoiceFilters } from './useInvoiceFilters';

interface InvoiceFilterSheetProps {
  visible: boolean;
  onClose: () => void;
  filters: InvoiceFilters;
  /** Options that no invoice falls under are left out; without figures all are offered. */
  stats: InvoiceScreenStats | null;
}

export function InvoiceFilterSheet({ visible, onClose, filters, stats }: InvoiceFilterSheetProps) {
  const thenClose = closing(onClose);
  return (
    <FilterSheet
      title="Filter Invoices"
      visible={visible}
      onClose={onClose}
      onClear={filters.narrowed ? thenClose(filters.clear) : undefined}
    >
      <FilterSection
        title="Status"
        options={statusOptions(stats)}
        selected={filters.status}
        onSelect={thenClose(filters.setStatus)}
      />
      <FilterSection
        title="Age (open invoices)"
        options={ageOptions(stats)}
        selected={filters.aging}
        onSelect={thenClose(filters.setAging)}
      />
    </FilterSheet>
  );
}

function statusOptions(stats: InvoiceScreenStats | null): FilterOption<'all' | InvoiceStatus>[] {
  const keys = Object.keys(INVOICE_STATUS_LOOK) as InvoiceStatus[];
  return [
    { key: 'all', label: 'All statuses', icon: <Feather name="list" size={16} color="#374151" /> },
    ...keys
      .map((key) => ({
        key,
        ...INVOICE_STATUS_LOOK[key],
        figure: stats ? (stats.status_counts[key] ?? 0) : undefined,
      }))
      .filter(({ figure }) => figure !== 0)
      .map(({ key, label, icon, color, figure }) => ({
        key,
        label,
        icon: <Feather name={icon} size={16} color={color} />,
        figure,
      })),
  ];
}

function ageOptions(stats: InvoiceScreenStats | null): FilterOption<'all' | AgingBucket>[] {
  const keys = Object.keys(AGE_LOOK) as AgingBucket[];
  const offered = keys.filter((key) => !stats || stats.aging[key]?.count);
  return [
    { key: 'all', label: 'All ages', icon: <Dot color={theme.colors.text.muted} /> },
    ...offered.map((key) => {
      const sums = stats?.aging[key];
      return {
        key,
        label: AGE_LOOK[key].label,
        icon: <Dot color={AGE_LOOK[key].color} />,
        figure: sums && `${formatCurrency(sums.amount)} · ${sums.count}`,
      };
    }),
  ];
}

const Dot = ({ color }: { color: string }) => <View style={[styles.dot, { backgroundColor: color }]} />;

const styles = StyleSheet.create({ dot: { width: 10, height: 10, borderRadius: 5 } });
