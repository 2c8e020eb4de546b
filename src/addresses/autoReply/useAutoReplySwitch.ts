import { useStore } from 'react-redux';
import { settingsActions } from '@/auth/sessions/settingsSlice';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { showErrorToast } from '@/ui/toasts';
import type { AutoreplySetting } from '../types';
import { saveAutoReply } from './saveAutoReply';

/** Turns the reply on and off. It shows the user's wish until the service refuses it. */
export function useAutoReplySwitch(reply: AutoreplySetting | null) {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  return async (enabled: boolean) => {
    if (!reply) return;
    const changed = { ...reply, enabled };
    dispatch(settingsActions.setAutoreply(changed));
    if ((await dispatch(saveAutoReply(changed, 'toggle'))) !== 'refused') return;
    // A later change, or what was read meanwhile, is nearer to the truth.
    if (getState().settings.autoreply === changed) dispatch(settingsActions.setAutoreply(reply));
    showErrorToast('Failed to update auto-reply status');
  };
}
