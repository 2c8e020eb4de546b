/*
 * Connects the confirmation dialogs with the thunks that end sessions. Both ask functions take the
 * same path: they take a guard, show a dialog and, once the user confirms, check the guard,
 * dispatch the thunk and pass its outcome to tellEnd with a message for each case. Ending all
 * sessions also sets a busy flag and calls back on success.
 */
import { useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { tellEnd } from '@/api/changes';
import { useAppDispatch } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { showInfoToast } from '@/ui/toasts';
import { endOtherSessions, endSession } from './endSessions';

/**
 * Asks the user before sessions are ended, and reports the outcome. If the user switches accounts meanwhile, nothing is
 * ended.
 */
export function useEndSessions(onAllEnded: () => void) {
  const dispatch = useAppDispatch();
  const [isEndingAll, setEndingAll] = useState(false);

  const askToEnd = (id: string) => {
    // Taken before the dialog opens, so it stands for the account whose session the user chose.
    // Taken inside `end`, it would match whichever account is active by then.
    const guard = guardAccount();
    const end = async () => {
      if (!guard.isCurrent()) return;
      void tellEnd(await dispatch(endSession(id)), {
        done: () => VorlixAlert.alert('Success', 'Session has been ended'),
        failed: () => VorlixAlert.alert('Error', 'Failed to end session. Please try again.'),
        unknown: (say) => showInfoToast(say('the session has been ended')),
      });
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
      // Set after the confirmation and the guard's check, so a cancelled dialog leaves the flag
      // false.
      setEndingAll(true);
      await tellEnd(await dispatch(endOtherSessions(ids)), {
        done: () => {
          VorlixAlert.alert('Success', 'All other sessions have been ended');
          // Called for the outcome 'done' alone; after a failure or an unknown outcome the caller
          // hears nothing.
          onAllEnded();
        },
        failed: () => VorlixAlert.alert('Error', 'Failed to end sessions. Please try again.'),
        unknown: (say) => showInfoToast(say('all other sessions have been ended')),
      });
      setEndingAll(false);
    };
    VorlixAlert.alert('End All Other Sessions', 'Are you sure you want to end all other active sessions?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'End All', style: 'destructive', onPress: () => void endAll() },
    ]);
  };

  return { askToEnd, askToEndAll, isEndingAll };
}
