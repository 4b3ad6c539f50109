import { useMemo } from 'react';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import type { InvoiceListItem } from './invoiceRows';
import { receiptFor } from './receivable';

/** Opens the record-payment form for an invoice; nothing for those who may not record payments. */
export function useCollect() {
  const navigation = useAppNavigation();
  const allowed = useAccess().canView('RecordPayment');
  return useMemo(
    () =>
      allowed
        ? (invoice: InvoiceListItem) => navigation.navigate('RecordPayment', receiptFor(invoice))
        : undefined,
    [allowed, navigation],
  );
}
