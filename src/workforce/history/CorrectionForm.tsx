import { useState } from 'react';
import { Text, View } from 'react-native';
import { messageOf } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { readAgain } from '@/ui/read/readAgain';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { formatPattern } from '@/ui/time/datePattern';
import { useSingleRun } from '@/ui/useSingleRun';
import { requestAttendanceCorrection } from '../attendance/corrections';
import { look } from '../pieces/look';
import {
  CORRECTION_STATUS_OPTIONS,
  EMPTY_CORRECTION,
  endsNextMorning,
  readCorrection,
} from './correctionRules';
import { DAY_STATUS_STYLES } from './month';

export function CorrectionForm({
  workerId,
  date,
  onClose,
}: {
  workerId: string;
  date: string;
  onClose: () => void;
}) {
  const { user, companyId = '' } = useAuth();
  const [form, setForm] = useState(EMPTY_CORRECTION);
  const field = (name: keyof typeof form) => ({
    value: form[name],
    onChangeText: (text: string) => setForm((before) => ({ ...before, [name]: text })),
  });

  const { record } = useNewRecord();
  const [send, sending] = useSingleRun(async () => {
    const asked = readCorrection(form);
    if ('problem' in asked) return showAlert(...asked.problem);
    const nextMorning = `You came at ${asked.firstIn}. Did you leave at ${asked.lastOut} on the next morning?`;
    if (endsNextMorning(asked) && !(await confirm('Check the times', nextMorning, 'Next Morning'))) return;
    await record({
      what: `the correction of ${formatPattern(date, 'MMM d, yyyy')}`,
      write: (id) =>
        requestAttendanceCorrection(companyId, workerId, {
          ...asked,
          id,
          workDate: date,
          requestedBy: user?.id ?? null,
        }),
      saved() {
        onClose();
        showAlert('Request sent', 'Your supervisor will review the correction.');
      },
      refusal: (error) => ['Could not send', messageOf(error, 'Failed to submit the request')],
    });
    await readAgain(['workforce', 'attendance']);
  });

  const time = { maxLength: 5, keyboardType: 'numbers-and-punctuation', containerStyle: look.fill } as const;
  return (
    <>
      <Text style={look.title}>What should this day be?</Text>
      <ChoiceChips
        options={CORRECTION_STATUS_OPTIONS.map((value) => ({ value, label: DAY_STATUS_STYLES[value].label }))}
        selected={form.status}
        onSelect={(status) => setForm({ ...form, status })}
      />
      <View style={look.row}>
        <TextField label="Check in (HH:MM)" placeholder="09:00" {...time} {...field('checkIn')} />
        <TextField label="Check out (HH:MM)" placeholder="18:00" {...time} {...field('checkOut')} />
      </View>
      <TextField
        label="Break (min)"
        placeholder="0"
        maxLength={3}
        keyboardType="number-pad"
        {...field('minutes')}
      />
      <TextField
        label="Reason"
        placeholder="e.g. Forgot to punch out — left at 6 pm"
        multiline
        {...field('reason')}
      />
      <View style={look.row}>
        <Button
          title="Cancel"
          variant="secondary"
          disabled={sending}
          onPress={onClose}
          style={look.sharing}
        />
        <Button
          title="Send request"
          icon="feather:send"
          loading={sending}
          onPress={() => send()}
          style={look.sharing}
        />
      </View>
    </>
  );
}
