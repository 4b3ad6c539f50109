/*
 * Draws the finance hub: one read gathers the period's statistics and the latest transactions, and
 * the cards below share that answer. The chosen period lives here as state; the pill in the header
 * changes it, and the new value goes into the read, the subtitle and the cash flow card. The cards
 * hold no figures of their own; they take `stats`, which may be null, and report a press through
 * the callbacks given here. Until the read is ready, a placeholder stands in the scroll area,
 * while the header and the strip for the overdue banner stay outside it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { Button } from '@/ui/kit';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { RefreshScroll } from '@/ui/screen/RefreshScroll';
import { counted } from '@/ui/words';
import { PendingStrip } from '../PendingStrip';
import { CashFlowCard } from './CashFlowCard';
import { fetchFinanceStats } from './financeStats';
import { OverdueBanner, PayablesCard, ReceivablesCard } from './owedCards';
import { PeriodPill } from './PeriodPill';
import { type FinancePeriod, financePeriodLabel } from './periods';
import { QuickActions } from './QuickActions';
import { RecentActivity } from './RecentActivity';
import { fetchRecentTransactions, transformRecentTransaction } from './recentTransactions';

/**
 * Starts both requests at once, so the wait is that of the slower one. If either fails the whole
 * read fails, which keeps the page from showing figures without their list. The period bounds the
 * statistics alone; the recent rows come whatever their date.
 */
async function loadOverview(companyId: string, period: FinancePeriod) {
  const [stats, rows] = await Promise.all([
    fetchFinanceStats(companyId, period),
    fetchRecentTransactions(companyId),
  ]);
  return { stats, recent: rows.map(transformRecentTransaction) };
}

/** The company's money on one page, and the way to each list behind it. */
export function FinanceScreen() {
  const { companyId = '' } = useAuth();
  const { navigate } = useAppNavigation();
  const [period, setPeriod] = useState<FinancePeriod>('month');
  // The question carries the same company and period that the read is called with. Any further
  // argument given to `loadOverview` belongs in it too, or two different readings would share one
  // question.
  const overview = useRead({
    question: ['finance', 'overview', companyId, period],
    read: () => loadOverview(companyId, period),
    logAs: 'Error loading finance data:',
  });
  // Null both while there is no data yet and when the backend answers with no statistics. So the
  // page can be ready with null `stats`, and each card has to cope with that.
  const stats = overview.data?.stats ?? null;
  const periodWords = financePeriodLabel(period).toLowerCase();
  const toInvoices = () => navigate('Invoices');
  const toPayments = () => navigate('Payments');

  // The subtitle adds receipts and payments of the period: 7 in and 5 out over the month read "12
  // transactions · last 30 days". The top inset goes to the fixed strip, so the scroll area below
  // it starts at 0, and `progressViewOffset` is set after the spread to win over the value in
  // `scrollProps`.
  return (
    <FloatingScreen
      title="Finance"
      subtitle={
        stats
          ? `${stats.cash_in_count + stats.cash_out_count} transactions · ${periodWords}`
          : 'Financial overview'
      }
      actions={<PeriodPill period={period} onChoose={setPeriod} />}
    >
      {({ scrollProps, contentInset: { paddingTop, paddingBottom } }) => (
        <>
          <View style={[styles.fixed, { paddingTop }]}>
            <OverdueBanner stats={stats} onPress={toInvoices} />
          </View>
          <RefreshScroll
            scrollProps={{ ...scrollProps, progressViewOffset: 0 }}
            contentInset={{ paddingTop: 0, paddingBottom }}
            onRefresh={overview.refresh}
          >
            {overview.status === 'ready' ? (
              <View style={styles.page}>
                <OutOfDate flush read={overview} />
                <CashFlowCard stats={stats} periodWords={periodWords} />
                {stats && stats.pending_payments_count > 0 && (
                  <PendingStrip
                    text={`${counted(stats.pending_payments_count, 'pending payment')} · ${formatCurrency(stats.pending_payments_amount)}`}
                    onPress={toPayments}
                  />
                )}
                <QuickActions stats={stats} />
                <ReceivablesCard stats={stats} onPress={toInvoices} />
                <PayablesCard
                  stats={stats}
                  onPress={() => navigate('Payments', { initialDirection: 'made' })}
                />
                <RecentActivity items={overview.data.recent} onOpen={toPayments} />
                <View style={styles.buttons}>
                  <Button
                    title="Record Receipt"
                    size="lg"
                    style={styles.button}
                    onPress={() => navigate('RecordPayment', { mode: 'receipt' })}
                  />
                  <Button
                    title="Record Payment"
                    size="lg"
                    variant="secondary"
                    style={styles.button}
                    onPress={() => navigate('RecordPayment', { mode: 'payment' })}
                  />
                </View>
              </View>
            ) : (
              <NotReady
                read={overview}
                loading="Loading finance overview..."
                failedTitle="Couldn't load finance data"
              />
            )}
          </RefreshScroll>
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * The two buttons start from 165 each with a gap of 10, so they share a line from a row width of
 * 340. On a narrower one they wrap, and `flexGrow` stretches each to the full line.
 */
const styles = StyleSheet.create({
  fixed: { paddingHorizontal: 16, paddingBottom: 6 },
  page: { gap: 12, paddingHorizontal: 16, paddingTop: 6 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  button: { flexGrow: 1, flexBasis: 165, paddingHorizontal: 8 },
});
