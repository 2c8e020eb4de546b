import { onEscapeKey } from './keyboardFocus';
import { addToDevice } from './vorlixDevice';

interface BackOptions {
  /** The handler of a dialog. It is asked before those of the screens, also if a screen has opened behind the dialog. */
  isDialog?: boolean;
}

const registrations: { handler: () => boolean; isDialog: boolean }[] = [];

function press(): boolean {
  const newestFirst = registrations.toReversed();
  const ask = (dialogs: boolean) =>
    newestFirst.some(({ handler, isDialog }) => isDialog === dialogs && handler());
  return ask(true) || ask(false);
}

if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') addToDevice({ pressBack: press });

/**
 * The browser reports its back button only after it went back. So the page keeps one extra entry in the history for the
 * next press. If no handler takes the press, the page goes back once more, to its previous screen or out of the page.
 */
let isWatchingHistory = false;
function watchHistory(): void {
  if (isWatchingHistory || typeof history === 'undefined') return;
  isWatchingHistory = true;
  const keepEntry = () => history.pushState(null, '');
  keepEntry();
  window.addEventListener('popstate', () => {
    if (press()) keepEntry();
    else history.back();
  });
}

/**
 * The device's own back button. The handler registered last is asked first. When it returns true, the press ends there.
 * Returns the removal of the handler.
 */
export function onBackButton(handler: () => boolean, { isDialog = false }: BackOptions = {}): () => void {
  watchHistory();
  const registration = { handler, isDialog };
  registrations.push(registration);
  return () => {
    const index = registrations.indexOf(registration);
    if (index >= 0) registrations.splice(index, 1);
  };
}

/** For a mode of a screen, such as a selection: the back button and the Escape key leave it. */
export function onLeaveMode(leave: () => void): () => void {
  const endings = [
    onEscapeKey(leave),
    onBackButton(() => {
      leave();
      return true;
    }),
  ];
  return () => {
    for (const end of endings) end();
  };
}
