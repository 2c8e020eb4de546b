import { type ReactNode, useEffect, useState } from 'react';
import { Dimensions, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { IdentityCaptchaHost, SendCaptchaHost } from '@/api/captcha';
import { finishLogouts } from '@/auth/signOut/deviceLogout';
import { findUndecidedLogouts } from '@/auth/signOut/undecidedLogouts';
import { seedAtStart } from '@/mail/mailbox/coldStart/seedFolders';
import { KeyboardProvider } from '@/platform/keyboardRoom';
import { loadSecureStore } from '@/platform/secureStore';
import { storage } from '@/platform/storage';
import { useAppSelector } from '@/store/hooks';
import { VorlixAlertHost } from '@/ui/alerts';
import { SEES_TOUCHES, TapShield } from '@/ui/controls';
import { ContextMenuProvider } from '@/ui/menu';
import { BottomSheetProvider } from '@/ui/sheets';
import { ThemeProvider } from '@/ui/theme';
import { AppContent } from './AppContent';
import { AppErrorBoundary } from './ErrorBoundary';
import { GlobalSecurityOverlay } from './GlobalSecurityOverlay';
import { keepPlace } from './navigation/busyScreens';
import { readScreensAhead } from './navigation/screens';
import { PushRegistration } from './push/PushRegistration';
import { SplashScreenWrapper } from './splash/SplashScreenWrapper';
import { getStore } from './store';
import { ThemedSystemBars } from './ThemedSystemBars';
import { ThemedToaster } from './ThemedToaster';
import { GlobalUpdateSheet } from './update/GlobalUpdateSheet';
import { InAppUpdateProvider } from './update/InAppUpdateProvider';
import { RequiredUpdateOverlay } from './update/RequiredUpdateOverlay';
import { selectIsUpdateRequired } from './update/selectUpdate';

/**
 * The browser measures the safe area only after the first rendering. Until then there are no insets, as in most
 * windows.
 */
const initialMetrics = initialWindowMetrics ?? {
  frame: { x: 0, y: 0, ...Dimensions.get('window') },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

/** The root component: the providers, then the content and the layers above it, from bottom to top. */
export function App() {
  return (
    <SecureValuesGate>
      <StoreProvider>
        <GestureHandlerRootView {...SEES_TOUCHES} style={styles.fill}>
          <SafeAreaProvider initialMetrics={initialMetrics}>
            <KeyboardProvider>
              <ThemeProvider storage={storage}>
                <Layers />
              </ThemeProvider>
            </KeyboardProvider>
          </SafeAreaProvider>
        </GestureHandlerRootView>
      </StoreProvider>
    </SecureValuesGate>
  );
}

/** The splash disappears after this time in any case. */
const SPLASH_LIMIT_MS = 8000;

function Layers() {
  const [isAppReady, setIsAppReady] = useState(false);
  const [isSplashShown, setIsSplashShown] = useState(true);
  const isUpdateRequired = useAppSelector(selectIsUpdateRequired);
  useEffect(() => {
    const limit = setTimeout(() => setIsSplashShown(false), SPLASH_LIMIT_MS);
    return () => clearTimeout(limit);
  }, []);
  useEffect(() => (isSplashShown ? undefined : readScreensAhead()), [isSplashShown]);
  // Kept in the state, so that a change of the splash doesn't draw the whole application again.
  const [application] = useState(() => <Application onDataLoaded={() => setIsAppReady(true)} />);
  return (
    <AppErrorBoundary>
      {application}
      {isUpdateRequired && <RequiredUpdateOverlay />}
      {isSplashShown && (
        <SplashScreenWrapper isAppReady={isAppReady} onFinish={() => setIsSplashShown(false)} />
      )}
    </AppErrorBoundary>
  );
}

function Application({ onDataLoaded }: { onDataLoaded: () => void }) {
  return (
    <>
      <ThemedSystemBars />
      {/* Drawn above the screens, but first in the order of the Tab key, because an undo is offered only for a while. */}
      <ThemedToaster />
      <InAppUpdateProvider>
        <BottomSheetProvider>
          <GlobalUpdateSheet />
          <ContextMenuProvider>
            <AppContent onDataLoaded={onDataLoaded} />
          </ContextMenuProvider>
        </BottomSheetProvider>
      </InAppUpdateProvider>
      <TapShield />
      <VorlixAlertHost />
      <SendCaptchaHost />
      <IdentityCaptchaHost />
      <GlobalSecurityOverlay />
      <PushRegistration />
    </>
  );
}

/** Resolves when the former window of the application has been closed. */
let lastWindow: Promise<void> | undefined;

/**
 * Calls `enter` when no other window of the application is left. After a change of the display size the phone fills a
 * new window before it closes the old one. The closing window would then take away what exists only once, such as the
 * reference to the navigator.
 */
function useOnlyWindow(enter: () => void): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each window
  useEffect(() => {
    let leave = () => {};
    keepPlace();
    const former = lastWindow;
    lastWindow = new Promise((resolve) => {
      leave = resolve;
    });
    if (former) void former.then(enter);
    else enter();
    return leave;
  }, []);
}

/** Loads passwords and tokens into memory before the store reads them. That takes a few milliseconds. */
function SecureValuesGate({ children }: { children: ReactNode }) {
  const [isLoaded, setIsLoaded] = useState(false);
  useOnlyWindow(
    () =>
      void loadSecureStore()
        .then(findUndecidedLogouts)
        .then(() => setIsLoaded(true)),
  );
  return isLoaded ? children : null;
}

function StoreProvider({ children }: { children: ReactNode }) {
  const [{ store }] = useState(() => {
    const created = getStore();
    created.dispatch(finishLogouts());
    created.dispatch(seedAtStart());
    return created;
  });
  return <Provider store={store}>{children}</Provider>;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
