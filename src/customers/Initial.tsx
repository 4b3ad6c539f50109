import { StyleSheet, Text, View } from 'react-native';
import { theme } from '@/ui/theme';

/** A name's first letter in a circle. */
export const Initial = ({ name }: { name: string }) => (
  <View aria-hidden style={styles.circle}>
    <Text style={styles.letter}>{[...name.trim()][0]?.toUpperCase()}</Text>
  </View>
);

const styles = StyleSheet.create({
  circle: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.brand.primarySoft,
  },
  letter: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.bold,
    color: theme.colors.brand.primaryDark,
  },
});
