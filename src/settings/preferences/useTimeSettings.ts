import { useState } from 'react';
import type { UserProfile } from '@/accounts/types';
import { userSelectors } from '@/accounts/userSelectors';
import { getDeviceTimeZone } from '@/platform/locale';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { changeProfile } from '../profileChanges';

interface ShownSwitches {
  timeFormat: UserProfile['timeFormat'];
  timezoneAuto: boolean;
}

/**
 * The account's clock and zone. The switches stay as the user has put them, and each change sends what they show: two
 * quick ones don't undo each other.
 */
export function useTimeSettings() {
  const dispatch = useAppDispatch();
  const profile = useAppSelector(userSelectors.getUserData);
  const [first, setFirst] = useState(profile);
  if (!first && profile) setFirst(profile);
  const [flipped, setFlipped] = useState<Partial<ShownSwitches>>({});
  const shown: ShownSwitches = {
    timeFormat: first?.timeFormat || '24h',
    timezoneAuto: first?.timezoneAuto !== false,
    ...flipped,
  };

  const send = async (switches: ShownSwitches, failure: string, timezone?: string): Promise<boolean> => {
    const outcome = await dispatch(
      changeProfile(({ name, timezone: present }) => ({
        ...(name && { name }),
        ...switches,
        timezone: timezone ?? present,
      })),
    );
    if (outcome === 'failed') VorlixAlert.alert('Error', failure);
    return outcome === 'saved';
  };
  const flip = (change: Partial<ShownSwitches>): ShownSwitches => {
    setFlipped({ ...flipped, ...change });
    return { ...shown, ...change };
  };

  return {
    ...shown,
    timezone: profile?.timezone || getDeviceTimeZone(),
    setTimeFormat: (timeFormat: ShownSwitches['timeFormat']) => {
      if (profile) void send(flip({ timeFormat }), 'Failed to update time format');
    },
    /** Either way the account begins with the device's zone. */
    setTimezoneAuto: (timezoneAuto: boolean) => {
      if (!profile) return;
      void send(flip({ timezoneAuto }), 'Failed to update timezone settings', getDeviceTimeZone());
    },
    /** True when the service has taken it. */
    setTimezone: async (timezone: string) =>
      profile !== null && (await send(shown, 'Failed to update timezone', timezone)),
  };
}
