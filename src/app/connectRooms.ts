import { beforeAccountChange } from '@/accounts/accountChange';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { onProfileReceived } from '@/auth/receiveProfile';
import { beforeSessionEnds } from '@/auth/signOut/logout';
import { forgetPrefetching } from '@/mail/bodies/bodyPrefetch';
import { orderFoldersByProfile } from '@/mail/folders/profileOrder';
import { disposeMailboxesSocket } from '@/mail/live';
import { registerCover } from '@/ui/layers/covers';

/** Tells each area what it has to hear of and may not ask for itself. A second call changes nothing. */
export function connectRooms(): void {
  beforeAccountChange(forgetPrefetching);
  registerCover(securitySelectors.isLockShown);
  onProfileReceived(orderFoldersByProfile);
  beforeSessionEnds(disposeMailboxesSocket);
}
