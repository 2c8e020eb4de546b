/*
 * Holds the sentences that tell the user what became of a letter, and rewrites a failure so that
 * it names the letter it concerns.
 */
import type { ComposerForm } from './types';

/** What the user is told about a letter. */
export const PARTED_MESSAGE = 'This draft was changed on another device. Both versions are in Drafts.';
export const PARTED_SENT_MESSAGE =
  'This message was also changed on another device. That version is in Drafts.';
export const FILE_LOST_MESSAGE = 'A file of your draft could not be saved. Attach it again.';
export const REFUSED_MESSAGE = 'Your message could not be saved. Open it to change it.';
export const UNSENT_MESSAGE = "Your message wasn't sent. It is in Drafts.";
export const UNCLEAR_MESSAGE =
  "We couldn't check whether your message was sent. Look in Sent before you send it again.";
export const TOO_LATE_MESSAGE = 'Message already sent';
export const SENDING_MESSAGE = 'Sending message...';
export const CANCELING_MESSAGE = 'Canceling…';
export const CANCELED_MESSAGE = 'Sending canceled';

const LONGEST_SUBJECT = 30;

function nameLetter({ subject, to: [recipient] }: ComposerForm): string {
  // Spreading splits by code points, so the cut can't halve a surrogate pair. A subject of 31
  // signs keeps 30 and gets an ellipsis; a blank one gives "Your message to Bob".
  const signs = [...subject.trim()];
  if (signs.length === 0) return `Your message to ${recipient?.name || recipient?.address}`;
  return `“${signs.slice(0, LONGEST_SUBJECT).join('')}${signs.length > LONGEST_SUBJECT ? '…' : ''}”`;
}

/** Why a letter wasn't sent, for a user who is writing the next one by now. */
export function nameFailure(reason: string, letter: ComposerForm): string {
  // The general ending makes way for the letter's name: UNSENT_MESSAGE becomes "Your message
  // wasn't sent. “Lunch” is in Drafts."
  const sentence = reason.replace(/\s*(Your message|It) is in Drafts\.$/, '');
  return `${sentence}${/[.!?]$/.test(sentence) ? '' : '.'} ${nameLetter(letter)} is in Drafts.`;
}
