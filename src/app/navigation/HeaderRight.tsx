import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { theme } from '@/ui/theme';
import { useAppSelector } from '../store';
import { useAppNavigation } from './navigation';

/** The profile and bell buttons at the right end of a header. */
export function HeaderRight() {
  const navigation = useAppNavigation();
  const unread = useAppSelector((state) => state.notification.unreadCount);
  return (
    <View style={styles.row}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Profile"
        hitSlop={8}
        onPress={() => navigation.navigate('Profile')}
      >
        <Ionicons name="person-circle-outline" size={24} color={theme.colors.text.inverse} />
      </Pressable>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={unread > 0 ? `Inbox, ${unread} unread` : 'Inbox'}
        hitSlop={8}
        onPress={() => navigation.navigate('Inbox')}
      >
        <Ionicons name="notifications-outline" size={24} color={theme.colors.text.inverse} />
        {unread > 0 && (
          <View style={styles.badge}>
            <Text style={styles.count}>{unread > 9 ? '9+' : unread}</Text>
          </View>
        )}
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 16, paddingHorizontal: 4 },
  badge: {
    position: 'absolute',
    top: -4,
    right: -6,
    minWidth: 18,
    height: 18,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 9,
    paddingHorizontal: 3,
    backgroundColor: theme.colors.semantic.danger,
  },
  count: { color: theme.colors.neutral.white, fontSize: 11, fontWeight: '700' },
});
