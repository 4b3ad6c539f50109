import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import type { Decision } from '@/approvals/approvalRecords';
import { theme } from '@/ui/theme';

const { danger, success } = theme.colors.semantic;
const white = theme.colors.neutral.white;
const LOOKS = {
  reject: { label: 'Reject', icon: 'close', ink: danger, fill: white, border: danger },
  approve: { label: 'Approve', icon: 'checkmark', ink: white, fill: success, border: success },
} as const;

interface DecisionButtonsProps {
  /** The decision under way: no other can be pressed meanwhile. */
  running: Decision | null;
  onDecide: (decision: Decision) => void;
}

const DECISIONS = ['reject', 'approve'] as const;

export function DecisionButtons({ running, onDecide }: DecisionButtonsProps) {
  return (
    <View style={styles.row}>
      {DECISIONS.map((decision) => {
        const { label, icon, ink, fill, border } = LOOKS[decision];
        return (
          <Pressable
            key={decision}
            accessibilityRole="button"
            accessibilityLabel={label}
            aria-busy={running === decision}
            disabled={!!running}
            onPress={() => onDecide(decision)}
            style={({ pressed }) => [
              styles.button,
              { backgroundColor: fill, borderColor: border },
              (pressed || (running && running !== decision)) && styles.faded,
            ]}
          >
            {running === decision ? (
              <ActivityIndicator size="small" color={ink} />
            ) : (
              <>
                <Ionicons name={icon} size={18} color={ink} />
                <Text style={[styles.label, { color: ink }]}>{label}</Text>
              </>
            )}
          </Pressable>
        );
      })}
    </View>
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
    minHeight: theme.button.height.md,
    borderWidth: 1,
    borderRadius: theme.button.radius,
  },
  label: { fontSize: theme.fontSize.base, fontWeight: theme.fontWeight.semibold },
  faded: { opacity: 0.6 },
});
