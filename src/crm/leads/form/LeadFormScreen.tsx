import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { readCrmAgain, reasonOf } from '../../changeRecord';
import { FormShell, NoCompany } from '../../form/FormShell';
import { ChipSelect, Field, SectionLabel, TextField } from '../../form/fields';
import { AssigneeField } from '../../form/peopleFields';
import { SubmitButton } from '../../form/SubmitButton';
import { useForm, useSubmit } from '../../form/useForm';
import { createLead } from '../leads';
import { EMPTY_LEAD, leadOf, leadProblems, PRIORITIES, PROJECT_TYPES, SOURCES } from './leadForm';

export function LeadFormScreen() {
  const { companyId = '', currency } = useAuth();
  const leave = useLeaveScreen();
  const { values, set, text, choice } = useForm(EMPTY_LEAD);
  const { record, saving } = useNewRecord();
  const lead = leadOf(values);
  const save = () =>
    record({
      what: `the lead “${lead.name}”`,
      write: (id) => createLead(companyId, { id, ...lead }),
      saved() {
        readCrmAgain();
        showAlert('Lead added', `${lead.name} is now in the pipeline as a new lead.`, [
          { text: 'Done', onPress: leave },
        ]);
      },
      refusal: (error) => ['Could not save lead', reasonOf(error)],
    });
  const { errorOf, button } = useSubmit(leadProblems(values), save);
  if (!companyId) return <NoCompany title="Add Lead" what="Leads" />;

  return (
    <FormShell
      title="Add Lead"
      subtitle="Capture a new inquiry"
      footer={<SubmitButton label="Save Lead" busy={saving} {...button} />}
    >
      <SectionLabel>Who</SectionLabel>
      <Field label="Name" required error={errorOf('name')}>
        <TextField
          {...text('name')}
          placeholder="Full name"
          autoCapitalize="words"
          invalid={!!errorOf('name')}
        />
      </Field>
      <Field label="Phone" error={errorOf('contact')}>
        <TextField
          {...text('phone')}
          placeholder="Mobile number"
          keyboardType="phone-pad"
          invalid={!!errorOf('contact')}
        />
      </Field>
      <Field label="Email">
        <TextField
          {...text('email')}
          placeholder="name@example.com"
          keyboardType="email-address"
          autoCapitalize="none"
        />
      </Field>
      <Field label="Company">
        <TextField {...text('company')} placeholder="Business name (optional)" autoCapitalize="words" />
      </Field>

      <SectionLabel>Where it came from</SectionLabel>
      <Field label="Source" required>
        <ChipSelect options={SOURCES} {...choice('source')} />
      </Field>
      <Field label="Priority" required>
        <ChipSelect options={PRIORITIES} {...choice('priority')} />
      </Field>

      <SectionLabel>What they want</SectionLabel>
      <Field label="Project type">
        <ChipSelect
          options={PROJECT_TYPES}
          value={values.projectType}
          onChange={(type) => set('projectType')(type === values.projectType ? null : type)}
        />
      </Field>
      <Field
        label="Estimated value"
        error={errorOf('value')}
        hint={`In ${currency || 'AED'}. This is an estimate — the quote owns the real commercial value.`}
      >
        <TextField {...text('value')} placeholder="0" keyboardType="numeric" invalid={!!errorOf('value')} />
      </Field>
      <Field label="Requirement">
        <TextField {...text('requirement')} placeholder="What are they asking for?" multiline />
      </Field>

      <SectionLabel>Ownership</SectionLabel>
      <AssigneeField companyId={companyId} {...choice('assignee')} />
    </FormShell>
  );
}
