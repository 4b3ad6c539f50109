import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo, useRef, useState } from 'react';
import { useAuth } from '@/app/signin/useAuth';
import { transformInvoiceRow } from '../invoices/invoiceRows';
import { buildItemInsight, summarizeBillMargin } from './billMargin';
import { fetchInvoiceDetail, type InvoiceDetailResult } from './invoiceDetail';

/** Reads the invoice each time its screen comes to the front. What is shown stays until newer answers arrive. */
export function useInvoiceDetail(invoiceId: string) {
  const { companyId } = useAuth();
  const [result, setResult] = useState<InvoiceDetailResult | null>(null);
  const [error, setError] = useState<unknown>(null);
  const [refreshing, setRefreshing] = useState(false);
  const latest = useRef(0);

  const load = useCallback(async () => {
    if (!companyId || !invoiceId) return;
    latest.current += 1;
    const mine = latest.current;
    setError(null);
    try {
      const answer = await fetchInvoiceDetail(companyId, invoiceId);
      if (mine === latest.current) setResult(answer);
    } catch (failure) {
      console.error('Error loading invoice detail:', failure);
      if (mine === latest.current) setError(failure);
    }
  }, [companyId, invoiceId]);
  useFocusEffect(useCallback(() => void load(), [load]));

  const refresh = async () => {
    setRefreshing(true);
    await load();
    setRefreshing(false);
  };
  return { shown: useMemo(() => result && picture(result), [result]), error, load, refresh, refreshing };
}

/** Everything that the screen shows of an invoice. */
function picture(result: InvoiceDetailResult) {
  const items = result.items.map((line) =>
    buildItemInsight(line, result.stockByProduct, result.poCostByPoItem),
  );
  return { ...result, row: transformInvoiceRow(result.invoice), items, margin: summarizeBillMargin(items) };
}

export type ShownInvoice = ReturnType<typeof picture>;
