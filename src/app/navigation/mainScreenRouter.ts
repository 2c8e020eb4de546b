import type { NavigationAction, NavigationState, Router } from '@react-navigation/native';
import { Paths } from '@/navigation/paths';

/**
 * Makes `navigate` return to the open mailbox. By default it would open a second one above a settings screen or a
 * message.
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
