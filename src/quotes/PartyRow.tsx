/*
 * Draws a customer's row, with avatar, name, optional detail and call button, and a card for
 * notes. Neither keeps state; what is missing from the props is left out of the screen.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { phoneLink } from '@/platform/links/contactLinks';
import { openLink } from '@/platform/links/openLink';
import { IconButton } from '@/ui/buttons/IconButton';
import { Avatar, SOFT_GREEN } from '@/ui/cards/Avatar';
import { DetailCard } from '@/ui/cards/DetailCard';
import { theme } from '@/ui/theme';

interface PartyRowProps {
  /**
   * Handed to `Avatar` as its name, limited to one letter.
   */
  initial: string;
  name: string;
  detail?: string | null;
  phone?: string | null;
  /** What a screen reader says for the call button. */
  callLabel: string;
  /**
   * Makes the avatar and name pressable; without it that area is disabled and has no button role.
   */
  onPress?: () => void;
}

/** The customer, with a button that calls them. */
export function PartyRow({ initial, name, detail, phone, callLabel, onPress }: PartyRowProps) {
  // The call button stands beside the pressable area, not inside it, so calling doesn't trigger
  // `onPress`. It appears only for a phone number that isn't empty, and `phoneLink` turns that
  // number into the link to open.
  return (
    <View style={styles.party}>
      <Pressable
        accessibilityRole={onPress ? 'button' : undefined}
        disabled={!onPress}
        onPress={onPress}
        style={({ pressed }) => [styles.partyText, pressed && styles.pressed]}
      >
        <Avatar name={initial} letters={1} size={44} tone={SOFT_GREEN} />
        <View style={styles.names}>
          <Text style={styles.name}>{name}</Text>
          {detail ? <Text style={styles.muted}>{detail}</Text> : null}
        </View>
      </Pressable>
      {phone ? (
        <IconButton
          look="soft"
          label={callLabel}
          icon="call"
          onPress={() => void openLink('Call', phoneLink(phone))}
        />
      ) : null}
    </View>
  );
}

export function NotesCard({ notes }: { notes: string | null }) {
  // An empty text counts as no notes, so no card with a bare title appears.
  if (!notes) return null;
  return (
    <DetailCard title="Notes">
      <Text style={styles.notes}>{notes}</Text>
    </DetailCard>
  );
}

const styles = StyleSheet.create({
  notes: { fontSize: theme.fontSize.sm, lineHeight: 20, color: theme.colors.text.secondary },
  party: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.sm },
  partyText: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: theme.spacing.sm },
  names: { flex: 1, gap: 2 },
  name: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  muted: { fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
  pressed: { opacity: 0.7 },
});
