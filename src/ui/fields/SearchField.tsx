import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, Pressable } from 'react-native';
import { theme } from '../theme';
import { TextField, type TextFieldProps } from './TextField';

interface SearchFieldProps extends Omit<TextFieldProps, 'leading' | 'trailing'> {
  /** Read to a screen reader, since the field has no label of its own. */
  accessibilityLabel: string;
  value: string;
  onChangeText: (text: string) => void;
  /** An answer is on its way. */
  searching?: boolean;
}

/** A field to search a list with, and a button that empties it. */
export function SearchField({ searching = false, ...field }: SearchFieldProps) {
  return (
    <TextField
      autoCapitalize="none"
      autoCorrect={false}
      {...field}
      trailing={
        <>
          {searching && <ActivityIndicator size="small" color={theme.colors.brand.primary} />}
          {field.value !== '' && (
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="Clear search"
              hitSlop={10}
              onPress={() => field.onChangeText('')}
            >
              <Ionicons name="close-circle" size={20} color={theme.colors.text.muted} />
            </Pressable>
          )}
        </>
      }
    />
  );
}
