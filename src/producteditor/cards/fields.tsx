import { TextField, type TextFieldProps } from '@/ui/fields/TextField';
import type { FormField } from '../form/formData';
import type { ProductForm } from '../form/useProductForm';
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

export const nameIn = (list: readonly { id: string; name: string }[] | undefined, id: string) =>
  list?.find((entry) => entry.id === id)?.name;
