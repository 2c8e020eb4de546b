/*
 * Shows the sessions held in the store, split into this device's own and the others, and offers to
 * end the others. The page starts a load when it mounts and shows a placeholder with a retry
 * button only while the store is empty and no load has succeeded. Tapping a row copies that
 * session's texts into `sheetData`, which the detail sheet displays. Ending a session, from a row
 * or from the sheet, goes through `useEndSessions`.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { guardAccount } from '@/accounts/accountGuard';
import { FRESH_AND_LIVE } from '@/api/freshAnswers';
import { useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { Button, Touchable } from '@/ui/controls';
import { formatLastActivity } from '@/ui/dates';
import { useAsOfNow } from '@/ui/hooks';
import {
  Page,
  RowDivider,
  SettingsCardRow,
  SettingsSection,
  tryAgain,
  UnreadNote,
  withAccountScopedState,
} from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useLazyGetSessionsQuery } from '../settingApi';
import { ActiveSessionsInfoBottomSheet } from './ActiveSessionsInfoBottomSheet';
import { describeSession, getSessionLocationText, getSessionSubtitle } from './describeSession';
import { HEADER_ACTION_WIDTH, HeaderActionButton } from './HeaderActionButton';
import { CURRENT_SESSION, SessionDetailBottomSheet, type SessionSheetData } from './SessionDetailBottomSheet';
import { SessionItem } from './SessionItem';
import type { SessionRecord } from './types';
import { useEndSessions } from './useEndSessions';

function ActiveSessionsPage() {
  const { colors } = useTheme();
  // The list comes from the store and not from the query's result, so sessions already there are
  // shown while a new load runs or after it fails.
  const sessions = useAppSelector((state) => state.settings.sessions);
  // What the user asked for. `isEditing` below is what takes effect, as it also needs another
  // session to edit.
  const [isEditWished, setEditing] = useState(false);
  const [sheetData, setSheetData] = useState<SessionSheetData | null>(null);
  const detailSheet = useRef<BottomSheetHandle>(null);
  const infoSheet = useRef<BottomSheetHandle>(null);
  const { askToEnd, askToEndAll, isEndingAll } = useEndSessions(() => setEditing(false));
  const { loadSessions, ...reading } = useLoadedSessions();

  const current = sessions.find(({ isCurrent }) => isCurrent === true);
  // A record without an `isCurrent` flag counts as another session.
  const others = sessions.filter(({ isCurrent }) => isCurrent !== true);
  // `current` is undefined if no record is marked, and the row for this device is still drawn.
  const device = describeSession(current);
  const location = getSessionLocationText(current) || 'Location unavailable';
  const hasOthers = others.length > 0;
  const isEditing = isEditWished && hasOthers;
  // Setting state during render makes React render again at once. Without this, edit mode would
  // come back by itself when another session appears later. The condition is false on the next
  // pass, which prevents a loop.
  if (isEditWished && !hasOthers) setEditing(false);

  // The list always has at least this session.
  if (sessions.length === 0 && !reading.isSuccess) {
    // An empty list after a successful load does not get here: the page below then shows its
    // fallback texts.
    const hasFailed = !!reading.error;
    // The retry button runs the same query as the first load, but its failure raises no alert and
    // shows only in this placeholder.
    const again = tryAgain({ ...reading, refetch: loadSessions });
    return (
      <Page footer={hasFailed && <Button fullWidth {...again} />} title="Active sessions">
        <UnreadNote hasFailed={hasFailed} />
      </Page>
    );
  }

  // The data is set before the sheet is presented, because the sheet renders nothing inside while
  // its data is null.
  const showDetails = (data: SessionSheetData) => {
    setSheetData(data);
    void detailSheet.current?.present();
  };
  // `CURRENT_SESSION` in place of a time is what makes the sheet offer logging out instead of
  // ending the session. The id is empty if no record is marked as current.
  const showCurrent = () =>
    showDetails({
      id: current?.id ?? '',
      device: device.deviceName,
      application: device.application,
      os: device.os,
      location,
      lastLogin: CURRENT_SESSION,
    });
  // The last activity is formatted once, at the tap, so the text does not change while the sheet
  // is open.
  const showOther = (session: SessionRecord) => {
    const { deviceName, application, os } = describeSession(session);
    showDetails({
      id: session.id,
      device: deviceName,
      application,
      os,
      location: getSessionLocationText(session) || 'Unknown',
      lastLogin: formatLastActivity(session.lastActivity),
    });
  };
  // Closing the sheet clears `sheetData`, but the id was read from this render's data and survives
  // the wait. The question comes only after the dismissal has been awaited, and an empty id asks
  // nothing.
  const endShown = async () => {
    const id = sheetData?.id;
    await detailSheet.current?.dismiss();
    if (id) askToEnd(id);
  };

  return (
    <Page
      title="Active sessions"
      headerRight={
        hasOthers && (
          <HeaderActionButton label={isEditing ? 'Save' : 'Edit'} onPress={() => setEditing(!isEditing)} />
        )
      }
      headerRightWidth={hasOthers ? HEADER_ACTION_WIDTH : undefined}
    >
      <Touchable
        accessibilityLabel="Active sessions information"
        onPress={() => void infoSheet.current?.present()}
        style={styles.intro}
      >
        <Typography variant="body2" color={colors.textSecondary}>
          Location is based on IP address and may be inaccurate. We do not access your real location.
        </Typography>
      </Touchable>
      <SettingsSection title="Current session">
        <SessionItem
          deviceName={device.deviceName}
          deviceType={device.deviceType}
          application={getSessionSubtitle(device)}
          location={location}
          lastActivity={{ date: 'online', color: colors.textTertiary }}
          isCurrentSession
          showChevron={false}
          onPress={showCurrent}
        />
        {hasOthers && (
          <>
            <RowDivider />
            <SettingsCardRow
              label={isEndingAll ? 'Loading...' : 'End all other sessions'}
              labelColor={colors.statusErrorMessage}
              disabled={isEndingAll}
              onPress={() => askToEndAll(others.map(({ id }) => id))}
            />
          </>
        )}
      </SettingsSection>
      {hasOthers && (
        <SettingsSection
          title="Other active sessions"
          caption="These are other devices where your account is currently signed in."
        >
          {others.map((session) => (
            <OtherSession
              key={session.id}
              session={session}
              isEditing={isEditing}
              onEndSession={() => askToEnd(session.id)}
              onPress={() => showOther(session)}
            />
          ))}
        </SettingsSection>
      )}
      <SessionDetailBottomSheet
        ref={detailSheet}
        sessionData={sheetData}
        onClose={() => setSheetData(null)}
        onEndSession={() => void endShown()}
        onRequestClose={() => void detailSheet.current?.dismiss()}
      />
      <ActiveSessionsInfoBottomSheet
        ref={infoSheet}
        onRequestClose={() => void infoSheet.current?.dismiss()}
      />
    </Page>
  );
}

/** Lists the devices on which the account is signed in, and lets the user sign them out. */
export const ActiveSessions = withAccountScopedState(ActiveSessionsPage);

