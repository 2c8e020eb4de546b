import { isPressed } from '../letter';
import { nameFailure, PARTED_MESSAGE, PARTED_SENT_MESSAGE, UNSENT_MESSAGE } from '../messages';
import { pause } from './lookForCopy';
import type { LetterAtWork } from './work';

const CHECK_MS = 500;

/** Any toast would end the open undo of another letter, and would cover the keys while the user chooses a PIN. */
async function untilItDisturbsNothing({ app, isLeaving }: LetterAtWork): Promise<void> {
  while ((app.isUndoOpen() || app.isLockBeingSetUp()) && !isLeaving.get()) await pause(app.clock, CHECK_MS);
}

/**
 * Waits until the application is in the foreground, because nobody sees a toast in the background. Until it was shown,
 * the record on the device has the news, in case the application is killed.
 */
function untilSeen({ app, isLeaving }: LetterAtWork): Promise<void> {
  const isWaiting = () => app.appState.get() === 'background' && !isLeaving.get();
  return new Promise((resolve) => {
    const look = () => {
      if (isWaiting()) return;
      for (const stop of endings) stop();
      resolve();
    };
    const endings = [app.appState.listen(look), isLeaving.listen(look)];
    look();
  });
}

/** Waits until a toast can be shown. False if another account is on screen by then. */
async function untilHeard(work: LetterAtWork): Promise<boolean> {
  await untilSeen(work);
  await untilItDisturbsNothing(work);
  return work.isWriterThere();
}

export async function notify(work: LetterAtWork, text: string, isFailure: boolean): Promise<void> {
  if (!(await untilHeard(work))) return;
  if (isFailure) work.app.showError(text);
  else work.app.showInfo(text);
}

/** Ends in "told" or "untold". */
export async function tellFailure(work: LetterAtWork, text: string): Promise<void> {
  if (!(await untilHeard(work))) return work.hear({ type: 'untold' });
  const { form, isUnwanted } = work.get();
  if (form.encryption.encryptionType !== 'Standard encryption') work.app.feel('error');
  const isShown = work.app.canOpenComposer() || isUnwanted;
  // Without a text, the letter's composer asks something.
  if (text || !isShown) work.app.showError(isShown ? text : nameFailure(text || UNSENT_MESSAGE, form));
  work.hear({ type: 'told' });
}

/** Ends in "told". If another account is on screen, the user is told when this one returns. */
export async function tellNews(work: LetterAtWork, text: string, open: () => void): Promise<void> {
  if (!(await untilHeard(work))) return;
  work.app.offerLetter(text, () => work.isWriterThere() && open());
  work.hear({ type: 'told' });
}

/**
 * Ends in "partingTold", unless another account is on screen or Send was pressed: `pressSend` says it itself, because the
 * letter must not leave right after this notice.
 */
export async function tellParting(work: LetterAtWork): Promise<void> {
  const isThere = await untilHeard(work);
  const { isParted, place } = work.get();
  const isSent = place.at === 'sending' || place.at === 'sent';
  if (!isParted || isPressed(work.get())) return;
  if (isThere) work.app.showInfo(isSent ? PARTED_SENT_MESSAGE : PARTED_MESSAGE);
  // A letter that was sent doesn't wait for its user: signing out would wait for it.
  if (isThere || isSent) work.hear({ type: 'partingTold' });
}
