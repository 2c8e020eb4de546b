import { useRef } from 'react';
import { useStore } from 'react-redux';
import { settingsActions } from '@/auth/sessions/settingsSlice';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { showErrorToast } from '@/ui/toasts';
import type { AutoreplySetting } from '../types';
import { switchAutoReply } from './saveAutoReply';

/** Turns the reply on and off. It shows the user's wish until the service refuses it. */
export function useAutoReplySwitch(reply: AutoreplySetting) {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const wishes = useRef(0);
  /** What the service has, as far as it has told. */
  const held = useRef(reply.enabled);
  return async (enabled: boolean) => {
    if (wishes.current === 0) held.current = reply.enabled;
    wishes.current += 1;
    const changed = { ...reply, enabled };
    dispatch(settingsActions.setAutoreply(changed));
    const outcome = await dispatch(switchAutoReply(enabled));
    wishes.current -= 1;
    if (outcome === 'saved') held.current = enabled;
    if (outcome !== 'refused') return;
    // A later wish, or what was read meanwhile, is nearer to the truth.
    if (getState().settings.autoreply === changed)
      dispatch(settingsActions.setAutoreply({ ...changed, enabled: held.current }));
    showErrorToast('Failed to update auto-reply status');
  };
}
