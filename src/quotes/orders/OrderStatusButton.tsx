import { useState } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { orderStatusLook } from '@/customers/purchases/orderStatusLook';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { Dot } from '@/ui/cards/Dot';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import type { SalesOrderRecord } from './orderRecords';
import { nextOrderStatuses } from './orderStates';
import { useMoveOrder } from './useOrderDetail';

/** Moves the order to its next status. Not shown when there is none. */
export function OrderStatusButton({ order }: { order: SalesOrderRecord }) {
  const [open, setOpen] = useState(false);
  const [move, moving] = useMoveOrder();
  const targets = nextOrderStatuses(order.status);
  if (!targets.length) return null;
  return (
    <>
      <Button
        size="lg"
        icon="refresh"
        title="Change status"
        label="Change the order status"
        disabled={moving}
        loading={moving}
        onPress={() => setOpen(true)}
      />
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
              <Dot color={color} size={12} />
              <Text style={styles.targetLabel}>{label}</Text>
            </Pressable>
          );
        })}
      </BottomSheet>
    </>
  );
}

const styles = StyleSheet.create({
  target: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 52 },
  targetLabel: { fontSize: theme.fontSize.base, color: theme.colors.text.primary },
  dimmed: { opacity: 0.6 },
});
