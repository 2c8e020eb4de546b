import { useState } from 'react';
import type { UserProfile } from '@/accounts/types';
import { userSelectors } from '@/accounts/userSelectors';
import { getDeviceTimeZone } from '@/platform/locale';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { changeProfile } from '../profileChanges';

type Switches = Pick<UserProfile, 'timeFormat' | 'timezoneAuto'>;

const readSwitches = (profile: UserProfile | null): Switches => ({
  timeFormat: profile?.timeFormat || '24h',
  timezoneAuto: profile?.timezoneAuto !== false,
});

/**
 * The account's clock and zone. A switch stays as the user has put it, and one that nobody has touched is as the profile has
 * it when the change is sent: neither of two changes undoes the other.
 */
export function useTimeSettings() {
  const dispatch = useAppDispatch();
  const profile = useAppSelector(userSelectors.getUserData);
  const [flipped, setFlipped] = useState<Partial<Switches>>({});

  const send = async (own: Partial<Switches>, failure: string, timezone?: string): Promise<boolean> => {
    const outcome = await dispatch(
      changeProfile((now) => ({
        ...(now.name && { name: now.name }),
        ...readSwitches(now),
        ...own,
        timezone: timezone ?? now.timezone,
      })),
    );
    if (outcome === 'failed') VorlixAlert.alert('Error', failure);
    if (outcome !== 'saved') return false;
    // What is saved is the profile's to show: another device may change it while the page is open.
    setFlipped(({ timeFormat, timezoneAuto }) => ({
      ...(timeFormat !== own.timeFormat && { timeFormat }),
      ...(timezoneAuto !== own.timezoneAuto && { timezoneAuto }),
    }));
    return true;
  };
  const flip = (change: Partial<Switches>): Partial<Switches> => {
    const own = { ...flipped, ...change };
    setFlipped(own);
    return own;
  };

  return {
    ...readSwitches(profile),
    ...flipped,
    timezone: profile?.timezone || getDeviceTimeZone(),
    setTimeFormat: (timeFormat: Switches['timeFormat']) => {
      if (profile) void send(flip({ timeFormat }), 'Failed to update time format');
    },
    /** Either way the account begins with the device's zone. */
    setTimezoneAuto: (timezoneAuto: boolean) => {
      if (!profile) return;
      void send(flip({ timezoneAuto }), 'Failed to update timezone settings', getDeviceTimeZone());
    },
    /** True when the service has taken it. */
    setTimezone: async (timezone: string) =>
      profile !== null && (await send(flipped, 'Failed to update timezone', timezone)),
  };
}
