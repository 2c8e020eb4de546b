/*
 * Puts together the page for theme, haptics, time format and time zone. Haptics go straight into
 * the store of this device, while the time settings go through useTimeSettings, which sends them
 * to the service. Until the profile is known, the time rows get undefined instead of a default
 * that could be wrong, and the clock is left out.
 */
import { useEffect, useRef, useState } from 'react';
import { useLazyGetSessionsQuery } from '@/auth/settingApi';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { Page, SettingsCardRow, SettingsGroup, withAccountScopedState } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { uiActions } from '@/ui/uiSlice';
import { ClockRow } from './ClockRow';
import { ThemeCards } from './ThemeCards';
import { TimeZoneSheet } from './TimeZoneSheet';
import { generateTimeZoneGroups } from './timeZones';
import { useTimeSettings } from './useTimeSettings';

function DateTimePage() {
  const dispatch = useAppDispatch();
  const hapticsEnabled = useAppSelector((state) => state.ui.hapticsEnabled);
  const time = useTimeSettings();
  // The function itself is passed, not its result, so the list is built and sorted on the first
  // render and then kept.
  const [groups] = useState(generateTimeZoneGroups);
  const sheet = useRef<BottomSheetHandle>(null);
  const [loadSessions] = useLazyGetSessionsQuery();
  // The void matters: React would take a returned promise for a cleanup function.
  useEffect(() => void loadSessions(), [loadSessions]);

  const closeSheet = () => void sheet.current?.dismiss();
  return (
    <Page title="System Preferences">
      <ThemeCards />
      <SettingsGroup caption="Vibration for key actions">
        <SettingsCardRow
          label="Haptic feedback"
          toggle={{
            value: hapticsEnabled,
            onValueChange: (value) => dispatch(uiActions.setHapticsEnabled(value)),
          }}
        />
      </SettingsGroup>
      <SettingsGroup>
        <SettingsCardRow
          label="24-hours time format"
          toggle={{
            value: time.isKnown ? time.timeFormat === '24h' : undefined,
            // On becomes '24h' and off becomes '12h', the reverse of the comparison above.
            onValueChange: (isOn) => time.setTimeFormat(isOn ? '24h' : '12h'),
          }}
        />
        <SettingsCardRow
          label="Set timezone automatically"
          toggle={{
            value: time.isKnown ? time.timezoneAuto : undefined,
            onValueChange: time.setTimezoneAuto,
          }}
        />
        <SettingsCardRow
          label="Timezone"
          value={time.isKnown ? time.timezone : undefined}
          showChevron={!time.timezoneAuto}
          onPress={time.timezoneAuto ? undefined : () => void sheet.current?.present()}
        />
        {time.isKnown && <ClockRow timeFormat={time.timeFormat} timeZone={time.timezone} />}
      </SettingsGroup>
      <TimeZoneSheet
        ref={sheet}
        groups={groups}
        timezone={time.timezone}
        onApply={async (timezone) => {
          // The sheet closes only after a confirmed save. On false it stays open with the user's
          // choice, ready for another try. The sheet awaits this promise to know when to stop its
          // spinner.
          if (await time.setTimezone(timezone)) closeSheet();
        }}
        onRequestClose={closeSheet}
      />
    </Page>
  );
}

/** Settings for the theme and haptics of this device, and the account's time format and zone. */
export const DateTime = withAccountScopedState(DateTimePage);
