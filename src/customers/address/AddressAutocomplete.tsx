import Ionicons from '@expo/vector-icons/Ionicons';
import { useRef } from 'react';
import {
  ActivityIndicator,
  Keyboard,
  Pressable,
  ScrollView,
  type StyleProp,
  StyleSheet,
  Text,
  type TextInput,
  View,
  type ViewStyle,
} from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { TextField } from '@/ui/fields/TextField';
import { theme } from '@/ui/theme';
import type { AddressSelection } from './addressParts';
import type { PlaceSuggestion } from './placeLookup';
import { useAddressSearch } from './useAddressSearch';

interface AddressAutocompleteProps {
  /** Called once for each pick whose details arrive. */
  onSelect: (address: AddressSelection) => void;
  /** Called with the text whenever it changes. What was picked before no longer stands in the field. */
  onType?: (text: string) => void;
  label?: string;
  placeholder?: string;
  /** The field's text when it first shows. */
  initialValue?: string;
  /** Two-letter region codes. */
  countryRestrict?: readonly string[];
  locationBias?: { latitude: number; longitude: number };
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

const UAE = ['ae'];

/** A field that finds an address from a few typed words. */
export function AddressAutocomplete({
  onSelect,
  onType,
  label,
  placeholder = 'Search address...',
  initialValue = '',
  countryRestrict = UAE,
  locationBias,
  disabled = false,
  style,
}: AddressAutocompleteProps) {
  const input = useRef<TextInput>(null);
  const search = useAddressSearch({
    initialValue,
    scope: { regions: countryRestrict, near: locationBias },
    onSelect,
    onType,
  });

  return (
    <View style={style}>
      <TextField
        ref={input}
        label={label}
        error={search.pickFailed ? 'This address could not be loaded. Please pick it again.' : null}
        accessibilityLabel={label ?? placeholder}
        placeholder={placeholder}
        editable={!disabled}
        returnKeyType="search"
        autoCorrect={false}
        autoComplete="off"
        value={search.text}
        onChangeText={search.type}
        leading={<Ionicons name="search" size={18} color={theme.colors.text.muted} />}
        trailing={
          search.loading ? (
            <ActivityIndicator size="small" color={theme.colors.brand.primary} />
          ) : search.text !== '' && !disabled ? (
            <IconButton
              small
              icon="close-circle"
              label="Clear address"
              color={theme.colors.text.muted}
              onPress={() => {
                search.type('');
                input.current?.focus();
              }}
            />
          ) : null
        }
      />
      {search.open && (
        <Suggestions
          suggestions={search.suggestions}
          onPick={(suggestion) => {
            Keyboard.dismiss();
            void search.pick(suggestion);
          }}
        />
      )}
    </View>
  );
}

interface SuggestionsProps {
  suggestions: readonly PlaceSuggestion[];
  onPick: (suggestion: PlaceSuggestion) => void;
}

function Suggestions({ suggestions, onPick }: SuggestionsProps) {
  return (
    <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.list}>
      {suggestions.map((suggestion) => (
        <Pressable
          key={suggestion.placeId}
          accessibilityRole="button"
          accessibilityLabel={suggestion.fullText}
          onPress={() => onPick(suggestion)}
          style={({ pressed }) => [styles.suggestion, pressed && styles.pressed]}
        >
          <Ionicons name="location-outline" size={18} color={theme.colors.brand.primary} />
          <View style={styles.texts}>
            <Text style={styles.main}>{suggestion.mainText}</Text>
            <Text style={styles.secondary}>{suggestion.secondaryText}</Text>
          </View>
        </Pressable>
      ))}
      <Text style={styles.source}>Powered by Google</Text>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  list: {
    maxHeight: 240,
    marginTop: 4,
    borderRadius: theme.radius.md,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
    backgroundColor: theme.colors.neutral.white,
  },
  suggestion: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.xs,
    paddingHorizontal: theme.spacing.sm,
    paddingVertical: 10,
  },
  texts: { flex: 1 },
  main: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.primary,
  },
  secondary: { fontSize: theme.fontSize.xs, color: theme.colors.text.secondary },
  source: { padding: 8, textAlign: 'right', fontSize: 11, color: theme.colors.text.muted },
  pressed: { backgroundColor: theme.colors.neutral.surface },
});
