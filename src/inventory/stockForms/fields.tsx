/*
 * Two inputs for a stock form, a quantity with step buttons and a card for notes. They keep no
 * state: each new text goes to the parent, which decides what is shown next.
 */
import { StyleSheet, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { DetailCard } from '@/ui/cards/DetailCard';
import { TextField } from '@/ui/fields/TextField';
import { inventoryStyles } from '../inventoryStyles';
import { typedUnits } from './quantities';

interface TextProps {
  text: string;
  onChange: (text: string) => void;
}

/**
 * The buttons count from `typedUnits`, which reads an empty or invalid text as 0, so plus then
 * gives "1" and minus is off. Minus also stops at 1. `most` limits only the plus button: typed
 * text is passed on as it is, and the parent has to cap it.
 */
export function QuantityField({ text, onChange, most = Infinity }: TextProps & { most?: number }) {
  const units = typedUnits(text);
  return (
    <View style={inventoryStyles.row}>
      <IconButton
        icon="remove"
        label="Less quantity"
        look="soft"
        disabled={units <= 1}
        onPress={() => onChange(String(units - 1))}
      />
      <TextField
        accessibilityLabel="Quantity"
        inputMode="numeric"
        placeholder="0"
        selectTextOnFocus
        containerStyle={inventoryStyles.fill}
        style={styles.quantity}
        value={text}
        onChangeText={onChange}
      />
      <IconButton
        icon="add"
        label="More quantity"
        look="soft"
        disabled={units >= most}
        onPress={() => onChange(String(units + 1))}
      />
    </View>
  );
}

export const NotesCard = ({ text, onChange, placeholder }: TextProps & { placeholder: string }) => (
  <DetailCard title="Notes (Optional)">
    <TextField
      accessibilityLabel="Notes"
      multiline
      numberOfLines={3}
      placeholder={placeholder}
      value={text}
      onChangeText={onChange}
    />
  </DetailCard>
);

const styles = StyleSheet.create({
  quantity: { fontSize: 20, fontWeight: '700', textAlign: 'center' },
});
