import Feather from '@expo/vector-icons/Feather';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { BottomActionBar } from '@/ui/FloatingHeader';
import { theme } from '@/ui/theme';
import type { InboxAction } from './inboxRecords';
import type { FeatherName } from './sourceFilters';

const LOOKS = {
  primary: { fill: '#3B82F6', border: '#3B82F6', ink: '#FFFFFF', spinner: '#FFFFFF' },
  danger: { fill: '#FFFFFF', border: '#FCA5A5', ink: '#EF4444', spinner: '#666666' },
  other: { fill: '#FFFFFF', border: '#D1D5DB', ink: '#374151', spinner: '#666666' },
} as const;

interface NotificationActionsProps {
  actions: InboxAction[];
  busy: boolean;
  onPress: (type: string) => void;
}

/** The first three things that a notice offers. */
export function NotificationActions({ actions, busy, onPress }: NotificationActionsProps) {
  if (actions.length === 0) return null;
  return (
    <BottomActionBar>
      <View style={styles.row}>
        {actions.slice(0, 3).map(({ type, label, variant, icon }) => {
          const look = LOOKS[variant === 'primary' || variant === 'danger' ? variant : 'other'];
          return (
            <Pressable
              key={type}
              accessibilityRole="button"
              accessibilityLabel={label}
              accessibilityState={{ disabled: busy }}
              disabled={busy}
              onPress={() => onPress(type)}
              style={({ pressed }) => [
                styles.button,
                { backgroundColor: look.fill, borderColor: look.border },
                pressed && styles.pressed,
              ]}
            >
              {busy ? (
                <ActivityIndicator size="small" color={look.spinner} />
              ) : (
                <>
                  {icon && <Feather name={icon as FeatherName} size={18} color={look.ink} />}
                  <Text numberOfLines={1} style={[styles.label, { color: look.ink }]}>
                    {label}
                  </Text>
                </>
              )}
            </Pressable>
          );
        })}
      </View>
    </BottomActionBar>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: theme.spacing.sm },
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
  label: { flexShrink: 1, fontSize: theme.fontSize.base, fontWeight: theme.fontWeight.semibold },
  pressed: { opacity: 0.7 },
});
