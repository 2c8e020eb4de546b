import { useReducer } from 'react';
import { dismissRecoveryEmailNudge, shouldNudgeForRecoveryEmail } from '@/accounts/recoveryEmailNudge';
import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';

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
