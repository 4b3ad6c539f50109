/*
 * Draws one shortcut as a row that opens on a tap and is pinned or unpinned by holding it. It
 * keeps no state: pinned and offline come from the parent, and both gestures are reported back
 * through callbacks.
 */
import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { IconTile } from '@/ui/cards/IconTile';
import { theme } from '@/ui/theme';
import type { QuickAction } from './quickActions';

/**
 * A tap hands over the whole action, because opening needs its route; holding hands over just the
 * id, which is what the pins are stored by.
 */
interface QuickActionCardProps {
  action: QuickAction;
  pinned: boolean;
  offline: boolean;
  onPress: (action: QuickAction) => void;
  onPin: (id: string) => void;
}

export function QuickActionCard({ action, pinned, offline, onPress, onPin }: QuickActionCardProps) {
  const { title, subtitle, icon, color, tile, offlineSupported } = action;
  // Offline, "new-order" stays usable and "quick-quote" does not. Disabling a Pressable stops the
  // long press too, so a disabled card cannot be pinned or unpinned either.
  const disabled = offline && !offlineSupported;
  // The mark before the arrow has three cases: an action with offline support shows the green
  // icon, even when online; one without it shows the red cloud while offline, and nothing
  // otherwise.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      accessibilityHint={pinned ? 'Hold to unpin' : 'Hold to pin'}
      disabled={disabled}
      onPress={() => onPress(action)}
      onLongPress={() => onPin(action.id)}
      style={({ pressed }) => [styles.card, pressed && styles.pressed, disabled && styles.dimmed]}
    >
      <IconTile icon={`feather:${icon}`} color={color} background={tile} />
      <View style={styles.texts}>
        <View style={styles.titleRow}>
          <Text numberOfLines={1} style={[styles.title, disabled && styles.greyed]}>
            {title}
          </Text>
          {pinned && <Feather name="star" size={13} color="#F59E0B" />}
        </View>
        <Text numberOfLines={1} style={styles.subtitle}>
          {subtitle}
        </Text>
      </View>
      {offlineSupported ? (
        <Feather name="wifi-off" size={14} color={theme.colors.semantic.success} />
      ) : (
        offline && <Feather name="cloud-off" size={14} color={theme.colors.semantic.danger} />
      )}
      <Feather name="chevron-right" size={18} color={theme.colors.text.muted} />
    </Pressable>
  );
}

/**
 * The order in the style arrays matters: dimmed follows card and replaces its border and
 * background colours. The title may shrink, so a long one is cut short and the star keeps its
 * place.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.sm,
    padding: theme.spacing.sm,
    borderRadius: theme.card.radius,
    borderWidth: 1,
    borderColor: theme.card.borderColor,
    backgroundColor: theme.colors.neutral.white,
  },
  pressed: { opacity: 0.7 },
  dimmed: { borderColor: '#D3DCD7', backgroundColor: '#D3DCD7' },
  texts: { flex: 1 },
  titleRow: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: {
    flexShrink: 1,
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  greyed: { color: '#64748B' },
  subtitle: { fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
});
