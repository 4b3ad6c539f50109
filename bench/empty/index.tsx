import 'react-native-get-random-values';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { configureStore } from '@reduxjs/toolkit';
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { registerRootComponent } from 'expo';
import { TextInput } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';

/** The least that the app's libraries can show: one field on one screen. What VORKA's start is measured against. */
const Stack = createNativeStackNavigator();
const store = configureStore({ reducer: (state: object = {}) => state });
const queries = new QueryClient();
const Screen = () => <TextInput accessibilityLabel="Email" />;

registerRootComponent(() => (
  <GestureHandlerRootView style={{ flex: 1 }}>
    <Provider store={store}>
      <QueryClientProvider client={queries}>
        <SafeAreaProvider>
          <NavigationContainer>
            <Stack.Navigator screenOptions={{ headerShown: false }}>
              <Stack.Screen name="Login" component={Screen} />
            </Stack.Navigator>
          </NavigationContainer>
        </SafeAreaProvider>
      </QueryClientProvider>
    </Provider>
  </GestureHandlerRootView>
));
