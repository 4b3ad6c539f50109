/*
 * Stands in for the lines of an empty cart and offers the ways to fill it, with the message and
 * the leading button chosen by whether a session is active.
 */
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { Button } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { theme } from '@/ui/theme';
import { useSession } from '../sessions/SessionContext';

export function EmptyCart() {
  const navigation = useAppNavigation();
  // Without a session, starting one is the main button and scanning is secondary; with one,
  // scanning takes the lead. Scanning and custom products are offered either way, so neither waits
  // for a customer.
  const { isActive } = useSession();
  return (
    <Notice
      symbol="🛒"
      title="Cart is Empty"
      message={isActive ? 'Scan QR codes to add items' : 'Start a session to begin selling'}
    >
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
    </Notice>
  );
}

const styles = StyleSheet.create({
  buttons: { width: '100%', maxWidth: 320, marginTop: theme.spacing.lg, gap: theme.spacing.sm },
});
