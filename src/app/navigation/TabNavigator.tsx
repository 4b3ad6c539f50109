import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { Route } from './route';
import { ROUTES } from './routes';
import { withinBoundary } from './ScreenBoundary';
import { TabNavigatorInner } from './TabNavigatorInner';

const Stack = createNativeStackNavigator();

/** The signed-in app: the tabs, and every route that opens above them. */
export function TabNavigator() {
  return (
    <Stack.Navigator
      initialRouteName="MainTabs"
      screenOptions={{ headerShown: false }}
      screenLayout={withinBoundary}
    >
      <Stack.Screen name="MainTabs" component={TabNavigatorInner} />
      {Object.entries<Route<object | undefined>>(ROUTES).map(([name, row]) => (
        <Stack.Screen
          key={name}
          name={name}
          getComponent={row.screen}
          options={{ presentation: row.opens ?? 'card' }}
        />
      ))}
    </Stack.Navigator>
  );
}
