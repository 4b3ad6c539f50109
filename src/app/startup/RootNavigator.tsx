import { DefaultTheme, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { noteChange } from '@/ui/lateTaps';
import { QUIBO_GREEN_BOTTOM } from '@/ui/theme';
import { useRoleReads } from '../access/useRoleReads';
import { browserHistory } from '../navigation/browserHistory';
import { navigationRef } from '../navigation/navigationRef';
import { endQuestionsOfClosedScreens, noteAskingScreens } from '../navigation/openQuestions';
import { withinBoundary } from '../navigation/ScreenBoundary';
import { useNotifications } from '../notifications/useNotifications';
import { useAppSelector } from '../store';
import { StartupWait } from './StartupPage';
import { ConnectionProblem, NoCompany, SyncProblem } from './StartupProblems';
import { useSessionCheck } from './useSessionCheck';
import { useSignedInCode } from './useSignedInCode';

const Stack = createNativeStackNavigator();

/** The colours behind a screen that has not drawn itself yet. */
const ground = {
  ...DefaultTheme,
  colors: { ...DefaultTheme.colors, background: QUIBO_GREEN_BOTTOM },
};

/** Decides what the app shows: a wait, a problem with a way out, the sign-in, or the signed-in app. */
export function RootNavigator() {
  const { check, retry } = useSessionCheck();
  const { isAuthenticated, tenant, error, isLoading, account } = useAppSelector((state) => state.auth);
  const code = useSignedInCode();
  useRoleReads();
  useNotifications(navigationRef);

  if (check.is === 'running') return <StartupWait text="Connecting..." />;
  if (check.is === 'unanswered') return <ConnectionProblem retry={retry} />;
  if (check.is === 'unsynced') return <SyncProblem error={check.error} retry={retry} />;
  if (isAuthenticated && error && !isLoading) return <SyncProblem error={error} retry={retry} />;
  if (isAuthenticated && !tenant) return <NoCompany retry={retry} />;
  if (isAuthenticated && !code.parts)
    return code.retry ? <ConnectionProblem retry={code.retry} /> : <StartupWait text="Connecting..." />;

  const signedIn = isAuthenticated ? code.parts : undefined;
  const AssistantButton = signedIn?.assistantButton();

  return (
    <NavigationContainer
      // The key gives the next user a new container: it keeps the browser's history, with the params of every screen.
      key={account}
      ref={navigationRef}
      linking={browserHistory}
      theme={ground}
      onReady={noteAskingScreens}
      onStateChange={(state) => {
        noteChange();
        endQuestionsOfClosedScreens(state);
      }}
    >
      <Stack.Navigator screenOptions={{ headerShown: false }} screenLayout={withinBoundary}>
        {signedIn ? (
          <>
            <Stack.Screen name="MainApp" getComponent={signedIn.tabs} />
            <Stack.Screen
              name="CopilotSOPRunner"
              getComponent={signedIn.procedureRunner}
              options={{ presentation: 'modal' }}
            />
          </>
        ) : (
          <>
            <Stack.Screen
              name="Login"
              getComponent={() => require('../signin/EmployeeLoginScreen').EmployeeLoginScreen}
            />
            <Stack.Screen
              name="ResetPassword"
              getComponent={() => require('../signin/resetPassword/ResetPasswordScreen').ResetPasswordScreen}
            />
          </>
        )}
      </Stack.Navigator>
      {AssistantButton && <AssistantButton />}
    </NavigationContainer>
  );
}
