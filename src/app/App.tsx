import { type ReactNode, useEffect, useState } from 'react';
import { Dimensions, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { IdentityCaptchaHost, SendCaptchaHost } from '@/api/captcha';
import { finishLogouts } from '@/auth/signOut/deviceLogout';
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

/** A browser measures its window only when something is drawn: it begins with what most windows are. */
const initialMetrics = initialWindowMetrics ?? {
  frame: { x: 0, y: 0, ...Dimensions.get('window') },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

/** The root component: providers outside in, then the content and the layers above it, bottom to top. */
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

/** Whatever becomes of the splash, it never stands longer in the way. */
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
  // What happens to the splash is no reason to draw the application again.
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
      {/* Drawn above the screens, and first for those who come by keyboard: what it offers to undo does not wait. */}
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

/** Resolved when the window that showed the application last is gone. */
let lastWindow: Promise<void> | undefined;

/**
 * A phone whose display size changes makes the window anew, and fills the new one before it takes the old one away. What
 * exists once, such as the way to the screens, would then go with the old one.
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

/** Passwords and tokens must be in memory before the store reads them; that takes a few milliseconds. */
function SecureValuesGate({ children }: { children: ReactNode }) {
  const [isLoaded, setIsLoaded] = useState(false);
  useOnlyWindow(() => void loadSecureStore().then(() => setIsLoaded(true)));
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
