/*
 * Shows a placeholder page titled after the current route, so one component can serve many routes.
 */
import { useRoute } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import { FloatingScreen } from '@/ui/FloatingScreen';
import { onGround } from '@/ui/ink';
import { theme } from '@/ui/theme';
import { useLeaveScreen } from './useLeaveScreen';

/** Stands at the routes whose screens are still to come. */
export function NotBuiltScreen() {
  const { name } = useRoute();
  const leave = useLeaveScreen();
  // The pattern matches the gap between a lowercase letter and a capital without consuming either:
  // "StockCount" becomes "Stock Count", while "CopilotSOPRunner" becomes "Copilot SOPRunner", as a
  // capital after a capital adds no space.
  return (
    <FloatingScreen title={name.replace(/(?<=[a-z])(?=[A-Z])/g, ' ')} onBack={leave}>
      {({ contentInset }) => (
        <View style={[styles.page, contentInset]}>
          <Text style={styles.text}>This screen is not available yet.</Text>
        </View>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  text: { fontSize: theme.typography.size.base, color: onGround.hint },
});
