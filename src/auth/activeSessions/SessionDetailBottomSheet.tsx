/*
 * Presents one session's texts as labelled rows in a bottom sheet, with a last row that logs out
 * or ends the session. The owner supplies the texts ready to show and controls the sheet through
 * `ref`. `lastLogin` alone decides which kind of session it is, and with it the description, the
 * status row and the action. The back button only asks the owner to close, while `onClose` follows
 * the dismissal itself.
 */
import type { Ref } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { GlassIconButton } from '@/ui/glass';
import { SettingsCardRow, SettingsGroup } from '@/ui/pages';
import { BottomSheetComponent, type BottomSheetHandle, SheetScrollView } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useLogout } from '../signOut/useLogout';

/** Marks this device's own session. */
export const CURRENT_SESSION = 'Current Session';

export interface SessionSheetData {
  /**
   * Not shown in the sheet. The owner reads it to know which session to end.
   */
  id: string;
  device: string;
  application: string;
  /**
   * Without it the "System" row is left out, whereas other empty values are shown as "Unknown".
   */
  os?: string;
  location: string;
  /**
   * Either a formatted time or exactly `CURRENT_SESSION`. Any other wording for this device would
   * turn "Log out" into "End session".
   */
  lastLogin: string;
}

interface SessionDetailBottomSheetProps {
  ref: Ref<BottomSheetHandle>;
  sessionData: SessionSheetData | null;
  onClose: () => void;
  /** Called after the sheet has closed. */
  onEndSession: () => void;
  onRequestClose: () => void;
}

/** All details of one session, with a button that ends it. */
export function SessionDetailBottomSheet({
  ref,
  sessionData,
  onClose,
  onEndSession,
  onRequestClose,
}: SessionDetailBottomSheetProps) {
  const { colors } = useTheme();
  // The number of rows sets the sheet's height: four rows give 0.56 of the screen and a fifth, for
  // the system, gives 0.62. While there is no data the list is empty and the height works out at
  // 0.32.
  const rows = sessionData ? getRows(sessionData) : [];
  return (
    <BottomSheetComponent
      ref={ref}
      accessibilityLabel={sessionData?.device || 'Active session'}
      backgroundColor={colors.bgApp}
      detents={[0.56 + (rows.length - 4) * 0.06]}
      grabber={false}
      onDismiss={onClose}
    >
      {sessionData && (
        <SheetScrollView contentContainerStyle={styles.content}>
          <View style={styles.toolbar}>
            <GlassIconButton icon="back" accessibilityLabel="Back" onPress={onRequestClose} />
            <Typography
              accessibilityRole="header"
              align="center"
              font="secondary"
              numberOfLines={1}
              style={styles.title}
              weight="600"
            >
              {sessionData.device || 'Active session'}
            </Typography>
            <View style={styles.emptySlot} />
          </View>
          <Typography variant="body2" color={colors.textSecondary} style={styles.description}>
            {isCurrent(sessionData)
              ? 'This is your current device.'
              : 'If you are not sure that you made this login, we recommend ending the session immediately for security reasons.'}
          </Typography>
          <SettingsGroup caption="Location is based on IP address and may be inaccurate. We do not access your real location.">
            {rows.map(([label, value]) => (
              <SettingsCardRow key={label} label={label} value={value || 'Unknown'} />
            ))}
          </SettingsGroup>
          <SettingsGroup>
            {isCurrent(sessionData) ? (
              <LogOutRow />
            ) : (
              <SettingsCardRow
                label="End session"
                labelColor={colors.statusErrorMessage}
                onPress={onEndSession}
              />
            )}
          </SettingsGroup>
        </SheetScrollView>
      )}
    </BottomSheetComponent>
  );
}

const isCurrent = ({ lastLogin }: SessionSheetData): boolean => lastLogin === CURRENT_SESSION;

/**
 * Returns four rows, or five if the system is known. The labels also serve as React keys, so they
 * must differ from each other.
 */
function getRows(session: SessionSheetData): [label: string, value: string][] {
  const { device, application, os, location, lastLogin } = session;
  return [
    ['Device', device],
    ['App', application],
    ...(os ? [['System', os] as [string, string]] : []),
    isCurrent(session) ? ['Status', 'Online'] : ['Last login', lastLogin],
    ['Location', location],
  ];
}

/**
 * Kept apart so that `useLogout` runs only while this device's own session is shown.
 */
function LogOutRow() {
  const { colors } = useTheme();
  // During the logout the row loses its press handler and shows a spinner, so a second tap does
  // not start another one.
  const { isLeaving, handleLogout } = useLogout();
  return (
    <SettingsCardRow
      label="Log out"
      labelColor={colors.statusErrorMessage}
      onPress={isLeaving ? undefined : () => handleLogout()}
      right={isLeaving ? <ActivityIndicator size="small" color={colors.statusErrorMessage} /> : undefined}
    />
  );
}

/**
 * The width of the empty view that balances the back button on the other side of the title.
 */
const SLOT = 44;

const styles = StyleSheet.create({
  content: { gap: 16, paddingHorizontal: 16, paddingBottom: 24 },
  toolbar: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1 },
  emptySlot: { width: SLOT },
  description: { paddingHorizontal: 16 },
});
