import { useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { useAppDispatch } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { endSessions } from './endSessions';

/** Asks before it ends sessions, and tells how that went. A question belongs to the account it was asked for. */
export function useEndSessions(onAllEnded: () => void) {
  const dispatch = useAppDispatch();
  const [isEndingAll, setEndingAll] = useState(false);

  const askToEnd = (id: string) => {
    const guard = guardAccount();
    const end = async () => {
      if (!guard.isCurrent()) return;
      const ending = await dispatch(endSessions([id]));
      if (ending === 'ended') VorlixAlert.alert('Success', 'Session has been ended');
      if (ending === 'failed') VorlixAlert.alert('Error', 'Failed to end session. Please try again.');
    };
    VorlixAlert.alert('End Session', 'Are you sure you want to end this session?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'End Session', style: 'destructive', onPress: () => void end() },
    ]);
  };

  const askToEndAll = (ids: readonly string[]) => {
    const guard = guardAccount();
    const endAll = async () => {
      if (!guard.isCurrent()) return;
      setEndingAll(true);
      const ending = ids.length > 0 ? await dispatch(endSessions(ids)) : 'left';
      setEndingAll(false);
      if (ending === 'failed') {
        VorlixAlert.alert('Error', 'Failed to end sessions. Please try again.');
        return;
      }
      if (ending === 'ended') VorlixAlert.alert('Success', 'All other sessions have been ended');
      onAllEnded();
    };
    VorlixAlert.alert('End All Other Sessions', 'Are you sure you want to end all other active sessions?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'End All', style: 'destructive', onPress: () => void endAll() },
    ]);
  };

  return { askToEnd, askToEndAll, isEndingAll };
}
