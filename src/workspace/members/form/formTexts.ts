/** In UTF-16 units. */
export const MEMBER_FULL_NAME_MAX_LENGTH = 512;

/**
 * Shared by the invitation field and the member card, so both show the same example.
 */
const CONTACT_PLACEHOLDER = 'e.g. maya@example.com';

/**
 * The keys stand in the order in which `getMemberUsernameError` tests for them, and a username
 * with several faults gets only the first text. Two of the texts also explain a username that the
 * service has refused.
 */
export const MEMBER_USERNAME_ERRORS = {
  required: 'Enter a valid email',
  invalidChars: 'Sorry, only letters (a-z), numbers (0-9), and periods (.)',
  mustContainLetter: 'Username must contain at least one letter',
  consecutiveDots: 'Sorry, your username cannot contain consecutive periods',
  edgeDots: 'Sorry, your username cannot contain periods as a first and last symbol',
} as const;

/**
 * Messages for a form as a whole or for its name and contact fields. The flows pass the "Could
 * not" texts on as fallbacks, and show `createFailed` or `resetPasswordFailed` directly when no
 * one-time password can be made. `nameTooLong` takes its number from the constant that the check
 * uses, so the limit and the text change together.
 */
export const MEMBER_FORM_ERRORS = {
  emailTaken: 'A user with this email address already exists',
  nameRequired: 'Enter a full name',
  nameTooLong: `This field must be at most ${MEMBER_FULL_NAME_MAX_LENGTH} characters`,
  contactEmailInvalid: 'Enter a valid email address',
  contactEmailTaken: 'User with this contact email already exists',
  domainUnavailable: 'Your organization domain isn’t available right now. Try again in a moment.',
  createFailed: 'Could not create the user. Please try again.',
  updateFailed: 'Could not update the user. Please try again.',
  resetPasswordFailed: 'Could not reset the password. Please try again.',
  unlockSignInFailed: 'Could not unlock sign-in. Please try again.',
  passwordOwnedByMember: 'This user has already set their own password, so it can’t be reset.',
} as const;

/**
 * The email placeholder shows no domain, because the create flow takes a bare username and adds
 * the chosen domain's title itself.
 */
export const CREATE_MEMBER_COPY = {
  title: 'Create user',
  createdTitle: 'User created',
  intro:
    'The user gets a mailbox on your organization domain and signs in with a one-time password you’ll see on the next step.',
  nameLabel: 'Full name',
  namePlaceholder: 'e.g. Maya Lindqvist',
  emailLabel: 'Corporate email',
  emailPlaceholder: 'e.g. support',
  domainTitle: 'Domain',
  roleTitle: 'Role',
  roleAdminOnlyCaption: 'Admins can add members only.',
  submit: 'Create account',
} as const;

/**
 * Texts around a new one-time password, with one description for a member just created and one for
 * a reset. The promise that it is shown only once matches the flows, which answer the plain text a
 * single time and send only the hashed form. `inviteNotSent` also serves as the fallback for a
 * failed invitation.
 */
export const ONE_TIME_PASSWORD_COPY = {
  createdDescription:
    'You can copy and send the one-time password to the new user yourself, or enter their personal email below and we’ll send them an invitation link.',
  resetDescription:
    'The user was signed out on all devices. Copy and send them the new one-time password yourself, or enter their personal email below and we’ll send them an invitation link.',
  passwordTitle: 'Temporary password',
  passwordCaption: 'It’s shown only once. You won’t be able to see it again.',
  reveal: 'Tap to reveal',
  copy: 'Copy password',
  copied: 'Password copied',
  notCopied: 'The password could not be copied. Write it down before you leave.',
  contactTitle: 'User’s contact email',
  contactPlaceholder: CONTACT_PLACEHOLDER,
  send: 'Send',
  done: 'Done',
  inviteSent: 'Invite link sent to the user’s email',
  inviteNotSent: 'Invitation was not sent. Please try again.',
  missed: (address: string) => `The new password of ${address} was not shown. Reset it to get another one.`,
  open: 'Open',
} as const;

/**
 * Two captions explain a fixed role, for different reasons: `roleOwnerCaption` is about the member
 * being the owner, `roleOwnerOnlyCaption` about the administrator not being the owner. Keep them
 * apart when rewording.
 */
export const MEMBER_CARD_COPY = {
  title: 'Edit user',
  deletedTitle: 'Deleted user',
  resetTitle: 'Reset password',
  nameLabel: 'Full name',
  emailLabel: 'Email',
  contactLabel: 'Contact email',
  contactPlaceholder: CONTACT_PLACEHOLDER,
  roleTitle: 'Role',
  roleOwnerCaption: 'The organization owner’s role can’t be changed.',
  roleOwnerOnlyCaption: 'Only the organization owner can change roles.',
  aliasesTitle: 'Aliases',
  aliasesCaption: 'Addresses linked to the primary email',
  aliasInactive: 'Inactive',
  storageTitle: 'Disk usage',
  storageWarning: 'Almost out of storage',
  storageFull: 'Out of storage',
  accessTitle: 'Access',
  unlockSignIn: 'Unlock sign-in',
  unlockSignInCaption: 'Sign-in is locked after too many failed attempts.',
  resetPassword: 'Reset password',
  resetPasswordOwnedCaption: 'The user has already set their own password.',
  save: 'Save changes',
  saved: 'User updated',
  signInUnlocked: 'Sign-in unlocked',
  deletedNotice: 'This user has been deleted. Their card is read-only.',
  // Used where an end date for the data can be named; `deletedNotice` says the same without one.
  // The date is inserted as it comes, so it must already be formatted for reading.
  deletedPurgeNotice: (date: string) =>
    `This user has been deleted. Their card is read-only, and their data is kept until ${date}.`,
  notManageable: 'You can’t manage this user.',
  notFound: 'This user couldn’t be found.',
  statusDeleted: 'Deleted',
  statusLocked: 'Sign-in locked',
  statusPending: 'Not activated',
  manageTitle: 'Manage user',
  deleteUser: 'Delete user',
  deleteUserCaption: 'You can restore the user within 30 days.',
  restoreUser: 'Restore user',
  deleteForever: 'Delete forever',
} as const;

/**
 * Announces the consequences that `ONE_TIME_PASSWORD_COPY.resetDescription` later reports as done,
 * so the two texts have to change together.
 */
export const RESET_PASSWORD_CONFIRM = {
  title: 'Reset password?',
  message:
    'The user will be signed out on all devices and will need a new one-time password to sign in again.',
  cancel: 'Cancel',
  confirm: 'Reset password',
} as const;
