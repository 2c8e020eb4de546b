/*
 * Draws the navigator inside the data and socket providers and runs the application's long-lived
 * hooks beside it. The hooks are called in the component that renders these providers, so they
 * can't use a context that the providers supply. `onDataLoaded` is only handed on to
 * `DataProvider`; in the root component it marks the application as ready for the splash. Whether
 * the screens are covered is read here and passed to the layer around the navigator, which
 * `BackNavigation` stays outside of.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppLock } from '@/auth/lock/useAppLock';
import { useUntoldLogouts } from '@/auth/signOut/useUntoldLogouts';
import { Layer, useIsCovered } from '@/ui/layers';
import { useTheme } from '@/ui/theme';
import { useUnansweredDeletion } from '@/workspace/deletion/useUnansweredDeletion';
import { useIncomingShare } from './links/useIncomingShare';
import { useInvitationDeepLinks } from './links/useInvitationDeepLinks';
import { useQuickActions } from './links/useQuickActions';
import { ApplicationNavigator } from './navigation/ApplicationNavigator';
import { BackNavigation } from './navigation/BackNavigation';
import { useMainAfterDeparture } from './navigation/useMainAfterDeparture';
import { setupNotificationListeners } from './push/displayPush';
import { usePushNotificationNavigation } from './push/usePushNotificationNavigation';
import { useRemoteConfig } from './remoteConfig/useRemoteConfig';
import { DataProvider } from './startup/DataProvider';
import { WebSocketProvider } from './startup/WebSocketProvider';
import { useUpdateCheck } from './update/useUpdateCheck';
import { useDeviceTimeZone } from './useDeviceTimeZone';
import { useForegroundWatcher } from './useForegroundWatcher';
import { useOutbox } from './useOutbox';
import { useSessionLossNotice } from './useSessionLossNotice';
import { useUndoCommits } from './useUndoCommits';

/** The screens, and the work that runs as long as the application. */
export function AppContent({ onDataLoaded }: { onDataLoaded?: () => void }) {
  const { colors } = useTheme();
  const isCovered = useIsCovered();
  useAppLock();
  // The empty list makes this run once per mount. If the function returns another function, React
  // calls that one on unmounting.
  useEffect(setupNotificationListeners, []);
  usePushNotificationNavigation();
  useInvitationDeepLinks();
  useQuickActions();
  useIncomingShare();
  useRemoteConfig();
  useUpdateCheck();
  useUndoCommits();
  useOutbox();
  useUntoldLogouts();
  useUnansweredDeletion();
  useSessionLossNotice();
  useForegroundWatcher();
  useDeviceTimeZone();
  useMainAfterDeparture();
  // Placed last in both style lists, so the theme's colour wins over an earlier background.
  const background = { backgroundColor: colors.bgSurface };
  return (
    <DataProvider onDataLoaded={onDataLoaded}>
      <BackNavigation />
      <WebSocketProvider>
        <Layer isCovered={isCovered} style={[styles.fill, background]}>
          <View style={[styles.fill, styles.mayShrink, background]}>
            <ApplicationNavigator />
          </View>
        </Layer>
      </WebSocketProvider>
    </DataProvider>
  );
}

/**
 * In a browser, a flex item doesn't shrink below the height of its content by default; `minHeight:
 * 0` allows it.
 */
const styles = StyleSheet.create({ fill: { flex: 1 }, mayShrink: { minHeight: 0 } });
