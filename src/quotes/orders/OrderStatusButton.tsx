import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { theme } from '@/ui/theme';
import type { SalesOrderRecord } from './orderRecords';
import { nextOrderStatuses, orderStatusLook } from './orderStates';
import { useMoveOrder } from './useOrderDetail';

/** Moves the order one step on; missing where there is no further step. */
export function OrderStatusButton({ order }: { order: SalesOrderRecord }) {
  const [open, setOpen] = useState(false);
  const [move, moving] = useMoveOrder();
  const targets = nextOrderStatuses(order.status);
  if (!targets.length) return null;
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Change the order status"
        aria-busy={moving}
        disabled={moving}
        onPress={() => setOpen(true)}
        style={({ pressed }) => [styles.button, (pressed || moving) && styles.dimmed]}
      >
        {moving ? (
          <ActivityIndicator color="#FFFFFF" />
        ) : (
          <>
            <Ionicons name="refresh" size={18} color="#FFFFFF" />
            <Text style={styles.label}>Change status</Text>
          </>
        )}
      </Pressable>
      <BottomSheet visible={open} title="Move this order to" onClose={() => setOpen(false)}>
        {targets.map((status) => {
          const { label, color } = orderStatusLook(status);
          return (
            <Pressable
              key={status}
              accessibilityRole="button"
              accessibilityLabel={label}
              onPress={() => {
                setOpen(false);
                void move(order, status);
              }}
              style={({ pressed }) => [styles.target, pressed && styles.dimmed]}
            >
              <View style={[styles.dot, { backgroundColor: color }]} />
              <Text style={styles.targetLabel}>{label}</Text>
            </Pressable>
          );
        })}
      </BottomSheet>
    </>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    height: 48,
    borderRadius: theme.button.radius,
    backgroundColor: theme.colors.brand.primary,
  },
  label: { fontSize: theme.fontSize.base, fontWeight: theme.fontWeight.semibold, color: '#FFFFFF' },
  target: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 52 },
  dot: { width: 12, height: 12, borderRadius: 6 },
  targetLabel: { fontSize: theme.fontSize.base, color: theme.colors.text.primary },
  dimmed: { opacity: 0.6 },
});
