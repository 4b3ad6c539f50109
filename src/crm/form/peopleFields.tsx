import { useState } from 'react';
import type { Choice } from '../choices';
import type { LeadParams } from '../routes';
import { ChipSelect, Field } from './fields';
import { PickerField } from './PickerField';
import { useChoices } from './useChoices';

type Kind = 'lead' | 'customer';

/**
 * The choice of the lead or customer that a record is about. Switching between the two keeps both choices; only the visible one is saved.
 */
export function useCounterparty(firstKind: Kind, params?: LeadParams) {
  const [kind, setKind] = useState(firstKind);
  const [sides, setSides] = useState<Record<Kind, Choice | null>>({
    lead: params?.leadId ? { id: params.leadId, name: params.leadName || 'Selected lead' } : null,
    customer: null,
  });
  const chosen = sides[kind];
  const id = chosen?.id ?? null;
  return {
    kind,
    setKind,
    chosen,
    choose: (choice: Choice | null) => setSides({ ...sides, [kind]: choice }),
    columns: { lead_id: kind === 'lead' ? id : null, customer_id: kind === 'customer' ? id : null },
  };
}

interface CounterpartyFieldsProps {
  companyId: string;
  label: string;
  /** In the order of their chips. */
  kinds: readonly Kind[];
  party: ReturnType<typeof useCounterparty>;
  error: string | false;
}

export function CounterpartyFields({ companyId, label, kinds, party, error }: CounterpartyFieldsProps) {
  const options = useChoices(`${party.kind}-options`, companyId);
  return (
    <>
      <Field label={label} required error={error}>
        <ChipSelect
          options={kinds.map((value) => ({ value, label: `A ${value}` }))}
          value={party.kind}
          onChange={party.setKind}
        />
      </Field>
      <Field label={party.kind === 'lead' ? 'Lead' : 'Customer'} required>
        <PickerField
          value={party.chosen}
          options={options}
          placeholder={`Choose a ${party.kind}`}
          onChange={party.choose}
        />
      </Field>
    </>
  );
}

interface ChoiceFieldProps {
  companyId: string;
  value: Choice | null;
  onChange: (choice: Choice | null) => void;
}

export function AssigneeField({ companyId, ...picker }: ChoiceFieldProps) {
  return (
    <Field label="Assign to" hint="Leave empty to keep it unassigned.">
      <PickerField {...picker} options={useChoices('assignable-users', companyId)} placeholder="Unassigned" />
    </Field>
  );
}

export function CustomerPicker({ companyId, ...picker }: ChoiceFieldProps) {
  return (
    <PickerField
      {...picker}
      options={useChoices('customer-options', companyId)}
      placeholder="Choose a customer"
    />
  );
}
