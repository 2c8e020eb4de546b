import { beforeAccountChange } from '@/accounts/accountChange';
import { runWhenIdle } from '@/platform/idle';

/**
 * Marks an opened message as read after the animation, which the work would disturb. If another account is about to
 * take the screen, it does so at once: the mark would otherwise be sent in that account's name.
 */
export function markWhenIdle(mark: () => void): void {
  const end = () => {
    cancel();
    stopListening();
    mark();
  };
  const cancel = runWhenIdle(end);
  const stopListening = beforeAccountChange(end);
}
