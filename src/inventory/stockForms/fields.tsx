import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { DetailCard } from '@/ui/cards/DetailCard';
import { chosenState } from '@/ui/chosenState';
import { TextField } from '@/ui/fields/TextField';
import type { IconName } from '@/ui/iconName';
import { colors } from '@/ui/theme';
import { look } from '../look';
import { typedUnits } from './quantities';

interface TextProps {
  text: string;
  onChange: (text: string) => void;
}

export function QuantityField({ text, onChange, most = Infinity }: TextProps & { most?: number }) {
  const units = typedUnits(text);
  return (
    <View style={look.row}>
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
        containerStyle={look.fill}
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

interface OptionProps {
  label: string;
  detail?: string;
  icon?: IconName;
  /** What it wears while chosen. */
  color?: string;
  soft?: string;
  /** Takes half of a pair. */
  fills?: boolean;
  isChosen: boolean;
  onPress: () => void;
}

export function Option({
  label,
  detail,
  icon,
  color = colors.brand.primary,
  soft = colors.brand.primarySoft,
  fills,
  isChosen,
  onPress,
}: OptionProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={detail ? `${label}, ${detail}` : label}
      {...chosenState(isChosen)}
      onPress={onPress}
      style={[styles.option, fills && look.half, isChosen && { borderColor: color, backgroundColor: soft }]}
    >
      {icon && <Ionicons name={icon} size={18} color={isChosen ? color : colors.text.secondary} />}
      <View>
        <Text style={[look.plain, isChosen && styles.chosen]}>{label}</Text>
        {!!detail && <Text style={look.small}>{detail}</Text>}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  quantity: { fontSize: 20, fontWeight: '700', textAlign: 'center' },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minWidth: 48,
    minHeight: 44,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderWidth: 1.5,
    borderRadius: 12,
    borderColor: colors.neutral.border,
    backgroundColor: colors.neutral.white,
  },
  chosen: { fontWeight: '700', color: colors.text.primary },
});
