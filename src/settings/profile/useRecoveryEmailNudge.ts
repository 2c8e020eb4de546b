import { useMemo, useState } from 'react';
import { dismissRecoveryEmailNudge, shouldNudgeForRecoveryEmail } from '@/accounts/recoveryEmailNudge';
import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';

export function useRecoveryEmailNudge() {
  const activeUserId = useAppSelector(userSelectors.getActiveUserId);
  const data = useAppSelector(userSelectors.getUserData);
  const [isDismissed, setDismissed] = useState(false);
  // Also false if the user has dismissed it before, which is stored on the device.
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
