/*
 * Shows the signed-in employee's avatar, name, email and company in one card, with a button that
 * calls `onOpen`. The data comes straight from `useAuth`, while the caller decides where the
 * button leads.
 */
import { StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { Avatar } from '@/ui/cards/Avatar';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { useAuth } from '../signin/useAuth';

/** Who is signed in, with the way to their profile. */
export function UserCard({ onOpen }: { onOpen: () => void }) {
  // Either can be absent, and empty strings count as missing too because of `||`. The avatar then
  // falls back to "U", the first letter of the "User" shown beside it.
  const { user, tenant } = useAuth();
  return (
    <Card style={styles.user}>
      <Avatar
        name={user?.name || 'U'}
        letters={1}
        size={44}
        tone={{ color: '#FFFFFF', background: '#0C4830' }}
      />
      <View style={styles.userTexts}>
        <Text numberOfLines={2} style={styles.name}>
          {user?.name || 'User'}
        </Text>
        <Text numberOfLines={2} style={styles.detail}>
          {user?.email || 'No email'}
        </Text>
        <Text numberOfLines={2} style={styles.detail}>
          {tenant?.name || 'No company'}
        </Text>
      </View>
      <IconButton look="soft" icon="feather:edit-2" label="Open profile" onPress={onOpen} />
    </Card>
  );
}

const styles = StyleSheet.create({
  user: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  userTexts: { flex: 1, gap: 1 },
  name: { fontSize: 17, fontWeight: '600', color: theme.colors.text.primary },
  detail: { fontSize: 13, lineHeight: 18, color: theme.colors.text.secondary },
});
