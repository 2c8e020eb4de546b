import type { ComposerForm } from '../types';

/** What a letter asks of the screen on which it is written, as long as that is there. */
export interface LetterScreen {
  /** Gives what was typed and has not reached the form yet; nothing of it may be missing in what is sent. */
  finishTyping: () => Promise<Partial<ComposerForm>>;
  /** Waits until it is known who writes and how they sign. False when the writer wants to change something first. */
  getReady: () => Promise<boolean>;
  /** Marks who can't get user-to-user mail, in the lists as they are now, and nobody else. */
  markKeyless: (addresses: readonly string[]) => void;
  /** User-to-user mail needs the account password, and nobody has given it yet. */
  askAccountPassword: () => void;
  onSendingChange: (isSending: boolean) => void;
  /** Whether a letter that anybody could read has to wait for what its writer says to that. */
  askAboutSensitiveContent: (letter: ComposerForm) => Promise<boolean>;
  /** The letter is on its way, or goes on in another window: the screen forgets it and closes. */
  leave: () => void;
}
