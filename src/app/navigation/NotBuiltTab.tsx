import { useRoute } from '@react-navigation/native';
import { FlatList, Pressable, StyleSheet, Text } from 'react-native';
import { FloatingHeaderAction } from '@/ui/FloatingHeader';
import { FloatingScreen } from '@/ui/FloatingScreen';
import { onGround } from '@/ui/ink';
import { theme } from '@/ui/theme';
import { useAccess } from '../access/access';
import { useAppSelector } from '../store';
import { useAppNavigation } from './navigation';
import type { Route } from './route';
import { ROUTES, type RouteName } from './routes';

/** Routes that open without being told what to show. */
const OPENED_WITH_PARAMS = /Detail|Checkout|Completion|Story|SubmitApproval/;

const built = Object.entries<Route<object | undefined>>(ROUTES)
  .filter(([name, row]) => row.screen && !OPENED_WITH_PARAMS.test(name))
  .map(([name]) => name as RouteName);

const inWords = (name: string) => name.replace(/(?<=[a-z])(?=[A-Z])/g, ' ');

/** Stands at the tabs whose screens are still to come, and leads to the screens that are there. */
export function NotBuiltTab() {
  const tab = useRoute().name;
  const navigation = useAppNavigation();
  const { canView } = useAccess();
  const unread = useAppSelector((state) => state.notification.unreadCount);
  const open = (name: RouteName) => navigation.navigate(name as 'Profile');

  return (
    <FloatingScreen
      tabScreen
      title={tab === 'crm' ? 'CRM' : tab.charAt(0).toUpperCase() + tab.slice(1)}
      actions={
        <>
          <FloatingHeaderAction
            icon="notifications-outline"
            label="Inbox"
            badge={unread > 0}
            onPress={() => open('Inbox')}
          />
          <FloatingHeaderAction icon="person-outline" label="Profile" onPress={() => open('Profile')} />
        </>
      }
    >
      {({ scrollProps, contentInset }) => (
        <FlatList
          {...scrollProps}
          contentContainerStyle={[styles.content, contentInset]}
          data={built.filter(canView)}
          keyExtractor={(name) => name}
          ListHeaderComponent={<Text style={styles.text}>This page is not available yet. You can open:</Text>}
          renderItem={({ item }) => (
            <Pressable accessibilityRole="button" style={styles.row} onPress={() => open(item)}>
              <Text style={styles.label}>{inWords(item)}</Text>
            </Pressable>
          )}
        />
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, gap: 8 },
  text: { marginVertical: 16, fontSize: 14, color: onGround.hint },
  row: {
    padding: 16,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
    backgroundColor: theme.colors.neutral.white,
  },
  label: { fontSize: 16, fontWeight: '600', color: theme.colors.text.primary },
});
