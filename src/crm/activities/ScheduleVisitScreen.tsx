import { deviceToday } from '@/app/company/tenantClock';
import { useAuth } from '@/app/signin/useAuth';
import { CheckBox } from '@/ui/fields/CheckBox';
import { Paper } from '@/ui/ink';
import { common } from '../cards';
import { FormShell, NoCompany } from '../form/FormShell';
import { ChipSelect, Field, SectionLabel, TextField } from '../form/fields';
import { AssigneeField, CounterpartyFields } from '../form/peopleFields';
import { SubmitButton } from '../form/SubmitButton';
import { WhenFields } from '../form/WhenFields';
import { useScheduleVisit } from './useScheduleVisit';

const VISIT_TYPES = [
  { value: 'initial', label: 'Initial' },
  { value: 'followup', label: 'Follow-up' },
  { value: 'demo', label: 'Demo' },
  { value: 'inspection', label: 'Inspection' },
  { value: 'support', label: 'Support' },
] as const;

export function ScheduleVisitScreen() {
  const { companyId = '' } = useAuth();
  const { values, set, text, choice, party, errorOf, button } = useScheduleVisit(companyId);
  if (!companyId) return <NoCompany title="Schedule Visit" what="Visits" />;

  return (
    <FormShell
      title="Schedule Visit"
      subtitle="Plan a site or showroom visit"
      footer={<SubmitButton label="Schedule Visit" {...button} />}
    >
      <SectionLabel>Who</SectionLabel>
      <CounterpartyFields
        companyId={companyId}
        label="Visit is for"
        kinds={['customer', 'lead']}
        party={party}
        error={errorOf('party')}
      />

      <SectionLabel>What</SectionLabel>
      <Field label="Visit type" required>
        <ChipSelect options={VISIT_TYPES} {...choice('type')} />
      </Field>
      <Field label="Purpose" required error={errorOf('purpose')}>
        <TextField {...text('purpose')} placeholder="Measure and discuss" invalid={!!errorOf('purpose')} />
      </Field>
      <Field label="Location">
        <TextField {...text('location')} placeholder="Site address or showroom" multiline />
      </Field>

      <SectionLabel>When</SectionLabel>
      <WhenFields {...choice('when')} min={deviceToday()} />
      <Paper>
        <CheckBox
          label="Also add to Follow-ups"
          hint="Puts the visit on the CRM overview's Upcoming Follow-ups list."
          checked={values.remind}
          style={common.card}
          onChange={set('remind')}
        />
      </Paper>

      <SectionLabel>Ownership</SectionLabel>
      <AssigneeField companyId={companyId} {...choice('assignee')} />
      <Field label="Notes">
        <TextField {...text('notes')} placeholder="Anything the visitor should know" multiline />
      </Field>
    </FormShell>
  );
}
