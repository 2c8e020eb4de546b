/*
 * Decides whether to invite the active account to set up a recovery email, and lets the user
 * dismiss that. The dismissal is recorded for the account; local state is needed besides, because
 * the memoized answer isn't worked out again until the id or the data changes.
 */
import { useMemo, useState } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import {
  dismissRecoveryEmailNudge,
  shouldNudgeForRecoveryEmail,
} from '@/auth/recoveryEmail/recoveryEmailNudge';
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
