import { Text, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { colors } from '@/ui/theme';
import { errorIn, NUMBER_FIELDS, type NumberFieldName } from '../form/numberFields';
import { FormInput, type FormInputProps } from './fields';

interface FigureFieldProps extends Pick<FormInputProps, 'form' | 'inputMode'> {
  field: NumberFieldName;
  /** Stands beside the label. */
  hint?: string | false;
  /** How much of its row the field takes, where it shares one. */
  flex?: number;
}

/** The width of the longest label of fields that share a row. */
const LONGEST_LABEL = 116;
/** The width of such a label with a hint beside it. */
const WITH_HINT = 170;

export function FigureField({ form, field, hint, flex, inputMode = 'decimal' }: FigureFieldProps) {
  const { label, placeholder } = NUMBER_FIELDS[field];
  return (
    <View style={{ gap: 6, flex, minWidth: flex === 2 ? WITH_HINT : LONGEST_LABEL }}>
      <Text numberOfLines={1} style={cardStyles.label}>
        {label}
        {hint ? <Text style={[cardStyles.small, { color: colors.brand.primaryDark }]}> {hint}</Text> : null}
      </Text>
      <FormInput
        form={form}
        field={field}
        accessibilityLabel={label}
        placeholder={placeholder}
        inputMode={inputMode}
        error={errorIn(form.formData, field)}
      />
    </View>
  );
}
