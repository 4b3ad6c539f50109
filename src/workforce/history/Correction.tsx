import Feather from '@expo/vector-icons/Feather';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { messageOf } from '@/app/backend/failures';
import { tenantToday } from '@/app/company/tenantClock';
import { showAlert } from '@/ui/asking/alerts';
import { Button } from '@/ui/kit';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { cancelCorrectionRequest } from '../attendance/corrections';
import type { AttendanceCorrectionRequestRecord } from '../records';
import { workforceStyles } from '../workforceStyles';
import { CorrectionForm } from './CorrectionForm';
import type { Day } from './month';

const CORRECTION_STATUS_STYLES = {
  pending: { label: 'Correction pending', color: '#D97706', icon: 'clock' },
  approved: { label: 'Correction approved', color: '#16A34A', icon: 'check-circle' },
  rejected: { label: 'Correction rejected', color: '#DC2626', icon: 'x-circle' },
  cancelled: { label: 'Correction withdrawn', color: '#64748B', icon: 'clock' },
} as const;

/** On a past day in the attendance history: the state of its correction request, and the form to send one. */
export function Correction({ day, workerId }: { day: Day; workerId: string }) {
  const { date, request } = day;
  const [asking, setAsking] = useState(false);
  const mayCorrect = date < tenantToday() && request?.status !== 'pending';
  return (
    <>
      {request && <RequestState request={request} />}
      {mayCorrect && !asking && (
        <Button title="Request correction" variant="secondary" onPress={() => setAsking(true)} />
      )}
      {mayCorrect && asking && (
        <CorrectionForm workerId={workerId} day={day} onClose={() => setAsking(false)} />
      )}
    </>
  );
}

function RequestState({ request }: { request: AttendanceCorrectionRequestRecord }) {
  const { label, color, icon } = CORRECTION_STATUS_STYLES[request.status] ?? {
    ...CORRECTION_STATUS_STYLES.cancelled,
    label: request.status,
  };
  const isPending = request.status === 'pending';
  const [withdraw, withdrawing] = useSingleRun(async () => {
    await cancelCorrectionRequest(request.company_id, request.id, request.worker_id).catch((error) =>
      tellFailure(error, 'Could not withdraw', messageOf(error, 'Failed to withdraw the request')),
    );
    await readAgain(['workforce', 'attendance']);
  });
  const ask = () =>
    showAlert('Withdraw request?', 'Your supervisor will no longer see this correction request.', [
      { text: 'Keep it', style: 'cancel' },
      { text: 'Withdraw', style: 'destructive', onPress: () => withdraw() },
    ]);
  return (
    <View style={workforceStyles.stack}>
      <View style={workforceStyles.row}>
        <Feather name={icon} size={16} color={color} />
        <Text style={[workforceStyles.body, workforceStyles.fill, { color }]}>{label}</Text>
        {isPending && (
          <Button title="Withdraw" variant="secondary" size="sm" loading={withdrawing} onPress={ask} />
        )}
      </View>
      {!isPending && request.decision_note ? (
        <Text style={workforceStyles.hint}>{request.decision_note}</Text>
      ) : null}
    </View>
  );
}
