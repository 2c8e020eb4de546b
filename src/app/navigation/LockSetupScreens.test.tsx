/*
 * Mounts CreatePin in a real navigator with a real store that already holds a PIN, and expects the
 * main screen to take its place. A plain text stands in for the mailbox.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { securityActions } from '@/auth/lock/securitySlice';
import type { RouteParams } from '@/navigation/paths';
import { mount } from '@/testing/mount';
import { createStore } from '../store';
import { CreatePin } from './LockSetupScreens';

/** The simulated browser has no layout. */
vi.stubGlobal(
  'ResizeObserver',
  class {
    observe() {}
    unobserve() {}
    disconnect() {}
  },
);

const Stack = createNativeStackNavigator<RouteParams>();

test('the screen for a new PIN closes if there is one already', async () => {
  const { store, dispatch, getState } = createStore();
  // Set before mounting, so the first render already finds a PIN. The route has no parameters, so
  // CreatePin resets to Main instead of going back.
  dispatch(securityActions.setPinCode('2468'));
  mount(
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator initialRouteName="CreatePin">
          <Stack.Screen name="CreatePin" component={CreatePin} />
          <Stack.Screen name="Main">{() => <Text>The mail</Text>}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
  // The reset runs in an effect after the first render, so the text has to be awaited.
  await expect.poll(() => document.body.textContent).toContain('The mail');
  expect(getState().security.isInSetupProcess).toBe(false);
});
