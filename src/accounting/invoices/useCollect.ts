import { useCallback } from 'react';
import { useAppNavigation } from '@/app/navigation/navigation';
import type { InvoiceListItem } from './invoiceRows';
import { receiptFor } from './receivable';

/** Opens the record-payment form for an invoice. */
export function useCollect() {
  const navigation = useAppNavigation();
  return useCallback(
    (invoice: InvoiceListItem) => navigation.navigate('RecordPayment', receiptFor(invoice)),
    [navigation],
  );
}
