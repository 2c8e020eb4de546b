import { useRef } from 'react';
import { settingsActions } from '@/auth/sessions/settingsSlice';
import { useAppDispatch } from '@/store/hooks';
import { showErrorToast } from '@/ui/toasts';
import type { AutoreplySetting } from '../types';
import { saveAutoReply } from './saveAutoReply';

/** Turns the reply on and off. It shows the user's wish until the service refuses it. */
export function useAutoReplySwitch(reply: AutoreplySetting | null) {
  const dispatch = useAppDispatch();
  const changes = useRef(0);
  return async (enabled: boolean) => {
    if (!reply) return;
    const number = ++changes.current;
    const changed = { ...reply, enabled };
    dispatch(settingsActions.setAutoreply(changed));
    if ((await dispatch(saveAutoReply(changed, 'toggle'))) !== 'refused') return;
    // A later change has a wish and an answer of its own.
    if (number === changes.current) dispatch(settingsActions.setAutoreply(reply));
    showErrorToast('Failed to update auto-reply status');
  };
}
