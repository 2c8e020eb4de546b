/** The application's libraries and providers, around a benchmark's own screen. */
import 'react-native-svg';
import 'expo-image';
import 'expo-linear-gradient';
import '@shopify/flash-list';
import 'lottie-web/build/player/lottie_light';
import 'socket.io-client';
import '@scure/bip32';
import '@scure/bip39/wordlists/english.js';
import '@noble/ciphers/aes.js';
import { BottomSheetModalProvider } from '@gorhom/bottom-sheet';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { configureStore } from '@reduxjs/toolkit';
import { createApi, fetchBaseQuery } from '@reduxjs/toolkit/query/react';
import type { ComponentType } from 'react';
import { AppRegistry } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import 'react-native-reanimated';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';

/**
 * Has no endpoints, so it never sends a request. It is here for the cost of loading and setting up
 * the library.
 */
const api = createApi({ baseQuery: fetchBaseQuery(), endpoints: () => ({}) });
const store = configureStore({
  reducer: { [api.reducerPath]: api.reducer },
  // RTK Query needs its own middleware beside its reducer. `concat` keeps the default ones in
  // front of it.
  middleware: (getDefault) => getDefault().concat(api.middleware),
});
const Stack = createNativeStackNavigator();

/**
 * Starts the application in the browser with `Screen` as the only route. The document must already
 * have an element with the id `root`, and a page should call this once, when its script runs.
 */
export function runApplication(Screen: ComponentType): void {
  // The registry takes a function that returns the component, hence the two arrows. The screen
  // sits inside the navigator and so inside all the providers.
  AppRegistry.registerComponent('application', () => () => (
    <Provider store={store}>
      <GestureHandlerRootView style={{ flex: 1 }}>
        <SafeAreaProvider>
          <KeyboardProvider>
            <BottomSheetModalProvider>
              <NavigationContainer>
                <Stack.Navigator>
                  <Stack.Screen name="Screen" component={Screen} />
                </Stack.Navigator>
              </NavigationContainer>
            </BottomSheetModalProvider>
          </KeyboardProvider>
        </SafeAreaProvider>
      </GestureHandlerRootView>
    </Provider>
  ));
  // Must follow the registration and use the same key, as the registry finds the component by it.
  AppRegistry.runApplication('application', { rootTag: document.getElementById('root') });
}
