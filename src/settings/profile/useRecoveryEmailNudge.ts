import { useReducer } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';
import { dismissRecoveryEmailNudge, shouldNudgeForRecoveryEmail } from './recoveryEmailNudge';

export function useRecoveryEmailNudge() {
  const activeUserId = useAppSelector(userSelectors.getActiveUserId);
  const data = useAppSelector(userSelectors.getUserData);
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);
  return {
    isVisible: shouldNudgeForRecoveryEmail({ activeUserId, data }),
    dismiss: () => {
      if (!activeUserId) return;
      dismissRecoveryEmailNudge(activeUserId);
      drawAgain();
    },
  };
}
