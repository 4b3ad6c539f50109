/*
 * The cards of the form in which a quote is written. They keep no state: each shows values from
 * the parent's draft and reports edits upwards. The delivery, validity and notes cards send a
 * function from the old draft to the new one, while the customer card only reports that the picker
 * is wanted or that the customer was cleared. `Chip` draws the choices for delivery and validity.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { deviceToday, shiftIsoDate } from '@/app/tenantClock';
import { DetailCard } from '@/ui/DetailCard';
import { TextField } from '@/ui/TextField';
import { theme } from '@/ui/theme';
import { type QuoteDraft, VALIDITY_DAYS, WALK_IN } from './quoteDraft';

interface DraftProps {
  draft: QuoteDraft;
  /**
   * Takes a function rather than a finished draft, so an edit builds on the latest draft and two
   * quick edits don't undo each other.
   */
  change: (edit: (draft: QuoteDraft) => QuoteDraft) => void;
}

interface CustomerCardProps {
  customer: QuoteDraft['customer'];
  /**
   * Asks the parent to open its customer picker; the choice comes back through the `customer`
   * prop.
   */
  onPick: () => void;
  onChoose: (customer: QuoteDraft['customer']) => void;
}

export function CustomerCard({ customer, onPick, onChoose }: CustomerCardProps) {
  // A name without an id counts as chosen too, so a customer who has no record can also be
  // cleared.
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
        <Pressable accessibilityRole="button" hitSlop={10} onPress={() => onChoose(WALK_IN)}>
          <Text style={styles.clear}>Clear — Walk-in</Text>
        </Pressable>
      )}
    </DetailCard>
  );
}

export function DeliveryCard({ draft, change }: DraftProps) {
  // Merges a patch into the draft and leaves the other fields alone. Switching to pickup therefore
  // hides the address and contact number but keeps them in the draft, and they reappear when
  // Delivery is chosen again.
  const set = (patch: Partial<QuoteDraft>) => change((before) => ({ ...before, ...patch }));
  return (
    <DetailCard title="Delivery">
      <View style={styles.chips}>
        <Chip
          label="Customer Pickup"
          selected={draft.delivery === 'pickup'}
          onPress={() => set({ delivery: 'pickup' })}
        />
        <Chip
          label="Delivery"
          selected={draft.delivery === 'delivery'}
          onPress={() => set({ delivery: 'delivery' })}
        />
      </View>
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
 * The chosen number of days and the resulting date are both kept in the draft, and must be set
 * together or the marked chip and the hint below would disagree. The date is counted from the
 * device's today at the moment of the press: a chip of 7 days pressed on 5 March gives 12 March.
 */
export function ValidityCard({ draft, change }: DraftProps) {
  return (
    <DetailCard title="Valid Until">
      <View style={styles.chips}>
        {VALIDITY_DAYS.map((days) => (
          <Chip
            key={days}
            label={`${days} days`}
            selected={draft.validityDays === days}
            onPress={() =>
              change((before) => ({
                ...before,
                validityDays: days,
                validUntil: shiftIsoDate(deviceToday(), days),
              }))
            }
          />
        ))}
      </View>
      <Text style={styles.hint}>Valid until {draft.validUntil}</Text>
    </DetailCard>
  );
}

/**
 * The text goes into the draft as typed, without trimming. The field has no visible label because
 * the card's title says it, so the accessibility label names it for screen readers.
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

interface ChipProps {
  label: string;
  /**
   * Also passed on as accessibility state, so the choice isn't told by colour alone.
   */
  selected: boolean;
  onPress: () => void;
}

/**
 * Being a `const`, this is set only after the functions above are defined; that works because they
 * use it when rendering, not while the module loads.
 */
const Chip = ({ label, selected, onPress }: ChipProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityState={{ selected }}
    onPress={onPress}
    style={({ pressed }) => [styles.chip, selected && styles.chosen, pressed && styles.pressed]}
  >
    <Text style={[styles.chipLabel, selected && styles.chosenLabel]}>{label}</Text>
  </Pressable>
);

/**
 * Chips share the row equally through `flex: 1`, whatever the length of their labels. In the style
 * arrays the state styles come after the base style so that they override it.
 */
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
  clear: { fontSize: 13, fontWeight: theme.fontWeight.semibold, color: theme.colors.semantic.danger },
  chips: { flexDirection: 'row', gap: 8 },
  chip: {
    flex: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderRadius: theme.radius.md,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
  },
  chosen: { borderColor: theme.colors.brand.primary, backgroundColor: theme.colors.brand.primarySoft },
  chipLabel: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.secondary,
  },
  chosenLabel: { color: theme.colors.brand.primaryDark },
  hint: { fontSize: 13, color: theme.colors.text.secondary },
  pressed: { opacity: 0.6 },
});
