import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { currencyMark } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { DetailCard } from '@/ui/cards/DetailCard';
import { chosenState } from '@/ui/chosenState';
import { TextField } from '@/ui/fields/TextField';
import type { FeatherName } from '@/ui/iconName';
import { theme } from '@/ui/theme';
import { layout, TONES } from '../parts/layout';
import { texts } from '../parts/texts';
import { COD_PAYMENT_METHODS } from '../vocabulary';

export const ReceivedBy = ({ name, onChange }: { name: string; onChange: (name: string) => void }) => (
  <DetailCard title="Received By" action={<Text style={[texts.small, texts.bad]}>Required</Text>}>
    <TextField
      accessibilityLabel="Received By"
      placeholder="Name of person who received the delivery"
      autoCapitalize="words"
      value={name}
      onChangeText={onChange}
    />
  </DetailCard>
);

export interface Cash {
  /** As it is typed. */
  amount: string;
  method: string;
}

export const alertInvalidAmount = () => showAlert('Invalid Amount', 'Please enter a valid COD amount');

export const CashFields = ({
  cash,
  methodTitle,
  onChange,
}: {
  cash: Cash;
  methodTitle: string;
  onChange: (cash: Cash) => void;
}) => (
  <>
    <TextField
      accessibilityLabel="Amount"
      inputMode="decimal"
      prefix={currencyMark()}
      placeholder="0.00"
      value={cash.amount}
      onChangeText={(amount) => onChange({ ...cash, amount })}
    />
    <Text style={texts.body}>{methodTitle}</Text>
    <View style={layout.wrap}>
      {COD_PAYMENT_METHODS.map(({ value, label, icon }) => (
        <Option
          key={value}
          label={label}
          icon={icon}
          chosen={value === cash.method}
          onPress={() => onChange({ ...cash, method: value })}
        />
      ))}
    </View>
  </>
);

interface OptionProps {
  label: string;
  icon: FeatherName;
  chosen: boolean;
  tone?: { color: string; background: string };
  onPress: () => void;
}

export function Option({ label, icon, chosen, tone = TONES.good, onPress }: OptionProps) {
  const { color } = chosen ? tone : TONES.plain;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      {...chosenState(chosen)}
      onPress={onPress}
      style={[styles.option, chosen && { borderColor: color, backgroundColor: tone.background }]}
    >
      <Feather name={icon} size={15} color={color} />
      <Text style={[texts.strong, { color }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  option: {
    flexDirection: 'row',
    flexGrow: 1,
    minWidth: '40%',
    paddingHorizontal: 6,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: 44,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
    backgroundColor: theme.colors.neutral.white,
  },
});
