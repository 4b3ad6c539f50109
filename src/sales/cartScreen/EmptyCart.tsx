import { StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation';
import { useSession } from '@/sales/SessionContext';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';

export function EmptyCart() {
  const navigation = useAppNavigation();
  const { isActive } = useSession();
  return (
    <View style={styles.empty}>
      <Text style={styles.cart}>🛒</Text>
      <Text style={styles.title}>Cart is Empty</Text>
      <Text style={styles.hint}>
        {isActive ? 'Scan QR codes to add items' : 'Start a session to begin selling'}
      </Text>
      <View style={styles.buttons}>
        {!isActive && (
          <Button title="Start Session" fullWidth onPress={() => navigation.navigate('CustomerSelect')} />
        )}
        <Button
          title="Scan QR"
          variant={isActive ? 'primary' : 'secondary'}
          fullWidth
          onPress={() => navigation.navigate('QRScanner')}
        />
        <Button
          title="Add Custom Product"
          variant="secondary"
          fullWidth
          onPress={() => navigation.navigate('CustomProduct')}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: theme.spacing.xl },
  cart: { fontSize: 56 },
  title: {
    marginTop: theme.spacing.sm,
    fontSize: theme.fontSize.xl,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  hint: { marginTop: theme.spacing.xxs, fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
  buttons: { width: '100%', maxWidth: 320, marginTop: theme.spacing.xl, gap: theme.spacing.sm },
});
