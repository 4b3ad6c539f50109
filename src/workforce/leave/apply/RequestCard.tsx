import { Text, View } from 'react-native';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Badge, Card } from '@/ui/kit';
import { formatPattern } from '@/ui/time/datePattern';
import { capitalised } from '@/ui/words';
import type { LeaveApplicationRecord, LeaveTypeRecord } from '../../records';
import { workforceStyles } from '../../workforceStyles';
import { typeLook } from './leaveRules';

const LEAVE_STATUS_COLORS: Record<string, string> = {
  approved: '#10B981',
  rejected: '#EF4444',
  cancelled: '#6B7280',
  withdrawn: '#6B7280',
};

export function RequestCard({
  request,
  type,
}: {
  request: LeaveApplicationRecord;
  type: LeaveTypeRecord | undefined;
}) {
  const { status, start_date, end_date, total_days, reason, rejection_reason } = request;
  const color = LEAVE_STATUS_COLORS[status] ?? '#F59E0B';
  return (
    <Card style={workforceStyles.stack}>
      <View style={workforceStyles.spread}>
        <LookBadge look={typeLook(type)} />
        <Badge label={capitalised(status)} color={color} backgroundColor={`${color}20`} />
      </View>
      <Text
        style={workforceStyles.body}
      >{`${formatPattern(start_date, 'MMM d')} - ${formatPattern(end_date, 'MMM d, yyyy')} (${total_days} days)`}</Text>
      {reason ? (
        <Text numberOfLines={2} style={workforceStyles.hint}>
          {reason}
        </Text>
      ) : null}
      {rejection_reason ? (
        <Text style={[workforceStyles.hint, workforceStyles.refusal, workforceStyles.danger]}>
          Reason: {rejection_reason}
        </Text>
      ) : null}
    </Card>
  );
}
