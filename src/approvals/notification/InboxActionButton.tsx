/*
 * Draws one action of an inbox entry as a button. The action's variant picks the colours and
 * `small` picks the size, while `busy` replaces the content with a spinner and blocks presses. A
 * press reports only the action's type; running it is left to the caller.
 */
import Feather from '@expo/vector-icons/Feather';
import { ActivityIndicator, Pressable, StyleSheet, Text } from 'react-native';
import type { InboxAction } from '@/approvals/inbox/inboxRecords';
import type { FeatherName } from '@/ui/iconName';
import { theme } from '@/ui/theme';

const white = theme.colors.neutral.white;
/**
 * `ink` colours icon and label. The spinner is white only on the filled button, as it would vanish
 * on the white ones.
 */
const LOOKS = {
  primary: { fill: '#3B82F6', border: '#3B82F6', ink: white, spinner: white },
  danger: { fill: white, border: '#FCA5A5', ink: '#EF4444', spinner: '#666666' },
  other: { fill: white, border: '#D1D5DB', ink: '#374151', spinner: '#666666' },
} as const;

interface InboxActionButtonProps {
  action: InboxAction;
  /** One of the entry's actions is running. */
  busy?: boolean;
  /** The smaller form, for the cards of the inbox. */
  small?: boolean;
  onPress: (type: string) => void;
}

export function InboxActionButton({ action, busy = false, small = false, onPress }: InboxActionButtonProps) {
  const { type, label, variant, icon } = action;
  // Variants other than the two named ones, such as `neutral`, fall back to `other`, so the lookup
  // cannot miss.
  const look = LOOKS[variant === 'primary' || variant === 'danger' ? variant : 'other'];
  // Later styles win, so `small` lowers the minimum height to 44. A small danger button takes the
  // stronger ink red as its border. The label is also set for accessibility, which keeps the
  // button's name while the spinner hides the text.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={busy}
      onPress={() => onPress(type)}
      style={({ pressed }) => [
        styles.button,
        small && styles.small,
        { backgroundColor: look.fill, borderColor: small && variant === 'danger' ? look.ink : look.border },
        pressed && styles.pressed,
      ]}
    >
      {busy ? (
        <ActivityIndicator size="small" color={look.spinner} />
      ) : (
        <>
          {icon && <Feather name={icon as FeatherName} size={small ? 14 : 18} color={look.ink} />}
          <Text numberOfLines={1} style={[styles.label, small && styles.smallLabel, { color: look.ink }]}>
            {label}
          </Text>
        </>
      )}
    </Pressable>
  );
}

/**
 * With `flex: 1`, buttons in one row share its width equally; a long label shrinks and is cut to
 * one line.
 */
const styles = StyleSheet.create({
  button: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: theme.button.height.lg,
    paddingHorizontal: theme.spacing.xs,
    borderWidth: 1,
    borderRadius: theme.button.radius,
  },
  small: { minHeight: 44, borderRadius: theme.radius.sm },
  label: { flexShrink: 1, fontSize: theme.fontSize.base, fontWeight: theme.fontWeight.semibold },
  smallLabel: { fontSize: theme.fontSize.sm },
  pressed: { opacity: 0.7 },
});
