import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { theme } from '@/ui/theme';

/** Covers the screen while a session is being started, so that nothing else is pressed. */
export function BusyOverlay({ label }: { label: string }) {
  return (
    <View accessibilityRole="progressbar" accessibilityLabel={label} style={styles.overlay}>
      <View style={styles.box}>
        <ActivityIndicator size="large" color={theme.colors.brand.primary} />
        <Text style={styles.label}>{label}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  overlay: {
    ...StyleSheet.absoluteFill,
    zIndex: 30,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.neutral.overlay,
  },
  box: {
    alignItems: 'center',
    gap: theme.spacing.sm,
    padding: theme.spacing.xl,
    borderRadius: theme.radius.lg,
    backgroundColor: theme.colors.neutral.white,
  },
  label: { fontSize: theme.fontSize.base, color: theme.colors.text.primary },
});
