import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet, Text } from 'react-native';

interface PendingStripProps {
  text: string;
  /** The word at the right end; a chevron without it. */
  action?: string;
  onPress?: () => void;
}

const INK = '#92400E';

/** Points out transactions that are not completed yet. */
export const PendingStrip = ({ text, action, onPress }: PendingStripProps) => (
  <Pressable
    accessibilityRole={onPress && 'button'}
    disabled={!onPress}
    onPress={onPress}
    style={styles.strip}
  >
    <Feather name="clock" size={16} color={INK} />
    <Text style={styles.text}>{text}</Text>
    {onPress &&
      (action ? (
        <Text style={styles.action}>{action}</Text>
      ) : (
        <Feather name="chevron-right" size={16} color={INK} />
      ))}
  </Pressable>
);

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    paddingVertical: 11,
    borderRadius: 12,
    backgroundColor: '#FEF3C7',
  },
  text: { flex: 1, fontSize: 13, lineHeight: 18, color: INK },
  action: { fontSize: 13, fontWeight: '700', color: INK },
});
