import type { SensitiveContentReveals } from '@/mail/ai/writing/sensitiveContent';
import type { ComposerForm, FromOption } from './types';

export type FormChange = (form: ComposerForm) => ComposerForm;

/** The letter would leave from an address that the user hasn't chosen. */
export interface SenderDoubt {
  reason: string;
  sender: FromOption;
}

/** What the outbox needs from the composer while it shows a letter. */
export interface LetterScreen {
  /** Returns what was typed but hasn't reached the form yet. It must not be missing in the sent letter. */
  finishTyping: () => Promise<Partial<ComposerForm>>;
  /** Resolves when the form has been changed. */
  change: (change: FormChange) => Promise<void>;
  /** Finds out which address the letter leaves from. It also works after the composer has closed. */
  settleSender: (letter: ComposerForm) => Promise<{ change: FormChange } | { doubt: SenderDoubt }>;
  /** Marks the recipients who can't get user-to-user mail, and removes all other such marks. */
  markKeyless: (addresses: readonly string[]) => void;
  /** Asks whether the letter may leave from this address. If so, presses Send again. */
  askAboutSender: (doubt: SenderDoubt) => void;
  /** Warns of sensitive content in an unencrypted letter. The user may encrypt it, or send it anyway. */
  warn: (reveals: SensitiveContentReveals) => void;
  /** Asks the user for the account's password, which user-to-user mail needs. */
  askAccountPassword: () => void;
  onSendingChange: (isSending: boolean) => void;
  /** Closes the composer, because the letter is being sent or has moved to another window. */
  leave: () => void;
}

/** Something that the user has to answer before the letter can leave. The answer presses Send again. */
export type Question = (screen: LetterScreen) => void;
