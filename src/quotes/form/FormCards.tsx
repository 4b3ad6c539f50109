/*
 * Draws the cards of the quote form for customer, delivery, validity and notes. They keep no state
 * of their own: values come from the draft, and edits go back to the owner. The customer card
 * reports a choice, while the others hand over a function that makes the next draft from the
 * previous one.
 */
import { StyleSheet, Text } from 'react-native';
import { deviceToday, shiftIsoDate } from '@/app/company/tenantClock';
import { PickerField } from '@/ui/asking/PickerField';
import { TextLink } from '@/ui/buttons/TextLink';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Segments } from '@/ui/fields/Segments';
import { TextField } from '@/ui/fields/TextField';
import { theme } from '@/ui/theme';
import { type QuoteDraft, VALIDITY_DAYS, WALK_IN } from './quoteDraft';

interface DraftProps {
  draft: QuoteDraft;
  /**
   * Takes a function rather than a finished draft, so that an edit builds on the draft it is given
   * and not on the one last rendered.
   */
  change: (edit: (draft: QuoteDraft) => QuoteDraft) => void;
}

interface CustomerCardProps {
  customer: QuoteDraft['customer'];
  onPick: () => void;
  onChoose: (customer: QuoteDraft['customer']) => void;
}

export function CustomerCard({ customer, onPick, onChoose }: CustomerCardProps) {
  // A name without an id also counts as a choice, so it can be cleared too. With neither, the link
  // is hidden, as there is nothing to clear.
  const chosen = customer.id !== null || !!customer.name;
  return (
    <DetailCard title="Customer">
      <PickerField value={customer.name} placeholder="Select customer (optional)" onPress={onPick} />
      {chosen && (
        <TextLink
          title="Clear — Walk-in"
          color={theme.colors.semantic.danger}
          onPress={() => onChoose(WALK_IN)}
        />
      )}
    </DetailCard>
  );
}

export function DeliveryCard({ draft, change }: DraftProps) {
  // Merges a few fields into the draft and leaves the others as they were. Switching to pickup
  // therefore hides the address and the contact number but keeps them in the draft, and they
  // reappear on switching back.
  const set = (patch: Partial<QuoteDraft>) => change((before) => ({ ...before, ...patch }));
  return (
    <DetailCard title="Delivery">
      <Segments
        options={[
          { label: 'Customer Pickup', value: 'pickup' },
          { label: 'Delivery', value: 'delivery' },
        ]}
        selected={draft.delivery}
        onSelect={(delivery) => set({ delivery })}
      />
      {draft.delivery === 'delivery' && (
        <>
          <TextField
            label="Delivery address"
            multiline
            value={draft.address}
            onChangeText={(address) => set({ address })}
          />
          <TextField
            label="Delivery contact number"
            inputMode="tel"
            value={draft.mobile}
            onChangeText={(mobile) => set({ mobile })}
          />
        </>
      )}
    </DetailCard>
  );
}

/**
 * The number of days and the end date are set in one edit, so that the selected segment and the
 * date below it agree. The date is counted from the device's today at the moment of the choice and
 * then stored: it does not move on when the form stays open past midnight.
 */
export function ValidityCard({ draft, change }: DraftProps) {
  return (
    <DetailCard title="Valid Until">
      <Segments
        options={VALIDITY_DAYS.map((days) => ({ label: `${days} days`, value: days }))}
        selected={draft.validityDays}
        onSelect={(days) =>
          change((before) => ({
            ...before,
            validityDays: days,
            validUntil: shiftIsoDate(deviceToday(), days),
          }))
        }
      />
      <Text style={styles.hint}>Valid until {draft.validUntil}</Text>
    </DetailCard>
  );
}

/**
 * The card's title is the visible label, so the field itself carries one only for screen readers.
 */
export function NotesField({ draft, change }: DraftProps) {
  return (
    <DetailCard title="Notes">
      <TextField
        accessibilityLabel="Notes"
        placeholder="Add comments or terms…"
        multiline
        value={draft.notes}
        onChangeText={(notes) => change((before) => ({ ...before, notes }))}
      />
    </DetailCard>
  );
}

const styles = StyleSheet.create({
  hint: { fontSize: 13, color: theme.colors.text.secondary },
});
