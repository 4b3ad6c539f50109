import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import { TextField } from '@/ui/fields/TextField';
import { theme } from '@/ui/theme';
import { AddressAutocomplete } from '../address/AddressAutocomplete';
import { CollapsibleSection, formStyles } from './formParts';
import { placeOf } from './formValues';
import type { CustomerForm } from './useCustomerForm';

const REGIONS = ['ae', 'in'];

export function AddressSection({ form }: { form: CustomerForm }) {
  const { address, city, country, postal_code } = form.values;
  const { formatted_address } = placeOf(form.values);
  const filled = [address, city, country].filter(Boolean).length;
  return (
    <CollapsibleSection
      title="Address"
      icon="📍"
      badge={filled > 0 && `${filled} fields`}
      {...form.section('address')}
    >
      <AddressAutocomplete
        label="Search Address"
        placeholder="Type address to search..."
        countryRestrict={REGIONS}
        initialValue={address}
        onSelect={form.moveTo}
      />
      <Text style={formStyles.hint}>Pick a suggestion, or type the address below.</Text>
      {formatted_address ? (
        <View style={[formStyles.row, styles.place]}>
          <Feather name="navigation" size={14} color={theme.colors.brand.primaryDark} />
          <Text numberOfLines={2} style={formStyles.hint}>
            {formatted_address}
          </Text>
        </View>
      ) : null}
      <TextField label="Street Address" placeholder="Building name, street" {...form.field('address')} />
      <TextField label="Address Line 2" placeholder="Area, landmark" {...form.field('address_line2')} />
      <View style={formStyles.pair}>
        <TextField
          label="City"
          placeholder="Dubai"
          containerStyle={formStyles.fill}
          {...form.field('city')}
        />
        <TextField
          label="State/Emirate"
          placeholder="Dubai"
          containerStyle={formStyles.fill}
          {...form.field('state')}
        />
      </View>
      <View style={formStyles.pair}>
        <TextField
          label={postal_code.trim() ? 'PIN Code' : 'PIN Code ⚠️'}
          placeholder="6-digit PIN"
          inputMode="numeric"
          containerStyle={formStyles.fill}
          {...form.field('postal_code')}
        />
        <TextField
          label="Country"
          placeholder="UAE"
          containerStyle={formStyles.fill}
          {...form.field('country')}
        />
      </View>
      <TextField label="Floor / Unit" placeholder="Floor 5, Unit 501" {...form.field('floor')} />
    </CollapsibleSection>
  );
}

const styles = StyleSheet.create({
  place: { padding: 10, borderRadius: theme.radius.sm, backgroundColor: theme.colors.brand.primarySoft },
});
