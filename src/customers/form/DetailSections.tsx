import { View } from 'react-native';
import { TextField } from '@/ui/fields/TextField';
import { readTypedNumber } from '@/ui/fields/typedNumber';
import { CollapsibleSection, formStyles, OptionPicker } from './formParts';
import { numberFaults } from './formValues';
import type { CustomerForm } from './useCustomerForm';

const CURRENCIES = ['AED', 'USD', 'INR', 'EUR'].map((code) => ({ value: code, label: code }));

export const ContactSection = ({ form }: { form: CustomerForm }) => (
  <CollapsibleSection
    title="Contact Details"
    icon="📞"
    badge={form.values.alternate_phone && '1 added'}
    {...form.section('contact')}
  >
    <TextField
      label="Alternate Phone"
      placeholder="Secondary contact number"
      inputMode="tel"
      {...form.field('alternate_phone')}
    />
  </CollapsibleSection>
);

export function BusinessSection({ form }: { form: CustomerForm }) {
  const { credit_limit, tax_id, currency } = form.values;
  const isConfigured = (readTypedNumber(credit_limit) ?? 0) > 0 || !!tax_id;
  const faults = numberFaults(form.values);
  return (
    <CollapsibleSection
      title="Business & Credit"
      icon="💼"
      badge={isConfigured && 'Configured'}
      {...form.section('business')}
    >
      <View style={formStyles.pair}>
        <TextField
          label="Credit Limit"
          placeholder="0"
          inputMode="decimal"
          error={faults.credit_limit}
          containerStyle={formStyles.fill}
          {...form.field('credit_limit')}
        />
        <TextField
          label="Payment Terms (days)"
          placeholder="30"
          inputMode="numeric"
          error={faults.payment_terms_days}
          // Wide enough for its label to stay on one line.
          containerStyle={[formStyles.fill, { flex: 1.4 }]}
          {...form.field('payment_terms_days')}
        />
      </View>
      <TextField label="Tax ID / TRN" placeholder="Tax Registration Number" {...form.field('tax_id')} />
      <OptionPicker
        label="Currency"
        value={currency}
        options={CURRENCIES}
        onSelect={(currency) => form.change({ currency })}
      />
    </CollapsibleSection>
  );
}

export const NotesSection = ({ form }: { form: CustomerForm }) => (
  <CollapsibleSection title="Notes" icon="📝" badge={form.values.notes && 'Added'} {...form.section('notes')}>
    <TextField
      label="Internal Notes"
      placeholder="Any additional information about this customer..."
      multiline
      numberOfLines={4}
      {...form.field('notes')}
    />
  </CollapsibleSection>
);
