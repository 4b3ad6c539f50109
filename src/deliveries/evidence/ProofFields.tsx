import { Text } from 'react-native';
import { currencyMark } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { DetailCard } from '@/ui/cards/DetailCard';
import { PALE_GREEN } from '@/ui/fields/Chip';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { TextField } from '@/ui/fields/TextField';
import { texts } from '../parts/texts';
import { COD_PAYMENT_METHODS } from '../vocabulary';

export const ReceivedBy = ({ name, onChange }: { name: string; onChange: (name: string) => void }) => (
  <DetailCard title="Received By" action={<Text style={[texts.small, texts.bad]}>Required</Text>}>
    <TextField
      accessibilityLabel="Received By"
      fitHint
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

const METHODS = COD_PAYMENT_METHODS.map((method) => ({ ...method, icon: `feather:${method.icon}` as const }));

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
    <ChoiceChips
      paired
      {...PALE_GREEN}
      options={METHODS}
      selected={cash.method}
      onSelect={(method) => onChange({ ...cash, method })}
    />
  </>
);
