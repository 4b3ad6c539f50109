/*
 * Picks the top-level page from the session check and the auth state. The two startup phases are
 * tested first, then a failed account load, and only what passes all three mounts the navigation
 * container. Inside it the signed-in and signed-out screens are exclusive sets, so a change of
 * isAuthenticated swaps the routes themselves.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { browserHistory } from './browserHistory';
import { NotBuiltScreen } from './NotBuiltScreen';
import { navigationRef } from './navigationRef';
import { useNotifications } from './notifications/useNotifications';
import { StartupNotice, StartupWait } from './StartupNotice';
import { useAppSelector } from './store';
import { useRoleReads } from './useRoleReads';
import { useSessionCheck } from './useSessionCheck';

const Stack = createNativeStackNavigator();

/** Decides what the app shows: a wait, a problem with a way out, the sign-in, or the signed-in app. */
export function RootNavigator() {
  const { phase, retry } = useSessionCheck();
  const { isAuthenticated, error, isLoading } = useAppSelector((state) => state.auth);
  // These hooks stand above the early returns because React needs the same hooks in the same order
  // on every render. They therefore also run while a wait or a notice is shown, when navigationRef
  // has no container attached.
  useRoleReads();
  useNotifications(navigationRef);

  if (phase === 'checking') return <StartupWait text="Connecting..." />;

  if (phase === 'timedOut')
    return (
      <StartupNotice
        symbol="📡"
        title="Connection Problem"
        lines={[
          'Unable to reach the authentication server.',
          'This usually happens when your WiFi or mobile network blocks certain domains.',
        ]}
        hint="Try switching to a different WiFi network or use mobile data."
        actions={[{ label: 'Retry Connection', onPress: retry }]}
      />
    );

  // While isLoading is set the notice is withheld and the navigator below shows instead, even if
  // an older error is still held.
  if (isAuthenticated && error && !isLoading)
    return (
      <StartupNotice
        symbol="⚠️"
        title="Sync Problem"
        lines={["Signed in but couldn't load your account data.", error]}
        actions={[{ label: 'Retry', onPress: retry }]}
      />
    );

  // The container exists only on this path, so going back to a wait or a notice unmounts it along
  // with the screens inside.
  return (
    <NavigationContainer ref={navigationRef} linking={browserHistory}>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        {isAuthenticated ? (
          <>
            <Stack.Screen name="MainApp" getComponent={() => require('./TabNavigator').TabNavigator} />
            <Stack.Screen
              name="CopilotSOPRunner"
              component={NotBuiltScreen}
              options={{ presentation: 'modal' }}
            />
          </>
        ) : (
          <>
            <Stack.Screen
              name="Login"
              getComponent={() => require('./EmployeeLoginScreen').EmployeeLoginScreen}
            />
            <Stack.Screen
              name="ResetPassword"
              getComponent={() => require('./signin/ResetPasswordScreen').ResetPasswordScreen}
            />
          </>
        )}
      </Stack.Navigator>
    </NavigationContainer>
  );
}
