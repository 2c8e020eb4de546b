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
import { useLockSetupMark } from './useLockSetupMark';
import { isWizardOpen } from './useMainAfterDeparture';

const Stack = createNativeStackNavigator<RouteParams>();

const documentTitle = { formatter: () => 'Vorlix Mail' };

/**
 * The stack of all screens. It is built anew, from the initial route, when a user signs in or out and when the theme
 * changes. With a new theme, the mailbox and screens on which the user writes or reads stay and only change their
 * colours. A wizard that adds an account stays open when the last other account is signed out.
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
  const followSetup = useLockSetupMark();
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
      // Covered screens aren't frozen: if something changed in two frozen screens at once, React would retry them in
      // turn for ever.
      screenOptions={{ headerShown: false, gestureEnabled: true, freezeOnBlur: false }}
      screenLayout={({ children, options }) => (
        <ScreenBand isModal={options.presentation === 'modal'}>
          <FocusKeeper>{children}</FocusKeeper>
        </ScreenBand>
      )}
    >
      {screens.map(({ name, getComponent, options, getId, onFocus }) => (
        <Stack.Screen
          key={name}
          name={name}
          getComponent={getComponent}
          options={options}
          getId={getId}
          listeners={onFocus && { focus: onFocus }}
        />
      ))}
    </Stack.Navigator>
  );
}
