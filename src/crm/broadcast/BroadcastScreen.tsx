/*
 * Draws the form for a WhatsApp broadcast, with its state taken from useBroadcast and spread into
 * the fields as value, options and onChange. Without a company it shows a notice instead. With an
 * unfinished broadcast and none running it gives way to RestOfBroadcast. While one is being sent,
 * its progress takes the place of the button in the footer, so a second one can't be started from
 * here.
 */
import { whyFailed } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { FormShell, NoCompany } from '../form/FormShell';
import { ChipSelect, Field, SectionLabel } from '../form/fields';
import { PickerField } from '../form/PickerField';
import { FC } from '../form/palette';
import { SubmitButton } from '../form/SubmitButton';
import { AudienceCard, Note, Preview, Sending } from './broadcastCards';
import { RestOfBroadcast } from './RestOfBroadcast';
import { useUnfinished } from './unfinished';
import { useBroadcast } from './useBroadcast';
import type { Audience } from './whatsapp';

/**
 * The const assertion keeps the values as literal types; as plain strings they would not fit
 * Audience.
 */
const AUDIENCES = [
  { value: 'customers', label: 'Customers' },
  { value: 'leads', label: 'Leads' },
] as const;

export function BroadcastScreen() {
  const { companyId = '' } = useAuth();
  const { connection, template, audience, reachable, progress, button } = useBroadcast(companyId);
  // Called ahead of the early returns below, since React needs the same hooks in the same order on
  // each render.
  const rest = useUnfinished();
  if (!companyId) return <NoCompany title="Send Broadcast" what="Broadcasts" />;
  // The stored list also holds the broadcast that is being sent, because runBroadcast stores it
  // before the first message. Without the check of progress, starting one would replace the form
  // with the offer to send its rest.
  if (rest && !progress) return <RestOfBroadcast rest={rest} />;
  // Used only once a connection is chosen, as the templates are not read before that.
  const templateWords = template.options.status === 'loading' ? 'Loading templates…' : 'Choose a template';

  return (
    <FormShell
      title="Send Broadcast"
      subtitle="One approved template, one audience"
      footer={progress ? <Sending {...progress} /> : <SubmitButton {...button} />}
    >
      <SectionLabel>Channel</SectionLabel>
      <Field
        label="WhatsApp connection"
        required
        hint="Only active connections are listed. Access tokens stay on the server."
      >
        <PickerField
          {...connection}
          placeholder={connection.options.status === 'loading' ? 'Loading…' : 'Choose a connection'}
        />
      </Field>
      {connection.options.data?.length === 0 && (
        <Note
          icon="info"
          color={FC.inkSoft}
          text="No active WhatsApp connection. Connect one from the web app under Marketing → Connections before broadcasting."
        />
      )}

      <SectionLabel>Message</SectionLabel>
      <Field
        label="Template"
        required
        hint="Only Meta-approved templates can be sent to people outside a 24-hour conversation window."
      >
        <PickerField
          {...template}
          disabled={!connection.value}
          placeholder={connection.value ? templateWords : 'Choose a connection first'}
        />
      </Field>
      {!!template.options.error && (
        <Note
          text={`Could not load templates. ${whyFailed(template.options.error, 'This is a connection problem, not an empty list.')}`}
          onRetry={template.options.retry}
        />
      )}
      {template.value?.raw.body ? <Preview body={template.value.raw.body} /> : null}

      <SectionLabel>Audience</SectionLabel>
      <Field label="Send to" required>
        <ChipSelect<Audience> options={AUDIENCES} {...audience} />
      </Field>
      <AudienceCard audience={audience.value} read={reachable} />
      <Note
        icon="alert-triangle"
        color="#B45309"
        text="A broadcast cannot be recalled. Check the template and the audience before sending."
      />
    </FormShell>
  );
}
