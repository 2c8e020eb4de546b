import { useRef, useState } from 'react';
import type { UserProfile } from '@/accounts/types';
import { userSelectors } from '@/accounts/userSelectors';
import { tellEnd } from '@/api/changes';
import { changeProfile } from '@/auth/changeProfile';
import { getDeviceTimeZone } from '@/platform/locale';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { showInfoToast } from '@/ui/toasts';

type Switches = Pick<UserProfile, 'timeFormat' | 'timezoneAuto'>;

const readSwitches = (profile: UserProfile | null): Switches => ({
  timeFormat: profile?.timeFormat || '24h',
  timezoneAuto: profile?.timezoneAuto !== false,
});

/**
 * The account's time format and zone. A switch that the user has moved stays, even if another device changes the
 * profile. Values that the user hasn't touched are sent as they are in the newest profile, so that no device undoes
 * another's change.
 */
export function useTimeSettings() {
  const dispatch = useAppDispatch();
  const profile = useAppSelector(userSelectors.getUserData);
  const [first, setFirst] = useState(profile);
  if (!first && profile) setFirst(profile);
  const [flipped, setFlipped] = useState<Partial<Switches>>({});
  /** Changes that the service hasn't confirmed yet. */
  const unsaved = useRef<Partial<Switches>>({});

  const send = async (change: Partial<Switches>, failure: string, timezone?: string): Promise<boolean> => {
    const own = { ...unsaved.current, ...change };
    unsaved.current = own;
    const end = await dispatch(
      changeProfile((now) => ({
        ...(now.name && { name: now.name }),
        ...readSwitches(now),
        ...own,
        timezone: timezone ?? now.timezone,
      })),
    );
    tellEnd(end, {
      done: () => {
        // Confirmed: from now on the profile's value counts, which another device may change.
        const isTaken = ([name, value]: [string, unknown]) => own[name as keyof Switches] === value;
        const remaining = Object.entries(unsaved.current).filter((entry) => !isTaken(entry));
        unsaved.current = Object.fromEntries(remaining);
      },
      failed: () => VorlixAlert.alert('Error', failure),
      unknown: (say) => showInfoToast(say('your date and time settings were saved')),
    });
    return end.kind === 'done';
  };
  const flip = (change: Partial<Switches>): Partial<Switches> => {
    setFlipped({ ...flipped, ...change });
    return change;
  };

  return {
    /** Until the profile has loaded, the values are only defaults. */
    isKnown: first !== null,
    ...readSwitches(first),
    ...flipped,
    timezone: profile?.timezone || getDeviceTimeZone(),
    setTimeFormat: (timeFormat: Switches['timeFormat']) => {
      if (profile) void send(flip({ timeFormat }), 'Failed to update time format');
    },
    /** Switching it on or off both set the device's zone. */
    setTimezoneAuto: (timezoneAuto: boolean) => {
      if (!profile) return;
      void send(flip({ timezoneAuto }), 'Failed to update timezone settings', getDeviceTimeZone());
    },
    /** True if the service has saved it. */
    setTimezone: async (timezone: string) =>
      profile !== null && (await send({}, 'Failed to update timezone', timezone)),
  };
}
