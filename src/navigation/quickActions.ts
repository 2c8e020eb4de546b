/** What the icon of the application offers on the phone's first page. */
export type QuickAction = 'compose' | 'search';

/** True when it has taken the action. */
type QuickActionHandler = (action: QuickAction) => boolean;

const handlers = new Set<QuickActionHandler>();
let pending: QuickAction | null = null;

const QUICK_ACTION_URL = /^vorlixmail:\/\/(?:quick-action\/)?([a-z-]+)\/?(?:[?#].*)?$/i;

export function parseQuickActionUrl(url: string | null | undefined): QuickAction | null {
  const word = QUICK_ACTION_URL.exec(url ?? '')?.[1]?.toLowerCase();
  return word === 'compose' || word === 'search' ? word : null;
}

/** Goes to the first who takes it, or waits for one who comes later. */
export function dispatchQuickAction(action: QuickAction): void {
  pending = [...handlers].some((handler) => handler(action)) ? null : action;
}

/** Returns the removal of the handler. */
export function subscribeQuickAction(handler: QuickActionHandler): () => void {
  handlers.add(handler);
  if (pending && handler(pending)) pending = null;
  return () => {
    handlers.delete(handler);
  };
}
