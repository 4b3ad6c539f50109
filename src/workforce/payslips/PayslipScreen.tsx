/*
 * Lists the worker's payslips and opens one of them in place of the list. A tap on a card and a
 * period ID in the route both go through `open` in `useOpenPayslip`, which loads the detail; while
 * it is set, the screen draws `PayslipPage` instead. Both the list read and the detail wait for a
 * worker ID from `useMyWorker`, and without one `NoWorker` stands in for the list. Pulling down
 * then reads the worker profile again, since there is no payslip read to repeat.
 */
import Feather from '@expo/vector-icons/Feather';
import { useCallback, useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useStepBack } from '@/app/navigation/useStepBack';
import { showAlert } from '@/ui/asking/alerts';
import { Badge, Card, Currency } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { ReadView } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { RefreshScroll } from '@/ui/screen/RefreshScroll';
import { theme } from '@/ui/theme';
import { formatShortDate } from '@/ui/time/dates';
import { NoWorker } from '../workers/NoWorker';
import { useMyWorker } from '../workers/useMyWorker';
import { workforceStyles } from '../workforceStyles';
import { PayslipPage } from './PayslipPage';
import {
  getMyPayslipDetail,
  getMyPayslips,
  type PayslipDetail,
  type PayslipSummary,
  periodLabel,
} from './payslips';

const NOT_LINKED = 'No worker profile is linked to your account. Please contact HR.';
const NONE_YET = 'No payslips yet — a payslip appears here once HR approves the period.';

export function PayslipScreen() {
  const leave = useLeaveScreen();
  const me = useMyWorker();
  const { companyId, workerId } = me;
  const { payslip, open, close } = useOpenPayslip(companyId, workerId);
  const payslips = useRead({
    question: ['workforce', 'payslips', companyId, workerId],
    read: () => getMyPayslips(companyId, workerId ?? ''),
    enabled: !!workerId,
    logAs: 'Error loading payslips:',
  });

  // A handler is passed only while a payslip is open, so a step back then closes the payslip and
  // not the screen. As a hook, this has to stay above the early return below.
  useStepBack(payslip && close);

  if (payslip) return <PayslipPage payslip={payslip} worker={me.worker} onBack={close} />;
  return (
    <FloatingScreen title="My Payslips" subtitle="View your salary details" onBack={leave}>
      {(frame) => (
        <RefreshScroll {...frame} onRefresh={workerId ? payslips.refresh : me.refresh}>
          {workerId ? (
            <ReadView read={payslips} failedTitle="Could not load your payslips. Pull to retry.">
              {(rows) => (
                <View style={workforceStyles.page}>
                  {!rows.length && <Notice icon="document-text-outline" title={NONE_YET} />}
                  {rows.map((row) => (
                    <PayslipCard key={row.id} payslip={row} onPress={() => open(row.id)} />
                  ))}
                </View>
              )}
            </ReadView>
          ) : (
            <NoWorker me={me} notLinked={NOT_LINKED} />
          )}
        </RefreshScroll>
      )}
    </FloatingScreen>
  );
}

/** The payslip to show: tapped in the list, or named by a link that opened the screen, whichever came last. */
function useOpenPayslip(companyId: string, workerId: string | null) {
  const navigation = useAppNavigation();
  const wanted = useRouteParams('Payslip')?.periodId;
  const [payslip, setPayslip] = useState<PayslipDetail | null>(null);
  // Counts the requests to open a payslip. It is a ref because it must be readable after the wait
  // with its current value, and changing it needs no render.
  const asked = useRef(0);

  const open = useCallback(
    async (entryId: string) => {
      // Nothing is lost by returning here for a linked payslip: `open` depends on `workerId`, so
      // the effect below runs again once the worker is known.
      if (!workerId) return;
      const turn = ++asked.current;
      // This is the message for an answer without a payslip; a failed read replaces it below, so
      // the user can tell a refusal from an error worth retrying.
      let why = 'This payslip is not approved yet or does not belong to your account.';
      const found = await getMyPayslipDetail(companyId, workerId, entryId).catch((error) => {
        console.error('Error loading payslip detail:', error);
        why = 'Could not load this payslip. Please try again.';
      });
      // Only the latest request may act. If A is tapped as turn 1 and B as turn 2, A's late answer
      // finds the counter at 2 and is dropped, along with its alert.
      if (turn !== asked.current) return;
      // The alert is held back when the user has moved on to another screen, where it would make
      // no sense.
      if (found) setPayslip(found);
      else if (navigation.isFocused()) showAlert('Payslip unavailable', why);
    },
    [companyId, workerId, navigation],
  );

  useEffect(() => {
    if (wanted) void open(wanted);
  }, [wanted, open]);

  return { payslip, open, close: () => setPayslip(null) };
}

const PAID = { label: 'Paid', color: '#059669', backgroundColor: '#D1FAE5' };
/**
 * Used for every status other than paid. The list leaves out entries that are merely calculated,
 * as the tests check, so these do not end up with this badge.
 */
const APPROVED = { label: 'Approved', color: '#D97706', backgroundColor: '#FEF3C7' };

const PayslipCard = ({ payslip, onPress }: { payslip: PayslipSummary; onPress: () => void }) => (
  <Card onPress={onPress} style={workforceStyles.stack}>
    <View style={workforceStyles.spread}>
      <View style={workforceStyles.fill}>
        <Text style={workforceStyles.title}>{periodLabel(payslip)}</Text>
        <Text
          style={workforceStyles.hint}
        >{`${formatShortDate(payslip.period_start)} - ${formatShortDate(payslip.period_end)}`}</Text>
      </View>
      <Badge {...(payslip.status === 'paid' ? PAID : APPROVED)} />
    </View>
    <View style={workforceStyles.row}>
      <Text style={[workforceStyles.hint, workforceStyles.fill]}>Net Pay</Text>
      <Currency amount={payslip.net_pay} size="lg" />
      <Feather name="chevron-right" size={18} color={theme.colors.text.muted} />
    </View>
  </Card>
);
