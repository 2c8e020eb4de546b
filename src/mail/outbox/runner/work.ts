import { findAccount } from '@/accounts/accountList';
import type { Signal } from '@/platform/signal';
import type { NamedCopies } from '../copies/namedCopies';
import type { LetterEvent } from '../events';
import type { AttachmentContents } from '../files/attachmentContent';
import type { Letter } from '../letter';
import type { LetterRequests } from '../requests/letterRequests';
import type { OutboxSurroundings } from '../surroundings';

/** A letter that this window looks after, with all that its commands need. */
export interface LetterAtWork {
  /** As it is now. */
  get: () => Letter;
  /** Every end of a command comes back as an event. */
  hear: (event: LetterEvent) => void;
  app: OutboxSurroundings;
  requests: LetterRequests;
  named: NamedCopies;
  /** What was read of the letter's files. */
  contents: AttachmentContents;
  /** Resolves once the device has the letter as it is now. A full device keeps nothing from going on. */
  keep: () => Promise<void>;
  /** Whether the account that writes it is on screen. */
  isWriterThere: () => boolean;
  /** An account is about to leave: nothing waits for its user any more. */
  isLeaving: Pick<Signal<boolean>, 'get' | 'listen'>;
}

/** A session that has ended takes its account off the device; one that only couldn't be renewed doesn't. */
export const isSignedIn = ({ app, get }: Pick<LetterAtWork, 'app' | 'get'>): boolean =>
  findAccount(app.getState().user.accounts, get().account) !== undefined;
