import { CommonActions, createNavigationContainerRef } from '@react-navigation/native';
import { Paths, type RouteName, type RouteParams } from './paths';

export const navigationRef = createNavigationContainerRef<RouteParams>();

const READY_TIMEOUT_MS = 15_000;
const READY_POLL_MS = 100;

/**
 * Whether the navigator has this route now. While it is rebuilt after signing in or out, it may be ready but still have
 * the former screens.
 */
export function canNavigateTo(route: RouteName): boolean {
  return navigationRef.isReady() && (navigationRef.getRootState()?.routeNames ?? []).includes(route);
}

/** Resolves to whether the navigator has become ready in time and has the route. Never rejects. */
export async function waitForNavigationReady(
  route?: RouteName,
  timeoutMs = READY_TIMEOUT_MS,
): Promise<boolean> {
  const deadline = Date.now() + timeoutMs;
  while (!(route ? canNavigateTo(route) : navigationRef.isReady())) {
    if (Date.now() >= deadline) return false;
    await new Promise((resolve) => setTimeout(resolve, READY_POLL_MS));
  }
  return true;
}

interface MessageTarget {
  mailboxId: string;
  emailId: string;
  thread?: string;
}

/** Opens a message. Does nothing while the navigator has no reader. Callers that can wait do so first. */
export function navigateToReader({ mailboxId, emailId, thread }: MessageTarget): void {
  if (!canNavigateTo(Paths.Reader)) return;
  navigationRef.navigate(Paths.Reader, { mailboxId, emailId, threadId: thread });
}

/** Shows the notice that the organisation was deleted. The mailbox lies below it. */
export function openWorkspaceDeletedScreen(isSignedIn: boolean): void {
  if (!isSignedIn || !canNavigateTo(Paths.Main)) return;
  navigationRef.dispatch(
    CommonActions.reset({ index: 1, routes: [{ name: Paths.Main }, { name: Paths.WorkspaceDeleted }] }),
  );
}
