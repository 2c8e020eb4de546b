import type { NavigationAction, NavigationState, Router } from '@react-navigation/native';
import { Paths } from '@/navigation/paths';

/**
 * Going to the mailbox goes back to the one that is there. Without this every `navigate` to it from a
 * settings screen or a notification would lay a second mailbox over the first.
 */
export function keepOneMainScreen<State extends NavigationState, Action extends NavigationAction>(
  original: Router<State, Action>,
): Partial<Router<State, Action>> {
  return {
    getStateForAction(state, action, options) {
      const payload = action.payload as { name?: string } | undefined;
      const isToMain = action.type === 'NAVIGATE' && payload?.name === Paths.Main;
      return original.getStateForAction(
        state,
        isToMain ? ({ ...action, payload: { ...payload, pop: true } } as Action) : action,
        options,
      );
    },
  };
}
