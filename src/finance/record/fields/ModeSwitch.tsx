/*
 * Shows two buttons, money in and money out, and reports the pressed one's mode through
 * `onSelect`. The current mode belongs to the parent, so a press changes nothing here until a new
 * `mode` comes in.
 */
import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { PAID_OUT, RECEIVED } from '@/finance/transactionLooks';
import { chosenState } from '@/ui/chosenState';
import type { Mode } from '../categories';

/**
 * `as const` keeps each `value` a literal; as a plain string it wouldn't be accepted by
 * `onSelect`, which takes a `Mode`.
 */
const MODES = [
  { ...RECEIVED, value: 'receipt', label: 'Money In' },
  { ...PAID_OUT, value: 'payment', label: 'Money Out' },
] as const;

export function ModeSwitch({ mode, onSelect }: { mode: Mode; onSelect: (mode: Mode) => void }) {
  return (
    <View style={styles.bar}>
      {MODES.map(({ value, label, icon, color, background }) => {
        // The chosen button is filled with its colour and has white text and icon; the other keeps
        // its pale background and a coloured icon.
        const chosen = value === mode;
        return (
          <Pressable
            key={value}
            accessibilityRole="button"
            accessibilityLabel={label}
            {...chosenState(chosen)}
            onPress={() => onSelect(value)}
            style={[styles.button, { borderColor: color, backgroundColor: chosen ? color : background }]}
          >
            <Feather name={icon} size={18} color={chosen ? '#FFFFFF' : color} />
            <Text style={[styles.label, chosen && styles.chosen]}>{label}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    gap: 10,
    paddingHorizontal: 16,
    paddingVertical: 10,
    backgroundColor: '#FFFFFF',
  },
  button: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    height: 44,
    borderRadius: 12,
    borderWidth: 1,
  },
  label: { fontSize: 15, fontWeight: '600', color: '#374151' },
  chosen: { color: '#FFFFFF' },
});
