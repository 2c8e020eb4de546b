/*
 * Shows the settings home: an optional switch between business and personal settings, the rows of
 * the chosen segment and a row to log out. useSettingsSegment decides which segment is visible,
 * and the row tables supply titles, icons, routes and analytics types. A press on a settings row
 * first logs the opening and then navigates, or opens the landing page if the row has no route.
 * The values beside rows are read from the store, which the requests started in useRowValues are
 * there to fill.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { openLink } from '@/accounts/leavingApp';
import { userSelectors } from '@/accounts/userSelectors';
import { useGetAutoreplyQuery } from '@/addresses/autoReply/autoreplyApi';
import { analytics } from '@/analytics';
import { useLazyGetSessionsQuery } from '@/auth/settingApi';
import { useLogout } from '@/auth/signOut/useLogout';
import { VORLIX_LANDING_URL } from '@/deployment/environment';
import type { RouteName, RouteParams } from '@/navigation/paths';
import { useAppSelector } from '@/store/hooks';
import { Glyph } from '@/ui/icons';
import {
  IconTile,
  Page,
  SettingsGroup,
  SettingsItemIcon,
  SettingsSection,
  withAccountScopedState,
} from '@/ui/pages';
import { BusinessSettingsList } from './BusinessSettingsList';
import { NewSettingsItem } from './NewSettingsItem';
import { PERSONAL_SECTIONS } from './personalRows';
import { SettingsSegmentedControl } from './SettingsSegmentedControl';
import { SETTINGS_SEGMENT_OPTIONS } from './settingsSegment';
import { useSettingsSegment } from './useSettingsSegment';
import { WORKSPACE_SECTION_ROWS } from './workspaceRows';

const LOG_OUT_COLOR = '#FF383C';

function SettingsPage({ route, navigation }: NativeStackScreenProps<RouteParams, 'Settings'>) {
  // The segment returned here is the visible one, so it is 'personal' whenever the switch is
  // hidden, whatever was chosen before.
  const { showSwitch, segment, selectSegment, sections } = useSettingsSegment(route.params);
  const profile = useAppSelector(userSelectors.getUserData);
  const { confirmLogout } = useLogout();
  const values = useRowValues();

  // `||` rather than `??`, so an empty id also falls through to the address, and an empty address
  // to 'anonymous'.
  const logOpening = (settingsType: string) =>
    analytics.logSettingsOpen({ userId: profile?.id || profile?.address || 'anonymous', settingsType });

  return (
    <Page title="Settings" headerVariant="large">
      {showSwitch && (
        <SettingsSegmentedControl
          accessibilityLabel="Settings mode"
          options={SETTINGS_SEGMENT_OPTIONS}
          value={segment}
          onChange={selectSegment}
          testID="settings-segment"
        />
      )}
      {segment === 'business' && (
        <BusinessSettingsList
          sections={sections}
          onOpenSection={(section) => {
            const row = WORKSPACE_SECTION_ROWS[section];
            logOpening(row.analyticsType);
            navigation.navigate(row.route);
          }}
        />
      )}
      {segment === 'personal' &&
        PERSONAL_SECTIONS.map(({ title, rows }) => (
          <SettingsSection key={title} title={title}>
            {rows.map((row) => (
              <NewSettingsItem
                key={row.title}
                title={row.title}
                icon={
                  <SettingsItemIcon
                    {...row.icon}
                    fallback={<IconTile color={row.icon.color} glyph={row.glyph} />}
                  />
                }
                value={row.route && values.get(row.route)}
                showDivider={row !== rows.at(-1)}
                onPress={() => {
                  // Logged before leaving, so rows that open the landing page are counted as well,
                  // even if opening it fails.
                  logOpening(row.analyticsType);
                  if (row.route) navigation.navigate(row.route);
                  else void openLandingPage();
                }}
              />
            ))}
          </SettingsSection>
        ))}
      <SettingsGroup>
        <NewSettingsItem
          title="Log out"
          titleColor={LOG_OUT_COLOR}
          icon={
            <SettingsItemIcon
              bare
              symbol="rectangle.portrait.and.arrow.right"
              glyphColor={LOG_OUT_COLOR}
              pointSize={20}
              fallback={<Glyph name="exit" color={LOG_OUT_COLOR} />}
            />
          }
          onPress={() => confirmLogout()}
          showDivider={false}
        />
      </SettingsGroup>
    </Page>
  );
}

/** The start page of the settings. */
export const Settings = withAccountScopedState(SettingsPage);

/** The values beside some rows, such as the number of sessions, by the page that the row opens. */
function useRowValues(): ReadonlyMap<RouteName, string> {
  // Only the trigger is taken from the lazy query; the sessions themselves are read from the
  // settings state below.
  const [loadSessions] = useLazyGetSessionsQuery();
  // `void` keeps the effect from returning the request, because React would take a returned value
  // for a cleanup function.
  useEffect(() => void loadSessions(), [loadSessions]);
  // Called for its request alone. The answer is not used here, since the row reads the auto-reply
  // from the settings state.
  useGetAutoreplyQuery();
  const sessionCount = useAppSelector((state) => state.settings.sessions.length);
  const reply = useAppSelector((state) => state.settings.autoreply);
  // An empty string hides the value, so nothing misleading appears while the data is absent: no
  // sessions give '' and not '0', three give '3'. A missing auto-reply gives '', a disabled one
  // 'Off'.
  return new Map<RouteName, string>([
    ['ActiveSessions', sessionCount > 0 ? String(sessionCount) : ''],
    ['Autoreply', reply ? (reply.enabled ? 'On' : 'Off') : ''],
  ]);
}

/**
 * Handles its own failure, because the press handler doesn't wait for the promise and a rejection
 * would go unhandled.
 */
async function openLandingPage(): Promise<void> {
  try {
    await openLink(VORLIX_LANDING_URL);
  } catch (error) {
    console.warn('[Settings] Failed to open the landing page:', error);
  }
}
