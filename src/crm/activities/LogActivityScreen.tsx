import { deviceToday } from '@/app/company/tenantClock';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { readCrmAgain, reasonOf } from '../changeRecord';
import { FormShell, NoCompany } from '../form/FormShell';
import { ChipSelect, Field, SectionLabel, TextField } from '../form/fields';
import { CounterpartyFields, useCounterparty } from '../form/peopleFields';
import { SubmitButton } from '../form/SubmitButton';
import { useForm, useSubmit } from '../form/useForm';
import { WhenFields } from '../form/WhenFields';
import { pretty } from '../overview/formats';
import type { ActivityType } from '../records';
import { createActivity } from './activities';
import { readMinutes } from './minutes';

const chips = <Value extends string>(...values: Value[]) =>
  values.map((value) => ({ value, label: pretty(value) }));
const TYPES = chips<ActivityType>('call', 'meeting', 'visit', 'email', 'note');
const OUTCOMES = chips<string>(
  'interested',
  'callback',
  'not_reachable',
  'no_answer',
  'voicemail',
  'rejected',
  'wrong_number',
);

export function LogActivityScreen() {
  const { companyId = '' } = useAuth();
  const leave = useLeaveScreen();
  const party = useCounterparty('lead', useRouteParams('LogActivity'));
  const { values, set, text, choice } = useForm({
    type: 'call' as ActivityType,
    subject: '',
    outcome: null as string | null,
    notes: '',
    duration: '',
    when: new Date(),
  });
  const { minutes, problem } = readMinutes(values.duration);
  const name = party.chosen?.name;
  const subject = values.subject.trim();
  const { record, saving } = useNewRecord();
  const save = () =>
    record({
      what: `“${subject}” with ${name}`,
      write: (id) =>
        createActivity(companyId, {
          id,
          ...party.columns,
          activity_type: values.type,
          subject,
          description: values.notes.trim(),
          status: 'completed',
          outcome: values.type === 'call' ? values.outcome : null,
          completed_at: values.when.toISOString(),
          duration_minutes: minutes,
        }),
      saved() {
        readCrmAgain();
        showAlert('Activity logged', `Recorded against ${name}.`, [{ text: 'Done', onPress: leave }]);
      },
      refusal: (error) => ['Could not log activity', reasonOf(error)],
    });
  const { errorOf, button } = useSubmit(
    {
      party:
        !party.chosen && 'Pick who this was about — an activity attached to nobody cannot be found again.',
      subject: !values.subject.trim() && 'Give the activity a subject.',
      duration: problem,
    },
    save,
  );
  if (!companyId) return <NoCompany title="Log Activity" what="Activities" />;

  return (
    <FormShell
      title="Log Activity"
      subtitle="Record what just happened"
      footer={<SubmitButton label="Log Activity" busy={saving} {...button} />}
    >
      <SectionLabel>About</SectionLabel>
      <CounterpartyFields
        companyId={companyId}
        label="This was about"
        kinds={['lead', 'customer']}
        party={party}
        error={errorOf('party')}
      />

      <SectionLabel>What happened</SectionLabel>
      <Field label="Type" required>
        <ChipSelect options={TYPES} {...choice('type')} />
      </Field>
      <Field label="Subject" required error={errorOf('subject')}>
        <TextField
          {...text('subject')}
          placeholder="Discussed pricing for modular kitchen"
          invalid={!!errorOf('subject')}
        />
      </Field>
      {values.type === 'call' && (
        <Field label="Call outcome">
          <ChipSelect
            options={OUTCOMES}
            value={values.outcome}
            onChange={(outcome) => set('outcome')(outcome === values.outcome ? null : outcome)}
          />
        </Field>
      )}
      <Field label="Notes">
        <TextField {...text('notes')} placeholder="Anything worth remembering" multiline />
      </Field>

      <SectionLabel>When</SectionLabel>
      <WhenFields {...choice('when')} max={deviceToday()} />
      <Field label="Duration (minutes)" error={errorOf('duration')}>
        <TextField
          {...text('duration')}
          placeholder="e.g. 15"
          keyboardType="numeric"
          invalid={!!errorOf('duration')}
        />
      </Field>
    </FormShell>
  );
}
