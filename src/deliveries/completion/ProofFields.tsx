/*
 * Building blocks for the form that proves a delivery: who received it, the cash to collect, and
 * the button that sends it. They hold no state of their own: values come in as props, and changes
 * go back through callbacks. The cash gate and the button both follow the form's `read.status`, so
 * while the amount due is being looked up no cash fields appear and nothing can be sent. The
 * caller puts the cash fields inside the gate as its children.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { currencyMark } from '@/ui/amounts/money';
import { DetailCard, Remark } from '@/ui/cards/DetailCard';
import { PALE_GREEN } from '@/ui/fields/Chip';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { NumberField } from '@/ui/fields/NumberField';
import { TextField } from '@/ui/fields/TextField';
import type { GlyphName } from '@/ui/Glyph';
import { Button } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { BUTTON_SIZE } from '@/ui/screen/floatingButton';
import { texts } from '../styles';
import { COD_PAYMENT_METHODS } from '../vocabulary';
import type { Cash, ProofForm } from './useProofForm';

/**
 * "Required" is only a label: an empty name is neither refused nor marked here, so the caller must
 * check it before sending.
 */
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

/** What is left to pay is read when the form opens: the customer may have been at the till. */
export function DueCash({
  form: { isCashDue, isInvoicePaid, read },
  children,
}: {
  form: ProofForm;
  /**
   * Rendered only once the read has ended and cash is due, so fields placed here are not mounted
   * before that.
   */
  children: ReactNode;
}) {
  // Must come first: until the read has ended, `isCashDue` may rest on an old note, and the driver
  // could be told too early that there is nothing to collect.
  if (read.status === 'loading') return <ActivityIndicator />;
  // Comes before the remark on a failed read, so that warning appears only where cash is still
  // due.
  if (!isCashDue) return <Remark>Already paid. There is nothing to collect.</Remark>;
  return (
    <>
      {read.status === 'failed' && (
        <Remark>No connection. What is due may be out of date: enter 0 if it was paid at the till.</Remark>
      )}
      {isInvoicePaid && <Remark>The invoice is paid. Please ask the office before you collect.</Remark>}
      {children}
    </>
  );
}

/**
 * Built once, since the methods don't change between renders. `as const` keeps the type as
 * "feather:" plus the icon's name; without it the icon would widen to a plain string.
 */
const METHODS = COD_PAYMENT_METHODS.map((method) => ({ ...method, icon: `feather:${method.icon}` as const }));

/**
 * Each change hands back a whole `Cash` with the other field copied from the current one, so a new
 * amount keeps the method and a new method keeps the amount.
 */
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
    <NumberField
      accessibilityLabel="Amount"
      prefix={currencyMark()}
      placeholder="0.00"
      value={cash.amount}
      onChange={(amount) => onChange({ ...cash, amount })}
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

/**
 * Disabled while the form is being read or sent, or when the caller says so. The cancelled banner
 * does not disable it: a further press makes the form read the note again, which is how a reopened
 * delivery gets noticed.
 */
export const CompleteButton = ({
  form: { isCancelled, read, submitting },
  title,
  icon,
  disabled = false,
  onPress,
}: {
  form: ProofForm;
  title: string;
  icon?: GlyphName;
  /**
   * Adds to the form's own reasons. Passing false does not enable the button during a read or a
   * submission.
   */
  disabled?: boolean;
  onPress: () => void;
}) => (
  <BottomActionBar>
    {isCancelled && (
      <Banner
        alert
        tone="danger"
        text="This delivery was cancelled. Keep the goods, and call the office."
        style={styles.cancelled}
      />
    )}
    <Button
      title={read.status === 'loading' ? 'Checking what is due…' : title}
      icon={read.status !== 'loading' && icon}
      size="lg"
      disabled={disabled || submitting || read.status === 'loading'}
      loading={submitting}
      onPress={onPress}
    />
  </BottomActionBar>
);

const styles = StyleSheet.create({
  /** The assistant's button floats over its right end. */
  cancelled: { marginBottom: 10, paddingRight: BUTTON_SIZE + 4 },
});
