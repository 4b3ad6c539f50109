import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { common } from '../commonStyles';

/** Covers the screen while an assignment is on its way, so that no second one starts. */
export const AssigningOverlay = () => (
  <View accessibilityViewIsModal style={styles.cover}>
    <Card style={styles.card}>
      <ActivityIndicator size="large" color={theme.colors.brand.primary} />
      <Text style={common.name}>Assigning customer...</Text>
    </Card>
  </View>
);

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    zIndex: 30,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  card: { gap: theme.spacing.sm, padding: theme.spacing.xl },
});
