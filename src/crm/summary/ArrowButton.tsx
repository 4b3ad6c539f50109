/*
 * A filled button with a label and an arrow, where screen readers may be given a fuller text than
 * the one on show.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { common } from '../cards';

export const DEEP_GREEN = '#0F5132';

interface ArrowButtonProps {
  label: string;
  /**
   * Falls back to `label` when left out.
   */
  spoken?: string;
  color?: string;
  onPress: () => void;
}

/** A button that leads on. */
export function ArrowButton({ label, spoken = label, color = DEEP_GREEN, onPress }: ArrowButtonProps) {
  // The press is wrapped so that the caller's handler runs without the press event as an argument.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={spoken}
      onPress={() => onPress()}
      style={[common.row, common.centred, styles.button, { backgroundColor: color }]}
    >
      <FittedText style={styles.label}>{label}</FittedText>
      <Ionicons name="arrow-forward" size={17} color="#FFFFFF" />
    </Pressable>
  );
}

/**
 * The label may shrink, so a long one leaves room for the arrow.
 */
const styles = StyleSheet.create({
  button: { minHeight: 48, paddingHorizontal: 14, borderRadius: 14 },
  label: { flexShrink: 1, fontSize: 15, fontWeight: '700', color: '#FFFFFF' },
});
