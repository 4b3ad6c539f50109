import { useState } from 'react';
import { Text, View } from 'react-native';
import { sameAccount } from '@/app/backend/accountNumber';
import { messageOf } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { requestAttendanceCorrection } from '../attendance/corrections';
import { workforceStyles } from '../workforceStyles';
import { CORRECTION_STATUS_OPTIONS, EMPTY_CORRECTION, readCorrection } from './correctionRules';
import { DAY_STATUS_STYLES, type Day } from './month';

interface CorrectionFormProps {
  workerId: string;
  day: Day;
  onClose: () => void;
}

export function CorrectionForm({ workerId, day: { date, breakMinutes }, onClose }: CorrectionFormProps) {
  const { user, companyId = '' } = useAuth();
  const [form, setForm] = useState(() => ({ ...EMPTY_CORRECTION, minutes: String(breakMinutes) }));
  const field = (name: keyof typeof form) => ({
    value: form[name],
    onChangeText: (text: string) => setForm((before) => ({ ...before, [name]: text })),
  });

  const [send, sending] = useSingleRun(async () => {
    const asked = readCorrection(form);
    if ('problem' in asked) return showAlert(...asked.problem);
    const request = { ...asked, workDate: date, requestedBy: user?.id ?? null };
    const same = sameAccount();
    try {
      await requestAttendanceCorrection(companyId, workerId, request);
    } catch (error) {
      if (same()) tellFailure(error, 'Could not send', messageOf(error, 'Failed to submit the request'));
      return;
    } finally {
      // Also after a failure: an earlier press may have sent one, which the day then shows and lets withdraw.
      void readAgain(['workforce', 'attendance']);
    }
    if (!same()) return;
    onClose();
    showAlert('Request sent', 'Your supervisor will review the correction.');
  });

  const time = {
    maxLength: 5,
    keyboardType: 'numbers-and-punctuation',
    containerStyle: workforceStyles.fill,
  } as const;
  return (
    <>
      <Text style={workforceStyles.title}>What should this day be?</Text>
      <ChoiceChips
        options={CORRECTION_STATUS_OPTIONS.map((value) => ({ value, label: DAY_STATUS_STYLES[value].label }))}
        selected={form.status}
        onSelect={(status) => setForm({ ...form, status })}
      />
      <View style={workforceStyles.row}>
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
      <View style={workforceStyles.row}>
        <Button
          title="Cancel"
          variant="secondary"
          disabled={sending}
          onPress={onClose}
          style={workforceStyles.sharing}
        />
        <Button
          title="Send request"
          icon="feather:send"
          loading={sending}
          onPress={() => send()}
          style={workforceStyles.sharing}
        />
      </View>
    </>
  );
}
