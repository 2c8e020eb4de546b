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
export const CANCELED_MESSAGE = 'Sending canceled';
