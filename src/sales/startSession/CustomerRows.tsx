import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { IconTile } from '@/ui/cards/IconTile';
import type { IconName } from '@/ui/iconName';
import { theme } from '@/ui/theme';
import { dotted } from '@/ui/words';
import type { PickedCustomer } from './visitPicks';

interface CustomerRowProps {
  customer: PickedCustomer;
  disabled: boolean;
  onPress: () => void;
}

export function CustomerRow({ customer, disabled, onPress }: CustomerRowProps) {
  const { name, phone, email, city } = customer;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={name}
      accessibilityValue={{ text: dotted(phone, email, city) }}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={styles.texts}>
        <Text style={styles.title}>{name}</Text>
        {phone ? <Text style={styles.hint}>{`📞 ${phone}`}</Text> : null}
        {email ? <Text style={styles.hint}>{`✉️ ${email}`}</Text> : null}
        {city ? <Text style={styles.hint}>{`📍 ${city}`}</Text> : null}
      </View>
      <Ionicons name="chevron-forward" size={18} color={theme.colors.text.muted} />
    </Pressable>
  );
}

interface ActionRowProps {
  icon: IconName;
  title: string;
  hint: string;
  disabled?: boolean;
  busy?: boolean;
  onPress: () => void;
}

/** "Walk-in Customer" and "Create New Customer", above the list of customers. */
export function ActionRow({ icon, title, hint, disabled = false, busy = false, onPress }: ActionRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      aria-busy={busy}
      disabled={disabled || busy}
      onPress={onPress}
      style={({ pressed }) => [styles.row, styles.action, pressed && styles.pressed]}
    >
      <IconTile
        round
        icon={icon}
        color={theme.colors.brand.primary}
        background={theme.colors.brand.primarySoft}
      />
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.hint}>{hint}</Text>
      </View>
      {busy && <ActivityIndicator size="small" color={theme.colors.brand.primary} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.sm,
    marginBottom: theme.spacing.xs,
    padding: theme.spacing.sm,
    borderRadius: theme.radius.md,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
    backgroundColor: theme.colors.neutral.white,
  },
  action: { marginBottom: 0 },
  texts: { flex: 1, gap: 2 },
  title: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  hint: { fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
  pressed: { opacity: 0.6 },
});
