/*
 * Builds the bottom tabs from the role's navigation state, after two guards: an account without a
 * company gets a notice, and a configuration not yet fetched gets a wait. Each tab names its
 * screen by a string, which screenFor turns into a getter from TAB_SCREENS.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import type { ComponentProps } from 'react';
import { TabBarProvider } from '@/ui/TabBarContext';
import { AnimatedTabBar } from './AnimatedTabBar';
import type { TabDefinition } from './navigationRecords';
import { StartupNotice, StartupWait } from './StartupNotice';
import { signOut } from './signOut';
import { useAppSelector } from './store';
import { TAB_SCREENS } from './tabScreens';
import { useReloadAccount } from './useReloadAccount';

const Tabs = createBottomTabNavigator();

/** The tabs, once the role's configuration has been asked for; a later re-read leaves them alone. */
export function TabNavigatorInner() {
  const { tabs, configFetched } = useAppSelector((state) => state.navigationConfig);
  const hasCompany = useAppSelector((state) => state.auth.tenant !== null);

  // Tested before the configuration, so an account without a company gets its retry and sign-out
  // even while configFetched is false.
  if (!hasCompany) return <NoCompany />;
  if (!configFetched) return <StartupWait text="Loading navigation..." />;

  // No tabs at all, or home alone, shows the home screen bare, without a bar or a TabBarProvider.
  // A single tab of another name still gets the navigator.
  const [only] = tabs;
  if (!only || (tabs.length === 1 && only.name === 'home')) {
    // The second pair of parentheses calls the getter. It has to answer the same component each
    // time, or React would remount the page on every render.
    const Home = screenFor('HomeScreen')();
    return <Home />;
  }
  return (
    <TabBarProvider>
      <Tabs.Navigator
        tabBar={(props) => <AnimatedTabBar {...props} />}
        screenOptions={{ headerShown: false, tabBarHideOnKeyboard: true }}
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
              tabBarBadge: tab.badge,
            }}
          />
        ))}
      </Tabs.Navigator>
    </TabBarProvider>
  );
}

/**
 * A name without an entry logs a warning and falls back to the home screen, so a mistyped
 * component opens home instead of crashing the tabs. The cast relies on TAB_SCREENS having a
 * HomeScreen entry.
 */
function screenFor(component: string) {
  const screen = TAB_SCREENS[component];
  if (!screen) console.warn('⚠️ [TABS] No screen is called', component);
  return screen ?? (TAB_SCREENS.HomeScreen as NonNullable<typeof screen>);
}

const iconOf = (tab: TabDefinition, focused: boolean) =>
  (focused ? tab.activeIcon : tab.icon) as ComponentProps<typeof Ionicons>['name'];

/** A sign-in that works but belongs to no company yet. */
function NoCompany() {
  const reload = useReloadAccount();
  return (
    <StartupNotice
      symbol="🏢"
      title="No Company Yet"
      lines={[
        'Your account is not linked to a company.',
        'Ask your administrator to add you, then try again.',
      ]}
      actions={[
        { label: 'Retry', onPress: reload },
        { label: 'Sign Out', onPress: () => void signOut(), quiet: true },
      ]}
    />
  );
}
