import { createNativeStackNavigator } from '@react-navigation/native-stack';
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

const notBuilt = () => NotBuiltScreen;
