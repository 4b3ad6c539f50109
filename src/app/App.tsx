/*
 * Nests the providers the screens rely on and mounts the root navigator inside them. The Redux
 * store and the query client wrap the version gate, so both are within its reach, while the
 * session provider, the navigator, the sheet host and the splash are its children. The gesture
 * root encloses them all: on native, when isLateTap answers true in the capture phase, the root
 * claims the touch and no button inside gets it.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { StatusBar } from 'expo-status-bar';
import { Platform, StyleSheet } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { GestureRoot } from '@/platform/start/GestureRoot';
import { SessionProvider } from '@/sales/sessions/SessionContext';
import { ChoiceSheetHost } from '@/ui/asking/ChoiceSheet';
import { isLateTap } from '@/ui/lateTaps';
import { QUIBO_GREEN_BOTTOM } from '@/ui/theme';
import { queryClient } from './backend/queryCache';
import { AnimatedSplash } from './startup/AnimatedSplash';
import { RootNavigator } from './startup/RootNavigator';
import { VersionGate } from './startup/versionGate/VersionGate';
import { store } from './store';

/** The whole app. The signed-in part starts only once the version gate has let this build through. */
export function App() {
  // Later siblings are drawn over earlier ones, so the order of navigator, sheet host and splash
  // matters.
  return (
    <GestureRoot
      style={styles.root}
      // Asked before anything inside. In a browser buttons answer to clicks, which `doubleTaps.web.ts` filters.
      onStartShouldSetResponderCapture={Platform.OS === 'web' ? undefined : isLateTap}
    >
      <Provider store={store}>
        <QueryClientProvider client={queryClient}>
          <SafeAreaProvider initialMetrics={initialWindowMetrics}>
            <VersionGate>
              <SessionProvider>
                <StatusBar style="light" />
                <RootNavigator />
                <ChoiceSheetHost />
                <AnimatedSplash />
              </SessionProvider>
            </VersionGate>
          </SafeAreaProvider>
        </QueryClientProvider>
      </Provider>
    </GestureRoot>
  );
}

const styles = StyleSheet.create({ root: { flex: 1, backgroundColor: QUIBO_GREEN_BOTTOM } });
