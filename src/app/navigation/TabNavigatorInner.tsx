import Ionicons from '@expo/vector-icons/Ionicons';
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import type { ComponentProps } from 'react';
import { TabBarProvider } from '@/ui/screen/TabBarContext';
import type { TabDefinition } from '../access/navigationRecords';
import { StartupWait } from '../startup/StartupPage';
import { useAppSelector } from '../store';
import { AnimatedTabBar } from './AnimatedTabBar';
import { withinBoundary } from './ScreenBoundary';
import { TAB_SCREENS } from './tabScreens';

const Tabs = createBottomTabNavigator();

/** The tabs, once the role's configuration has been asked for; a later re-read leaves them alone. */
export function TabNavigatorInner() {
  const { tabs, configFetched } = useAppSelector((state) => state.navigationConfig);
  const unread = useAppSelector(({ navigationConfig, notification }) =>
    navigationConfig.tabs.some(isInbox) ? notification.unreadCount : 0,
  );

  if (!configFetched) return <StartupWait text="Loading navigation..." />;

  const [only] = tabs;
  if (!only || (tabs.length === 1 && only.name === 'home')) {
    const Home = screenFor('HomeScreen')();
    return <Home />;
  }
  return (
    <TabBarProvider>
      <Tabs.Navigator
        tabBar={(props) => <AnimatedTabBar {...props} />}
        screenOptions={{ headerShown: false }}
        screenLayout={withinBoundary}
      >
        {tabs.map((tab) => (
          <Tabs.Screen
            key={tab.name}
            name={tab.name}
            getComponent={screenFor(tab.component)}
            options={{
              tabBarLabel: tab.label,
              tabBarAccessibilityLabel: tab.label,
              tabBarIcon: ({ focused, size, color }) => (
                <Ionicons name={iconOf(tab, focused)} size={size} color={color} />
              ),
              tabBarBadge: isInbox(tab) && unread > 0 ? unread : tab.badge,
            }}
          />
        ))}
      </Tabs.Navigator>
    </TabBarProvider>
  );
}

const isInbox = (tab: TabDefinition) => tab.name === 'inbox';

function screenFor(component: string) {
  const screen = TAB_SCREENS[component];
  if (!screen) console.warn('⚠️ [TABS] No screen is called', component);
  return screen ?? (TAB_SCREENS.HomeScreen as NonNullable<typeof screen>);
}

const iconOf = (tab: TabDefinition, focused: boolean) =>
  (focused ? tab.activeIcon : tab.icon) as ComponentProps<typeof Ionicons>['name'];
