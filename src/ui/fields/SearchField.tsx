import { ActivityIndicator, useWindowDimensions } from 'react-native';
import { IconButton } from '../buttons/IconButton';
import { Glyph } from '../Glyph';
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
  // On a narrow phone the hint needs the glass's room.
  const hasGlass = useWindowDimensions().width >= 360;
  return (
    <TextField
      fitHint
      autoCapitalize="none"
      autoCorrect={false}
      {...field}
      leading={hasGlass && <Glyph name="search" size={18} color={theme.colors.text.muted} />}
      trailing={
        <>
          {searching && <ActivityIndicator size="small" color={theme.colors.brand.primary} />}
          {field.value !== '' && (
            <IconButton
              small
              icon="close-circle"
              label="Clear search"
              color={theme.colors.text.muted}
              onPress={() => field.onChangeText('')}
            />
          )}
        </>
      }
    />
  );
}
