import { findAccount } from '@/accounts/accountList';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { Signal } from '@/platform/signal';
import type { AnnouncedCopies } from '../copies/announcedCopies';
import type { NamedCopies } from '../copies/namedCopies';
import type { LetterEvent } from '../events';
import type { AttachmentContents } from '../files/attachmentContent';
import type { Letter } from '../letter';
import type { LetterRequests } from '../requests/letterRequests';
import type { OutboxSurroundings } from '../surroundings';

/** What the commands of a runner work with. */
export interface LetterAtWork {
  /** The letter as it is now. */
  get: () => Letter;
  /** Reports an event. Each command reports its result in this way. */
  hear: (event: LetterEvent) => void;
  app: OutboxSurroundings;
  requests: LetterRequests;
  named: NamedCopies;
  announced: AnnouncedCopies;
  /** The letter's files that have been read. */
  contents: AttachmentContents;
  /** Writes the letter to the device. Resolves even if that fails, for example on a full device. */
  keep: () => Promise<void>;
  /** Whether the account that writes it is on screen. */
  isWriterThere: () => boolean;
  /** An account is signing out, so nothing may wait for its user any longer. */
  isLeaving: Pick<Signal<boolean>, 'get' | 'listen'>;
}

/**
 * Whether the account is still on the device. It leaves when its session has ended, but stays when the session can't be
 * renewed for a while.
 */
export const isSignedIn = ({ app, get }: Pick<LetterAtWork, 'app' | 'get'>): boolean =>
  findAccount(app.getState().user.accounts, get().account) !== undefined;

/**
 * Whether the same request may succeed a little later. If the account is still signed in after a 401, its session couldn't
 * be renewed for the moment.
 */
export const isPassing = (work: Pick<LetterAtWork, 'app' | 'get'>, { status }: Partial<ApiError>): boolean =>
  isOutage({ status }) || (status === 401 && isSignedIn(work));
