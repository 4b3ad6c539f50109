import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text } from 'react-native';
import { deviceToday, shiftIsoDate } from '@/app/company/tenantClock';
import { TextLink } from '@/ui/buttons/TextLink';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Segments } from '@/ui/fields/Segments';
import { TextField } from '@/ui/fields/TextField';
import { theme } from '@/ui/theme';
import { type QuoteDraft, VALIDITY_DAYS, WALK_IN } from './quoteDraft';

interface DraftProps {
  draft: QuoteDraft;
  change: (edit: (draft: QuoteDraft) => QuoteDraft) => void;
}

interface CustomerCardProps {
  customer: QuoteDraft['customer'];
  onPick: () => void;
  onChoose: (customer: QuoteDraft['customer']) => void;
}

export function CustomerCard({ customer, onPick, onChoose }: CustomerCardProps) {
  const chosen = customer.id !== null || !!customer.name;
  return (
    <DetailCard title="Customer">
      <Pressable
        accessibilityRole="button"
        onPress={onPick}
        style={({ pressed }) => [styles.selector, pressed && styles.pressed]}
      >
        <Text numberOfLines={1} style={[styles.selected, !chosen && styles.placeholder]}>
          {customer.name || 'Select customer (optional)'}
        </Text>
        <Ionicons name="chevron-down" size={18} color={theme.colors.text.secondary} />
      </Pressable>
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
  selector: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: theme.input.height,
    paddingHorizontal: 14,
    borderRadius: theme.input.radius,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
  },
  selected: { flex: 1, fontSize: theme.fontSize.base, color: theme.colors.text.primary },
  placeholder: { color: theme.colors.text.muted },
  hint: { fontSize: 13, color: theme.colors.text.secondary },
  pressed: { opacity: 0.6 },
});
