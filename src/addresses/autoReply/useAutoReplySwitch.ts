import { useRef } from 'react';
import { useStore } from 'react-redux';
import { sayUnknown, tellEnd } from '@/api/changes';
import { settingsActions } from '@/auth/sessions/settingsSlice';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { showErrorToast, showInfoToast } from '@/ui/toasts';
import type { AutoreplySetting } from '../types';
import { isPeriodOver } from './autoReplyPeriod';
import { PERIOD_OVER, switchAutoReply } from './saveAutoReply';

/**
 * Turns the reply on and off. The store shows the user's wish until the service refuses it. A reply whose last day has passed
 * would answer nobody: `choosePeriod` is called in place of switching it on.
 */
export function useAutoReplySwitch(reply: AutoreplySetting, choosePeriod: () => void) {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const wishes = useRef(0);
  /** What the service has, as far as it has told. */
  const held = useRef(reply.enabled);
  return async (enabled: boolean) => {
    if (enabled && isPeriodOver(reply)) return choosePeriod();
    if (wishes.current === 0) held.current = reply.enabled;
    wishes.current += 1;
    const changed = { ...reply, enabled };
    dispatch(settingsActions.setAutoreply(changed));
    const end = await dispatch(switchAutoReply(enabled));
    tellEnd(end, {
      done: () => {
        held.current = enabled;
      },
      failed: ({ data }) => {
        // A later wish, or what was read meanwhile, is nearer to the truth.
        if (getState().settings.autoreply === changed)
          dispatch(settingsActions.setAutoreply({ ...changed, enabled: held.current }));
        if (data?.error === PERIOD_OVER) choosePeriod();
        else showErrorToast('Failed to update auto-reply status');
      },
      unknown: () => showInfoToast(sayUnknown(`the auto-reply was switched ${enabled ? 'on' : 'off'}`)),
    });
    if (end.kind === 'unknown') await end.known;
    wishes.current -= 1;
  };
}
