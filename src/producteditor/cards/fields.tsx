import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { FieldFrame } from '@/ui/fields/FieldFrame';
import { TextField, type TextFieldProps } from '@/ui/fields/TextField';
import type { IconName } from '@/ui/iconName';
import { colors } from '@/ui/theme';
import type { FormField } from '../form/formData';
import type { ProductForm } from '../form/useProductForm';
import { looks } from '../looks';
import type { PickerType } from '../pickers/pickerRows';
import type { Lists } from '../useLists';

export interface CardProps {
  form: ProductForm;
  lists: Lists;
  openPicker: (type: PickerType) => void;
}

export interface FormInputProps extends TextFieldProps {
  form: ProductForm;
  field: FormField;
}

export const FormInput = ({ form, field, ...input }: FormInputProps) => (
  <TextField
    accessibilityLabel={input.placeholder}
    value={form.formData[field]}
    onChangeText={(text) => form.updateField(field, text)}
    {...input}
  />
);

interface SelectorProps {
  /** For a screen reader. */
  name: string;
  value?: string;
  placeholder: string;
  /** A smaller second line. */
  detail?: string;
  icon?: IconName;
  /** Without it the selector is locked. */
  onPress?: () => void;
}

export const Selector = ({
  name,
  value,
  placeholder,
  detail,
  icon = 'chevron-down',
  onPress,
}: SelectorProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={`${name}: ${value || placeholder}`}
    disabled={!onPress}
    onPress={onPress}
  >
    <FieldFrame locked={!onPress}>
      <View style={[looks.fill, styles.texts]}>
        <Text numberOfLines={2} style={[looks.value, !onPress && styles.locked, !value && looks.muted]}>
          {value || placeholder}
        </Text>
        {detail ? (
          <Text numberOfLines={1} style={looks.small}>
            {detail}
          </Text>
        ) : null}
      </View>
      <Ionicons name={onPress ? icon : 'lock-closed'} size={18} color={colors.text.muted} />
    </FieldFrame>
  </Pressable>
);

export const nameIn = (list: readonly { id: string; name: string }[] | undefined, id: string) =>
  list?.find((entry) => entry.id === id)?.name;

const styles = StyleSheet.create({
  texts: { paddingVertical: 6 },
  locked: { fontStyle: 'italic', color: colors.text.secondary },
});
