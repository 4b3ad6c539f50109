/*
 * Shows the product's HSN code as a field that opens a search, with a button that explains the
 * term. The code comes from the form data, while the description and GST rate come from the form's
 * `selectedHsn` and are left out when that is missing.
 */
import { Text, View } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { PickerField } from '@/ui/asking/PickerField';
import { IconButton } from '@/ui/buttons/IconButton';
import { cardStyles } from '@/ui/cards/cardStyles';
import { colors } from '@/ui/theme';
import type { ProductForm } from '../form/useProductForm';

/**
 * Serves as the button's accessible label and as the title of the alert.
 */
const QUESTION = 'What is HSN Code?';
const ANSWER = `HSN (Harmonized System of Nomenclature) is an internationally standardized system of names and numbers to classify products.

📦 Used for GST tax filing in India
📋 Required for invoicing and returns
🔢 Usually 4-8 digits

Tap the field below to search from our database of HSN codes.`;

/**
 * The rate is compared with null, so a rate of 0 still shows as "GST Rate: 0%".
 */
export function HsnField({ form, onPress }: { form: ProductForm; onPress: () => void }) {
  const { formData, selectedHsn } = form;
  return (
    <View style={cardStyles.stack}>
      <View style={cardStyles.row}>
        <Text style={cardStyles.label}>HSN Code</Text>
        <IconButton
          small
          icon="information-circle-outline"
          label={QUESTION}
          color={colors.brand.primary}
          onPress={() => showAlert(QUESTION, ANSWER, [{ text: 'Got it' }])}
        />
      </View>
      <PickerField
        name="HSN Code"
        icon="search"
        value={formData.hsn_code}
        placeholder="Search HSN codes..."
        detail={selectedHsn?.description}
        onPress={onPress}
      />
      {selectedHsn?.gst_rate != null && (
        <Text style={cardStyles.small}>GST Rate: {selectedHsn.gst_rate}% (auto-filled from HSN)</Text>
      )}
    </View>
  );
}
