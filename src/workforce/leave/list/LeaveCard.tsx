/*
 * Draws one leave application as a card, with its type and status on top, then its dates and
 * length, then the half day, reason and refusal where they apply. It keeps no state of its own.
 * Whether `decision` is given splits its two uses: with it the card names the worker and offers
 * Reject and Approve, without it the card is only for reading. Both buttons share one busy flag,
 * so neither looks ready while the other's request is running.
 */
import Feather from '@expo/vector-icons/Feather';
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Badge, Button, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { capitalised, counted } from '@/ui/words';
import type { LeaveApplicationRecord } from '../../records';
import { fullName } from '../../workers/workers';
import { workforceStyles } from '../../workforceStyles';

/**
 * Keyed by application status. A status without an entry here borrows the pending look in the
 * card, yet its label still shows the real status, so a new status needs its own entry to stand
 * out.
 */
const STATUS_LOOKS = {
  pending: { background: '#FEF3C7', color: '#D97706', icon: 'clock' },
  approved: { background: '#DCFCE7', color: '#16A34A', icon: 'check-circle' },
  rejected: { background: '#FEE2E2', color: '#DC2626', icon: 'x-circle' },
  cancelled: { background: '#F1F5F9', color: '#64748B', icon: 'slash' },
} as const;

const { brand, text } = theme.colors;

interface LeaveCardProps {
  application: LeaveApplicationRecord;
  /** Given for a colleague's application. */
  decision?: { busy: boolean; onApprove: () => void; onReject: () => void };
}

/**
 * The joined rows may be absent. Without a leave type the bar turns blue and the title reads
 * "Leave"; without a worker the name row is dropped, but the buttons stay, since they depend on
 * `decision` alone. For a half day, any `half_day_type` other than `first_half` is shown as the
 * second half. A rejection reason is shown only while the status is rejected.
 */
export function LeaveCard({ application, decision }: LeaveCardProps) {
  const { status, leave_type, worker, start_date, end_date, total_days, reason, rejection_reason } =
    application;
  // A leave within one day shows its date once: March 5 to March 5 gives "Mar 5, 2024", while
  // March 5 to 7 gives "Mar 5 - Mar 7, 2024". The year is printed only after the end date.
  const from = start_date === end_date ? '' : `${formatPattern(start_date, 'MMM d')} - `;
  return (
    <Card style={workforceStyles.stack}>
      <View style={workforceStyles.row}>
        <View style={[styles.bar, { backgroundColor: leave_type?.color || '#3B82F6' }]} />
        <Text style={[workforceStyles.title, workforceStyles.fill]}>{leave_type?.name || 'Leave'}</Text>
        <LookBadge look={STATUS_LOOKS[status] ?? STATUS_LOOKS.pending} label={capitalised(status)} />
      </View>
      {decision && worker && (
        <View style={workforceStyles.row}>
          <Feather name="user" size={14} color={text.secondary} />
          <Text style={workforceStyles.body}>{fullName(worker)}</Text>
          <Text style={workforceStyles.small}>{worker.employee_code}</Text>
        </View>
      )}
      <View style={workforceStyles.row}>
        <Feather name="calendar" size={14} color={text.secondary} />
        <Text style={[workforceStyles.body, workforceStyles.fill]}>
          {from + formatPattern(end_date, 'MMM d, yyyy')}
        </Text>
        <Badge label={counted(total_days, 'day')} color={brand.primary} />
      </View>
      {application.is_half_day && (
        <View style={workforceStyles.row}>
          <Ionicons name="contrast" size={14} color={text.secondary} />
          <Text style={workforceStyles.hint}>
            {application.half_day_type === 'first_half' ? 'First Half' : 'Second Half'}
          </Text>
        </View>
      )}
      {reason ? <Text style={workforceStyles.hint}>{reason}</Text> : null}
      {status === 'rejected' && rejection_reason ? (
        <View style={[workforceStyles.row, workforceStyles.refusal]}>
          <Feather name="info" size={14} style={workforceStyles.danger} />
          <Text style={[workforceStyles.hint, workforceStyles.danger]}>{rejection_reason}</Text>
        </View>
      ) : null}
      {decision && (
        <View style={workforceStyles.row}>
          <Button
            title="Reject"
            variant="tinted"
            icon="feather:x"
            loading={decision.busy}
            onPress={decision.onReject}
            style={workforceStyles.sharing}
          />
          <Button
            title="Approve"
            icon="feather:check"
            loading={decision.busy}
            onPress={decision.onApprove}
            style={workforceStyles.sharing}
          />
        </View>
      )}
      <Text style={[workforceStyles.hint, styles.applied]}>
        Applied {formatPattern(application.created_at, 'MMM d, yyyy')}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  bar: { width: 4, height: 20, borderRadius: 2 },
  applied: { fontSize: 12, textAlign: 'right' },
});
