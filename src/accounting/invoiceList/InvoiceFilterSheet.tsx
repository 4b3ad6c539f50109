import { formatCurrency } from '@/ui/amounts/money';
import { Dot } from '@/ui/cards/Dot';
import { FilterSection, FilterSheet, statusOptions } from '@/ui/list/FilterSheet';
import type { MenuOption } from '@/ui/list/OptionMenu';
import { theme } from '@/ui/theme';
import { AGE_LOOK, INVOICE_STATUS_LOOK } from '../invoices/invoiceLook';
import type { InvoiceScreenStats } from '../invoices/invoiceQueries';
import type { AgingBucket } from '../invoices/invoiceRows';
import type { InvoiceFilters } from './useInvoiceFilters';

interface InvoiceFilterSheetProps {
  visible: boolean;
  onClose: () => void;
  filters: InvoiceFilters;
  /** Options that no invoice falls under are left out; without figures all are offered. */
  stats: InvoiceScreenStats | null;
}

export function InvoiceFilterSheet({ visible, onClose, filters, stats }: InvoiceFilterSheetProps) {
  return (
    <FilterSheet
      title="Filter Invoices"
      visible={visible}
      onClose={onClose}
      onClear={filters.isFiltered ? filters.clear : undefined}
    >
      <FilterSection
        title="Status"
        options={statusOptions(INVOICE_STATUS_LOOK, stats?.status_counts)}
        selected={filters.status}
        onSelect={filters.setStatus}
      />
      <FilterSection
        title="Age (open invoices)"
        options={ageOptions(stats)}
        selected={filters.aging}
        onSelect={filters.setAging}
      />
    </FilterSheet>
  );
}

function ageOptions(stats: InvoiceScreenStats | null): MenuOption<'all' | AgingBucket>[] {
  const keys = Object.keys(AGE_LOOK) as AgingBucket[];
  const offered = keys.filter((key) => !stats || stats.aging[key]?.count);
  return [
    { key: 'all', label: 'All ages', icon: <Dot color={theme.colors.text.muted} size={10} /> },
    ...offered.map((key) => {
      const sums = stats?.aging[key];
      return {
        key,
        label: AGE_LOOK[key].label,
        icon: <Dot color={AGE_LOOK[key].color} size={10} />,
        figure: sums && `${formatCurrency(sums.amount)} · ${sums.count}`,
      };
    }),
  ];
}
