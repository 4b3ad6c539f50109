/*
 * Draws a search field whose text belongs to the caller: typing goes out through `onChange` and
 * comes back as `value`. One button at its end either closes the search or empties the field,
 * depending on whether `onClose` is given.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, View } from 'react-native';
import { HintedInput } from '../fields/HintedInput';

interface HeaderSearchProps {
  /**
   * Also read out as the field's accessibility label, so it must make sense by itself.
   */
  placeholder: string;
  value: string;
  /**
   * Gets an empty string when the clear button is pressed.
   */
  onChange: (text: string) => void;
  /** Without it the header closes the search, and the field's own button empties it. */
  onClose?: () => void;
}

/** The search field that takes the place of a floating header's title. */
export function HeaderSearch({ placeholder, value, onChange, onClose }: HeaderSearchProps) {
  // With `onClose` the button is there even while the field is empty, so that the search can be
  // left at once. Without it the button appears from the first letter on and goes again after
  // clearing.
  return (
    <View style={styles.field}>
      <Ionicons name="search-outline" size={18} color="rgba(255, 255, 255, 0.7)" />
      <HintedInput
        autoFocus
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="search"
        accessibilityLabel={placeholder}
        placeholder={placeholder}
        placeholderTextColor="rgba(255, 255, 255, 0.6)"
        cursorColor="#FFFFFF"
        selectionHandleColor="#FFFFFF"
        selectionColor="rgba(255, 255, 255, 0.3)"
        value={value}
        onChangeText={onChange}
        style={styles.input}
      />
      {(onClose || value !== '') && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={onClose ? 'Close search' : 'Clear search'}
          hitSlop={12}
          onPress={onClose ?? (() => onChange(''))}
        >
          <Ionicons name={onClose ? 'close' : 'close-circle'} size={20} color="#FFFFFF" />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    height: 44,
    paddingHorizontal: 12,
    borderRadius: 12,
    backgroundColor: 'rgba(255, 255, 255, 0.16)',
  },
  // The browser's own ring would stand inside the field.
  input: {
    flex: 1,
    minWidth: 0,
    paddingVertical: 0,
    fontSize: 16,
    color: '#FFFFFF',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
