/*
 * Shows one payslip in full, with the net pay on top, then the worker's details, the earnings and
 * deductions line by line, and a closing summary. It reads nothing itself: the payslip and worker
 * are handed in, and going back is left to `onBack`. The figures are shown as the payslip holds
 * them, without being added up again here.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { shareText } from '@/platform/links/share';
import { formatCurrency } from '@/ui/amounts/money';
import { DetailCard, Figure } from '@/ui/cards/DetailCard';
import { Fact } from '@/ui/cards/Fact';
import { Card } from '@/ui/kit';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { Band } from '../Band';
import type { WorkerRecord } from '../records';
import { shownName } from '../workers/workers';
import { workforceStyles } from '../workforceStyles';
import { type PayslipDetail, periodLabel, sharedPayslip } from './payslips';

/**
 * Spread into the `Figure` rows for deductions, both in the line list and in the summary, so the
 * two look the same.
 */
const TAKEN_OFF = { less: true, color: theme.colors.semantic.danger };

/**
 * The worker may be null, in which case the name reads "Employee" and the department a dash. The
 * payment date needs both the paid status and a `paid_at`, so an approved payslip shows none. Zero
 * overtime hours pass `false` as the value in place of "0 hrs".
 */
export function PayslipPage({
  payslip,
  worker,
  onBack,
}: {
  payslip: PayslipDetail;
  worker: WorkerRecord | null;
  onBack: () => void;
}) {
  const { net_pay, gross_earnings, total_deductions, paid_at } = payslip;
  // A failed share is only logged; the page stays as it is and the user gets no message.
  const share = () =>
    shareText(sharedPayslip(payslip)).catch((error) => console.error('Error sharing:', error));
  return (
    <FloatingScreen
      title={periodLabel(payslip)}
      subtitle="Payslip Details"
      onBack={onBack}
      actions={<FloatingHeaderAction icon="share-social-outline" label="Share payslip" onPress={share} />}
    >
      {({ scrollProps, contentInset }) => (
        <ScrollView {...scrollProps} contentContainerStyle={contentInset}>
          <View style={workforceStyles.page}>
            <Band style={styles.net}>
              <Text style={[workforceStyles.body, workforceStyles.white]}>Net Pay</Text>
              <Text style={[workforceStyles.figure, workforceStyles.white, styles.amount]}>
                {formatCurrency(net_pay)}
              </Text>
              {payslip.status === 'paid' && paid_at ? (
                <Text style={[workforceStyles.small, workforceStyles.white]}>
                  Paid on {formatPattern(paid_at, 'MMM d, yyyy')}
                </Text>
              ) : null}
            </Band>
            <Card style={workforceStyles.stack}>
              <Fact label="Name" value={(worker && shownName(worker)) || 'Employee'} />
              <Fact label="Department" value={worker?.department?.name || '—'} />
              <Fact label="Working Days" value={`${payslip.present_days} / ${payslip.working_days}`} />
              <Fact
                label="Overtime Hours"
                value={payslip.overtime_hours > 0 && `${payslip.overtime_hours} hrs`}
              />
            </Card>
            <Lines title="Earnings" total={gross_earnings} lines={payslip.earnings} />
            <Lines title="Deductions" total={total_deductions} lines={payslip.deductions} less />
            <Card style={workforceStyles.stack}>
              <Figure label="Gross Earnings" amount={gross_earnings} />
              <Figure label="Total Deductions" amount={total_deductions} {...TAKEN_OFF} />
              <Figure label="Net Pay" amount={net_pay} sum />
            </Card>
          </View>
        </ScrollView>
      )}
    </FloatingScreen>
  );
}

interface LinesProps {
  title: string;
  total: number;
  /**
   * Earnings and deductions have the same line shape, so one type serves both lists.
   */
  lines: PayslipDetail['earnings'];
  less?: boolean;
}

/**
 * The total in the heading is the one passed in, not the sum of the lines. With `less` it gets a
 * minus sign in front and the danger style, and each line takes on `TAKEN_OFF`; without it,
 * spreading `undefined` adds no props.
 */
const Lines = ({ title, total, lines, less }: LinesProps) => (
  <DetailCard
    title={title}
    action={
      <Text
        style={[workforceStyles.title, less && workforceStyles.danger]}
      >{`${less ? '-' : ''}${formatCurrency(total)}`}</Text>
    }
  >
    {lines.map((line, place) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: lines have no id, may be alike, and never move.
      <Figure key={place} {...line} {...(less && TAKEN_OFF)} />
    ))}
  </DetailCard>
);

const styles = StyleSheet.create({ net: { alignItems: 'center' }, amount: { fontSize: 30 } });
