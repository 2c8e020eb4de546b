import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { userSelectors } from '@/accounts/userSelectors';
import { navigationRef } from '@/navigation/navigationRef';
import type { RouteParams } from '@/navigation/paths';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { ScreenBand } from '@/ui/glass';
import { useTheme } from '@/ui/theme';
import { isBusy, isMailboxAlone, takePlace } from './busyScreens';
import { FocusKeeper } from './FocusKeeper';
import { getInitialRoute } from './initialRoute';
import { keepOneMainScreen } from './mainScreenRouter';
import { signedInScreens, signedOutScreens } from './screens';
import { clearButtonsOfToasts } from './toastClearance';
import { isWizardOpen } from './useMainAfterDeparture';
import { useSetupMark } from './useSetupMark';

const Stack = createNativeStackNavigator<RouteParams>();

const documentTitle = { formatter: () => 'Vorlix Mail' };

/**
 * One stack of screens. Signing in or out and a change between light and dark build it anew from the initial route of that
 * moment. The mailbox, and screens on which the user writes or reads, only take the new colours. A wizard that adds an
 * account stays open while the last other account is signed out.
 */
export function ApplicationNavigator() {
  const { variant, navigationTheme } = useTheme();
  const isAuthenticated = useAppSelector(userSelectors.isAuthenticated);
  const [stack, setStack] = useState({ isAuthenticated, number: 0 });
  if (stack.isAuthenticated !== isAuthenticated) {
    const isKept = !isAuthenticated && isWizardOpen();
    setStack({ isAuthenticated, number: isKept ? stack.number : stack.number + 1 });
  }
  const [place, setPlace] = useState(takePlace);
  const followSetup = useSetupMark();
  const drawnVariant = useRef(variant);
  useEffect(() => {
    if (drawnVariant.current === variant) return;
    drawnVariant.current = variant;
    if (isBusy() || isMailboxAlone()) return;
    setStack((former) => ({ ...former, number: former.number + 1 }));
  }, [variant]);
  const followScreen = () => {
    followSetup();
    clearButtonsOfToasts();
  };
  return (
    <NavigationContainer
      key={stack.number}
      ref={navigationRef}
      theme={navigationTheme}
      documentTitle={documentTitle}
      initialState={place}
      onReady={() => {
        setPlace(undefined);
        followScreen();
      }}
      onStateChange={followScreen}
    >
      <ScreenStack isAuthenticated={isAuthenticated} />
    </NavigationContainer>
  );
}

function ScreenStack({ isAuthenticated }: { isAuthenticated: boolean }) {
  const store = useStore<StoreState>();
  const [initialRoute] = useState(() => getInitialRoute(store.getState()));
  const screens = isAuthenticated ? signedInScreens : signedOutScreens;
  return (
    <Stack.Navigator
      initialRouteName={initialRoute}
      UNSTABLE_router={keepOneMainScreen}
      // No covered screen is frozen: as soon as something changes in two of them at once, React tries them in turn for ever.
      screenOptions={{ headerShown: false, gestureEnabled: true, freezeOnBlur: false }}
      screenLayout={({ children, options }) => (
        <ScreenBand isModal={options.presentation === 'modal'}>
          <FocusKeeper>{children}</FocusKeeper>
        </ScreenBand>
      )}
    >
      {screens.map(({ name, getComponent, options, onFocus }) => (
        <Stack.Screen
          key={name}
          name={name}
          getComponent={getComponent}
          options={options}
          listeners={onFocus && { focus: onFocus }}
        />
      ))}
    </Stack.Navigator>
  );
}
