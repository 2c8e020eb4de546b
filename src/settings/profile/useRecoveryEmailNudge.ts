import { useMemo, useState } from 'react';
import { dismissRecoveryEmailNudge, shouldNudgeForRecoveryEmail } from '@/accounts/recoveryEmailNudge';
import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';

export function useRecoveryEmailNudge() {
  const activeUserId = useAppSelector(userSelectors.getActiveUserId);
  const data = useAppSelector(userSelectors.getUserData);
  const [isDismissed, setDismissed] = useState(false);
  // The device remembers former dismissals.
  const isInvited = useMemo(() => shouldNudgeForRecoveryEmail({ activeUserId, data }), [activeUserId, data]);
  return {
    isVisible: isInvited && !isDismissed,
    dismiss: () => {
      if (!activeUserId) return;
      dismissRecoveryEmailNudge(activeUserId);
      setDismissed(true);
    },
  };
}
