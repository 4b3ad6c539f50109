import { useState } from 'react';
import { usePeriodFilter } from '@/ui/list/periodFilter';
import { AGE_LOOK, INVOICE_STATUS_LOOK } from '../invoices/invoiceLook';
import type { InvoicePageFilters } from '../invoices/invoiceQueries';

/** What the list is narrowed to: a status, an age, and the period that it was opened for. */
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
    /** The period doesn't count: its own banner tells about it. */
    narrowed: chosen.length > 0,
    text: chosen.join(' · ') || 'Filter',
    clear: () => {
      setStatus('all');
      setAging('all');
    },
  };
}

export type InvoiceFilters = ReturnType<typeof useInvoiceFilters>;
