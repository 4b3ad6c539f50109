/*
 * Draws the page of a supplier's own fields, from type and name down to the notes. It keeps no
 * state: values, mode and lock come in through `form`, and each change goes back through
 * `form.edit`, so the owner of the form decides what else changes with a field. Two small helpers
 * turn a field's name into the props of its input, which keeps the cards below to labels and
 * layout.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useTenant } from '@/app/useTenant';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Segments } from '@/ui/fields/Segments';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { RatingStars } from './RatingStars';
import type { TextName } from './supplierForm';
import { TYPES } from './supplierTypes';
import type { SupplierForm } from './useSupplierForm';

/**
 * The code stays read-only even when the form is unlocked, because it is generated and not typed.
 * Cancel and save are left out in view mode, and both are disabled while saving, so a second press
 * cannot start another save.
 */
export function InfoTab({ form }: { form: SupplierForm }) {
  // `locked` decides whether fields accept input; `mode` decides only about placeholders and the
  // buttons at the bottom.
  const { values, locked, mode, edit } = form;
  const { currency } = useTenant();
  // Props common to the text fields. They are spread first, so a prop written after them wins, as
  // `editable={false}` does on the code. Form values are strings, numbers included: the rating is
  // converted for the stars and turned back with `String` when one is tapped, and an empty rating
  // becomes 0, which fills no star.
  const field = (name: TextName, label: string, placeholder: string) => ({
    label,
    // No placeholder in view mode, where it would be read as the field's value.
    placeholder: mode === 'view' ? undefined : placeholder,
    value: values[name],
    editable: !locked,
    // The text is passed on as typed, without trimming or parsing, so half-typed values such as
    // '12.' stay in the field.
    onChangeText: (text: string) => edit(name, text),
  });
  // Same arguments as `field`, for two inputs that share a row. Taking the parameter types from
  // `field` keeps the names checked.
  const half = (...of: Parameters<typeof field>) => ({ ...field(...of), containerStyle: cardStyles.fill });

  return (
    <View style={cardStyles.page}>
      <DetailCard title="Basic Information">
        <Text style={cardStyles.label}>Type</Text>
        <Segments
          options={TYPES}
          selected={values.supplier_type}
          disabled={locked}
          onSelect={(type) => edit('supplier_type', type)}
        />
        <TextField {...field('name', 'Supplier Name', 'Enter supplier name')} required />
        <TextField
          {...field('code', 'Supplier Code (auto-generated)', 'Will be generated from name...')}
          editable={false}
        />
      </DetailCard>

      <DetailCard title="Contact Information">
        <TextField {...field('contact_person', 'Contact Person', 'Enter contact name')} />
        <View style={cardStyles.widePair}>
          <TextField {...field('phone', 'Phone', '+971-XXX-XXXX')} {...PHONE} />
          <TextField {...field('alternate_phone', 'Alt. Phone', 'Alternate')} {...PHONE} />
        </View>
        <TextField
          {...field('email', 'Email', 'supplier@example.com')}
          inputMode="email"
          autoCapitalize="none"
        />
      </DetailCard>

      <DetailCard title="Address" action={form.geocoding && <AutoFilling />}>
        <TextField
          {...field('address', 'Street Address', 'Enter address (auto-fills city, state, country)')}
          multiline
          style={styles.street}
        />
        <View style={cardStyles.pair}>
          <TextField {...half('city', 'City', 'Dubai')} />
          <TextField {...half('state', 'State', 'Dubai')} />
        </View>
        <View style={cardStyles.pair}>
          <TextField {...half('postal_code', 'Postal Code', '00000')} inputMode="numeric" />
          <TextField {...half('country', 'Country', 'UAE')} />
        </View>
      </DetailCard>

      <DetailCard title="Business Terms">
        <View style={[cardStyles.pair, styles.level]}>
          <TextField {...half('payment_terms_days', 'Payment Terms (days)', '30')} inputMode="numeric" />
          <TextField {...half('lead_time_days', 'Lead Time (days)', '7')} inputMode="numeric" />
        </View>
        <View style={cardStyles.pair}>
          <TextField {...half('currency', 'Currency', currency)} maxLength={3} autoCapitalize="characters" />
          <TextField {...half('tax_id', 'Tax ID (GST/VAT)', 'Tax ID')} autoCapitalize="characters" />
        </View>
        <Text style={cardStyles.label}>Rating (1-5)</Text>
        <RatingStars
          rating={Number(values.rating)}
          disabled={locked}
          onRate={(stars) => edit('rating', String(stars))}
        />
      </DetailCard>

      <DetailCard title="Notes">
        <TextField
          {...field('notes', '', 'Additional notes about this supplier...')}
          accessibilityLabel="Notes"
          multiline
        />
      </DetailCard>

      {mode !== 'view' && (
        <View style={cardStyles.widePair}>
          <Button
            title="Cancel"
            variant="secondary"
            size="lg"
            disabled={form.saving}
            onPress={form.handleCancel}
            style={cardStyles.grow}
          />
          <Button
            title={mode === 'create' ? 'Create Supplier' : 'Save Changes'}
            icon="checkmark"
            size="lg"
            disabled={form.saving}
            loading={form.saving}
            onPress={form.handleSave}
            style={cardStyles.grow}
          />
        </View>
      )}
    </View>
  );
}

/**
 * Stands in the address card's header while `form.geocoding` is set, since city, state and country
 * may then be filled in without the user typing them.
 */
const AutoFilling = () => (
  <View style={cardStyles.row}>
    <ActivityIndicator size="small" color={theme.colors.brand.primary} />
    <Text style={cardStyles.small}>Auto-filling...</Text>
  </View>
);

/**
 * `level` aligns the two terms fields at their bottom edge, so the inputs stay in line when one
 * label wraps onto a second line.
 */
const styles = StyleSheet.create({
  phone: { fontSize: theme.fontSize.sm },
  phoneRoom: { flexGrow: 1, flexBasis: 150 },
  street: { minHeight: 64 },
  level: { alignItems: 'flex-end' },
});

/**
 * Has to stand below `styles`, which it reads as the module loads. `InfoTab` can use it from above
 * because it reads it only when rendering. `as const` keeps 'tel' a literal type, as `inputMode`
 * requires.
 */
const PHONE = { inputMode: 'tel', style: styles.phone, containerStyle: styles.phoneRoom } as const;
