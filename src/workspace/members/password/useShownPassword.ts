import { useState } from 'react';
import { canNavigateTo, navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { useIsOpen } from '@/ui/hooks';
import { showActionToast } from '@/ui/toasts';
import { ONE_TIME_PASSWORD_COPY } from '../form/formTexts';

export interface ShownPassword {
  memberId: string;
  password: string;
  /** False once another account is active. */
  isAccountCurrent: () => boolean;
}

/**
 * The one-time password that a page shows in place of its form. If the administrator left the page before the password
 * was known, a message says so and leads to the member's page, where the password can be reset again.
 */
export function useShownPassword() {
  const [shown, setShown] = useState<ShownPassword>();
  const isPageOpen = useIsOpen();

  const show = (made: ShownPassword, address: string) => {
    if (isPageOpen()) return setShown(made);
    const openMember = () => {
      if (!made.isAccountCurrent() || !canNavigateTo(Paths.WorkspaceMember)) return;
      navigationRef.navigate(Paths.WorkspaceMember, { memberId: made.memberId });
    };
    const { missed, open } = ONE_TIME_PASSWORD_COPY;
    showActionToast(missed(address), { label: open, onPress: openMember });
  };
  return { shown, show, close: () => setShown(undefined) };
}
