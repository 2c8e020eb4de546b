import { useRef } from 'react';
import { useStore } from 'react-redux';
import { tellEnd } from '@/api/changes';
import { settingsActions } from '@/auth/settingsSlice';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { showErrorToast, showInfoToast } from '@/ui/toasts';
import type { AutoreplySetting } from '../types';
import { isPeriodOver } from './autoReplyPeriod';
import { PERIOD_OVER, switchAutoReply } from './saveAutoReply';

/**
 * Switches the auto-reply on and off. The switch moves at once and goes back if the service refuses. If the last day
 * has passed, `choosePeriod` is called instead of switching it on.
 */
export function useAutoReplySwitch(reply: AutoreplySetting, choosePeriod: () => void) {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const wishes = useRef(0);
  /** The last state that the service has confirmed. */
  const held = useRef(reply.enabled);
  return async (enabled: boolean) => {
    if (enabled && isPeriodOver(reply)) return choosePeriod();
    if (wishes.current === 0) held.current = reply.enabled;
    wishes.current += 1;
    const changed = { ...reply, enabled };
    dispatch(settingsActions.setAutoreply(changed));
    const end = await dispatch(switchAutoReply(enabled));
    await tellEnd(end, {
      done: () => {
        held.current = enabled;
      },
      failed: ({ data }) => {
        // Not if the user has tapped again or the reply was read from the service meanwhile.
        if (getState().settings.autoreply === changed)
          dispatch(settingsActions.setAutoreply({ ...changed, enabled: held.current }));
        if (data?.error === PERIOD_OVER) choosePeriod();
        else showErrorToast('Failed to update auto-reply status');
      },
      unknown: (say) => showInfoToast(say(`the auto-reply was switched ${enabled ? 'on' : 'off'}`)),
    });
    wishes.current -= 1;
  };
}
