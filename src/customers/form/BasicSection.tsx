import { StyleSheet, Text, View } from 'react-native';
import { useRouteParams } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { useSearch } from '@/ui/read/useSearch';
import { theme } from '@/ui/theme';
import { dotted } from '@/ui/words';
import type { PhoneMatch } from '../records';
import { comparableDigits, findCustomersByPhone } from '../service/customerSearch';
import { CollapsibleSection, formStyles } from './formParts';
import type { CustomerForm } from './useCustomerForm';

export function BasicSection({ form }: { form: CustomerForm }) {
  const { companyId = '' } = useAuth();
  const phone = form.field('phone');
  // The number that the form was opened with was already looked up by the screen before it.
  const isHandedIn = phone.value === useRouteParams('CustomerCreate')?.phone;
  const matches = useSearch({
    question: ['customers', 'by phone', companyId],
    text: isHandedIn ? '' : comparableDigits(phone.value),
    minLength: 1,
    search: (digits) => findCustomersByPhone(companyId, digits),
    enabled: !form.isEdit && !!companyId,
  });

  return (
    <CollapsibleSection title="Basic Information" icon="👤" badge="Required" isExpanded>
      <TextField
        label="Customer Name"
        required
        accessibilityLabel="Customer Name *"
        fitHint
        placeholder="Enter full name or business name"
        autoCapitalize="words"
        {...form.field('name')}
      />
      <TextField label="Phone Number" placeholder="+971 50 123 4567" inputMode="tel" {...phone} />
      {matches.found.length > 0 && !matches.error && (
        <View style={styles.hint}>
          <Text style={styles.heading}>Possible existing customer</Text>
          {matches.found.map((match) => (
            <View key={match.id} style={[formStyles.row, styles.wrapping]}>
              <Text style={styles.match}>{describe(match)}</Text>
              <Button
                title="Use existing"
                size="sm"
                disabled={form.saving}
                onPress={() => form.takeExisting(match)}
              />
            </View>
          ))}
          <Text style={formStyles.hint}>…or keep filling the form to create a new one.</Text>
        </View>
      )}
      <TextField
        label="Email Address"
        placeholder="customer@example.com"
        inputMode="email"
        autoCapitalize="none"
        {...form.field('email')}
      />
    </CollapsibleSection>
  );
}

const describe = ({ name, last_visit_date, total_visit_count }: PhoneMatch) =>
  dotted(
    name,
    last_visit_date && `last visit ${last_visit_date}`,
    total_visit_count && `${total_visit_count} visits`,
  );

const styles = StyleSheet.create({
  hint: {
    gap: 8,
    padding: 12,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.semantic.warningSoft,
  },
  heading: { fontSize: 13, fontWeight: theme.fontWeight.bold, color: '#92400E' },
  wrapping: { flexWrap: 'wrap' },
  match: { flexGrow: 1, flexBasis: 160, fontSize: 13, color: theme.colors.text.primary },
});
