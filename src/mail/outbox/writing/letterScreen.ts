import type { ComposerForm } from '../types';

/** What the outbox needs from the composer while it shows a letter. */
export interface LetterScreen {
  /** Returns what was typed but hasn't reached the form yet. It must not be missing in the sent letter. */
  finishTyping: () => Promise<Partial<ComposerForm>>;
  /** Waits until the sender is in the form. False if the user wants to change something first. */
  getReady: () => Promise<boolean>;
  /** Marks the recipients who can't get user-to-user mail, and removes all other such marks. */
  markKeyless: (addresses: readonly string[]) => void;
  /** Asks the user for the account's password, which user-to-user mail needs. */
  askAccountPassword: () => void;
  onSendingChange: (isSending: boolean) => void;
  /** Checks an unencrypted letter for sensitive content. True if it has to wait because the user is being warned. */
  askAboutSensitiveContent: (letter: ComposerForm) => Promise<boolean>;
  /** Closes the composer, because the letter is being sent or has moved to another window. */
  leave: () => void;
}
