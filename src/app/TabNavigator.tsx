/*
 * Builds the signed-in stack from the route table: the tabs are its initial screen, and each entry
 * of ROUTES becomes a further screen with options taken from that entry. The title decides most of
 * them: with one, the stack draws a header and BelowHeader adjusts the insets; without one, there
 * is no header and the insets stay whole.
 */
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { ReactElement } from 'react';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { theme } from '@/ui/theme';
import { HeaderRight } from './HeaderRight';
import { NotBuiltScreen } from './NotBuiltScreen';
import type { Route } from './route';
import { ROUTES } from './routes';
import { TabNavigatorInner } from './TabNavigatorInner';

const Stack = createNativeStackNavigator();

/** The signed-in app: the tabs, and every route that opens above them. */
export function TabNavigator() {
  return (
    <Stack.Navigator
      initialRouteName="MainTabs"
      screenOptions={{
        headerStyle: { backgroundColor: theme.colors.neutral.white },
        headerTitleStyle: { fontWeight: '600', color: theme.colors.text.primary },
        headerShadowVisible: false,
      }}
    >
      <Stack.Screen name="MainTabs" component={TabNavigatorInner} options={{ headerShown: false }} />
      {Object.entries<Route<object | undefined>>(ROUTES).map(([name, row]) => (
        <Stack.Screen
          key={name}
          name={name}
          getComponent={row.screen ?? notBuilt}
          layout={row.title ? BelowHeader : undefined}
          options={{
            presentation: row.opens ?? 'card',
            headerShown: !!row.title,
            title: row.title,
            headerRight: row.title && !row.plainHeader ? () => <HeaderRight /> : undefined,
          }}
        />
      ))}
    </Stack.Navigator>
  );
}

/**
 * getComponent expects a function that returns the component, hence the wrapper.
 */
const notBuilt = () => NotBuiltScreen;

/** The stack's own header has cleared the status bar already. */
function BelowHeader({ children }: { children: ReactElement }) {
  // Only the top inset is zeroed; the sides and the bottom pass through. With a top inset of 47, a
  // screen that pads for it would otherwise leave another 47 empty below the header.
  const insets = useSafeAreaInsets();
  return <SafeAreaInsetsContext value={{ ...insets, top: 0 }}>{children}</SafeAreaInsetsContext>;
}
