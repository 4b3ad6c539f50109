import { useState } from 'react';
import { usePeriodFilter } from '@/ui/list/periodFilter';
import { AGE_LOOK, INVOICE_STATUS_LOOK } from '../invoices/invoiceLook';
import type { InvoicePageFilters } from '../invoices/invoiceQueries';

/** The list's filters: a status, an age, and the period that the list was opened for. */
export function useInvoiceFilters() {
  const [status, setStatus] = useState<InvoicePageFilters['status']>('all');
  const [aging, setAging] = useState<InvoicePageFilters['aging']>('all');
  const period = usePeriodFilter();
  const chosen = [
    status !== 'all' && INVOICE_STATUS_LOOK[status].label,
    aging !== 'all' && AGE_LOOK[aging].label,
  ].filter(Boolean);
  return {
    status,
    setStatus,
    aging,
    setAging,
    period,
    /** Whether a status or an age is chosen. A period has a banner of its own above the list. */
    isFiltered: chosen.length > 0,
    text: chosen.join(' · ') || 'Filter',
    clear: () => {
      setStatus('all');
      setAging('all');
    },
  };
}

export type InvoiceFilters = ReturnType<typeof useInvoiceFilters>;