interface OtherSessionProps {
  session: SessionRecord;
  isEditing: boolean;
  onEndSession: () => void;
  onPress: () => void;
}

/**
 * A component of its own because each row needs the `useAsOfNow` hook, and hooks cannot be called
 * in a loop whose length changes.
 */
function OtherSession({ session, ...row }: OtherSessionProps) {
  const device = describeSession(session);
  const lastActivity = useAsOfNow(() => formatLastActivity(session.lastActivity));
  return (
    <SessionItem
      {...row}
      deviceName={device.deviceName}
      deviceType={device.deviceType}
      application={getSessionSubtitle(device)}
      location={getSessionLocationText(session)}
      lastActivity={{ date: lastActivity }}
      isCurrentSession={false}
      showChevron={false}
    />
  );
}

/**
 * Loads the sessions on mount and hands back the query's state together with a function that loads
 * them again.
 */
function useLoadedSessions() {
  const [loadSessions, reading] = useLazyGetSessionsQuery(FRESH_AND_LIVE);
  useEffect(() => {
    // Taken before the request, so that a failure arriving after a switch of account raises no
    // alert in the new one.
    const guard = guardAccount();
    let isShown = true;
    // The trigger's promise resolves even when the request fails, so the failure is read from
    // `isError` and no catch is needed.
    void loadSessions().then(({ isError }) => {
      if (!isError || !isShown || !guard.isCurrent()) return;
      VorlixAlert.alert('Error', 'Failed to load active sessions. Please try again.');
    });
    // Leaving the page does not stop the request. It only silences the alert.
    return () => {
      isShown = false;
    };
  }, [loadSessions]);
  // The wrapper takes no arguments, so nothing that a button passes to its handler can end up as
  // the query's argument.
  return { ...reading, loadSessions: () => loadSessions() };
}

const styles = StyleSheet.create({ intro: { paddingHorizontal: 16 } });
