import { pause } from './lookForCopy';
import type { LetterAtWork } from './work';

/** Any toast ends the time of an undo, which belongs to another letter. */
const UNDO_CHECK_MS = 500;

async function untilNothingCanBeUndone({ app, isLeaving }: LetterAtWork): Promise<void> {
  while (app.isUndoOpen() && !isLeaving.get()) await pause(app.clock, UNDO_CHECK_MS);
}

/** Said to nobody, it would be forgotten if the application is killed now: until then the device remembers it. */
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

/** False when its writer isn't there. */
async function untilHeard(work: LetterAtWork): Promise<boolean> {
  await untilSeen(work);
  await untilNothingCanBeUndone(work);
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
  if (work.get().form.encryption.encryptionType !== 'Standard encryption') work.app.feel('error');
  work.app.showError(text);
  work.hear({ type: 'told' });
}

/** Ends in "told", unless its writer isn't there: then he hears it when he is back. */
export async function tellNews(work: LetterAtWork, text: string, open: () => void): Promise<void> {
  if (!(await untilHeard(work))) return;
  work.app.offerLetter(text, () => work.isWriterThere() && open());
  work.hear({ type: 'told' });
}
