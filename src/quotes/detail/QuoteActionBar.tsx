/*
 * Draws the bar of actions under a quote: share, edit, convert and cancel. It doesn't know the
 * quote or its state; each press goes straight to the parent's callback, which has to decide
 * whether the action is allowed.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { IconName } from '@/ui/iconName';
import { Button } from '@/ui/kit';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { theme } from '@/ui/theme';

interface QuoteActionBarProps {
  onShare: () => void;
  onEdit: () => void;
  onConvert: () => void;
  onCancel: () => void;
  /**
   * Disables the convert button and changes its title while a conversion runs, so it can't be
   * started twice. The other three stay pressable.
   */
  converting: boolean;
}

/** The buttons under a quote. All of them always show; one that the quote's state forbids explains why when it is pressed. */
export function QuoteActionBar({ onShare, onEdit, onConvert, onCancel, converting }: QuoteActionBarProps) {
  // The fixed buttons take 44 + 44 + 48 and the three gaps 3 × 8, together 160; the convert button
  // gets whatever width is left. Cancel shows only an icon, so its accessibility label is the sole
  // text that names it.
  return (
    <BottomActionBar>
      <View style={styles.row}>
        <SmallAction icon="logo-whatsapp" color="#25D366" label="Share" onPress={onShare} />
        <SmallAction icon="create-outline" color={theme.colors.text.primary} label="Edit" onPress={onEdit} />
        <Button
          size="lg"
          title={converting ? 'Converting...' : 'Convert to Order'}
          disabled={converting}
          style={styles.convert}
          onPress={onConvert}
        />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Cancel quotation"
          onPress={onCancel}
          style={({ pressed }) => [styles.cancel, pressed && styles.pressed]}
        >
          <Ionicons name="ban-outline" size={22} color={theme.colors.semantic.danger} />
        </Pressable>
      </View>
    </BottomActionBar>
  );
}

interface SmallActionProps {
  icon: IconName;
  color: string;
  label: string;
  onPress: () => void;
}

/**
 * An icon above a small label, used for Share and Edit.
 */
function SmallAction({ icon, color, label, onPress }: SmallActionProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={({ pressed }) => [styles.small, pressed && styles.pressed]}
    >
      <Ionicons name={icon} size={20} color={color} />
      <Text style={styles.smallLabel}>{label}</Text>
    </Pressable>
  );
}

/**
 * The convert button's narrow side padding leaves more of its flexible width to the title.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  small: { width: 44, height: 48, alignItems: 'center', justifyContent: 'center', gap: 2 },
  smallLabel: {
    fontSize: 12,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.secondary,
  },
  convert: { flex: 1, paddingHorizontal: 4 },
  cancel: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: theme.button.radius,
    backgroundColor: theme.colors.semantic.dangerSoft,
  },
  pressed: { opacity: 0.6 },
});
