/** An action in the menu of the application's icon. */
export type QuickAction = 'compose' | 'search';

/** Returns true if it has carried out the action. */
type QuickActionHandler = (action: QuickAction) => boolean;

const handlers = new Set<QuickActionHandler>();
let pending: QuickAction | null = null;

const QUICK_ACTION_URL = /^vorlixmail:\/\/(?:quick-action\/)?([a-z-]+)\/?(?:[?#].*)?$/i;

export function parseQuickActionUrl(url: string | null | undefined): QuickAction | null {
  const word = QUICK_ACTION_URL.exec(url ?? '')?.[1]?.toLowerCase();
  return word === 'compose' || word === 'search' ? word : null;
}

/** Passes the action to the first handler that accepts it. If none does, it waits for a later one. */
export function dispatchQuickAction(action: QuickAction): void {
  pending = [...handlers].some((handler) => handler(action)) ? null : action;
}

/** The returned function removes the handler. */
export function subscribeQuickAction(handler: QuickActionHandler): () => void {
  handlers.add(handler);
  if (pending && handler(pending)) pending = null;
  return () => {
    handlers.delete(handler);
  };
}
