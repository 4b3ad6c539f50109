import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, Text, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { useAuth } from '@/app/signin/useAuth';
import { common } from '../cards';
import { FormShell, NoCompany } from '../form/FormShell';
import { ChipSelect, Field, SectionLabel, TextField } from '../form/fields';
import { FC } from '../form/palette';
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
      <Pressable
        accessibilityRole="checkbox"
        accessibilityLabel="Also add to Follow-ups"
        aria-checked={values.remind}
        onPress={() => set('remind')(!values.remind)}
        style={[common.card, common.row]}
      >
        <Ionicons
          name={values.remind ? 'checkbox' : 'square-outline'}
          size={24}
          color={values.remind ? FC.green : FC.inkFaint}
        />
        <View style={common.fill}>
          <Text style={common.strong}>Also add to Follow-ups</Text>
          <Text style={common.small}>Puts the visit on the CRM overview's Upcoming Follow-ups list.</Text>
        </View>
      </Pressable>

      <SectionLabel>Ownership</SectionLabel>
      <AssigneeField companyId={companyId} {...choice('assignee')} />
      <Field label="Notes">
        <TextField {...text('notes')} placeholder="Anything the visitor should know" multiline />
      </Field>
    </FormShell>
  );
}
