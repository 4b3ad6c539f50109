import { StyleSheet, Text, View } from 'react-native';
import { DoneDialog } from '@/ui/asking/Dialog';
import { Dot } from '@/ui/cards/Dot';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { counted } from '@/ui/words';
import type { LeaveApplicationRecord, LeaveTypeRecord } from '../../records';
import { workforceStyles } from '../../workforceStyles';
import { daySpan } from './leaveRules';

interface SubmittedCardProps {
  request: LeaveApplicationRecord;
  type: LeaveTypeRecord | undefined;
  onRequests: () => void;
  onClose: () => void;
}

export function SubmittedCard({
  request: { start_date, end_date, total_days, status },
  type,
  onRequests,
  onClose,
}: SubmittedCardProps) {
  return (
    <DoneDialog title="Request Submitted" onClose={onClose}>
      <Text style={[workforceStyles.hint, workforceStyles.centred]}>
        {status === 'pending'
          ? 'Your leave request has been sent for approval.'
          : `Your leave request has already been ${status}.`}
      </Text>
      <View style={[workforceStyles.row, styles.pill]}>
        <Dot color={type?.color || theme.colors.brand.primary} />
        <Text style={workforceStyles.body}>{type?.name ?? 'Leave'}</Text>
      </View>
      <Text style={[workforceStyles.title, workforceStyles.centred]}>{daySpan(start_date, end_date)}</Text>
      <Text style={[workforceStyles.hint, workforceStyles.centred]}>
        {counted(total_days, 'working day')}
      </Text>
      <Button title="View My Requests" fullWidth onPress={onRequests} />
      <Button title="Apply Another Leave" variant="ghost" fullWidth onPress={onClose} />
    </DoneDialog>
  );
}

const styles = StyleSheet.create({
  pill: {
    alignSelf: 'center',
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 16,
    backgroundColor: theme.colors.neutral.card,
  },
});
