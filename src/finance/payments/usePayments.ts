import { useEffect, useState } from 'react';
import { useRouteParams } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { useTransactionPages } from '../useTransactionPages';
import { type PaymentChoices, UNFILTERED } from './paymentChoices';
import { fetchPaymentPage, fetchPaymentStats, PAYMENT_PAGE_SIZE } from './paymentQueries';
import { transformTransactionRow } from './paymentRows';

const directionOf = (asked?: string) => (asked === 'received' || asked === 'made' ? asked : 'all');

/** The receipts and payments under the chosen filters, with the totals of the chosen period. */
export function usePayments(search: string) {
  const { companyId = '' } = useAuth();
  const asked = useRouteParams('Payments')?.initialDirection;
  const [choices, setChoices] = useState<PaymentChoices>({ ...UNFILTERED, direction: directionOf(asked) });
  useEffect(() => {
    if (asked) setChoices((before) => ({ ...before, direction: directionOf(asked) }));
  }, [asked]);

  const stats = useRead({
    question: ['finance', 'payment stats', companyId, choices.period],
    read: () => fetchPaymentStats(companyId, choices.period),
    logAs: 'Error loading payment stats:',
  });
  const filters = { ...choices, search };
  const list = useTransactionPages({
    question: [companyId, filters],
    pageSize: PAYMENT_PAGE_SIZE,
    fetchPage: (page) => fetchPaymentPage(companyId, page, filters),
    transform: transformTransactionRow,
    stats,
  });
  const choose = (chosen: Partial<PaymentChoices>) => setChoices((before) => ({ ...before, ...chosen }));
  return { choices, choose, list, stats };
}
