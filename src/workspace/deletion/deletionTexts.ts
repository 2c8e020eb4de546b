/**
 * Holds the wording of the owner's security page, its deletion and restore steps, and the screens
 * that follow a deletion. The texts are plain constants, apart from two small functions that pick
 * or fill in a wording. Some groups are looked up by key from the outcome of a check or request,
 * so their keys have to match the names used there. The rest is grouped by the step or screen it
 * belongs to.
 */
export const SECURITY_TITLE = 'Security';

export const SECURITY_OVERVIEW = {
  organizationSection: 'Organization',
  organizationCaption:
    'Only the owner can delete the organization. Every deletion is confirmed with your Master Seed Phrase.',
  deleteRow: 'Delete organization',
  deleteRowSubtitle: 'Your workspace will be soft-deleted, giving you time to restore',
  dangerSection: 'Danger zone',
  destroyRow: 'Delete all data',
  destroyRowSubtitle: 'Your Workspace will be deleted immediately and cannot be restored',
  emptyTitle: 'No organization',
  emptyMessage: 'There’s no organization to manage for this account.',
} as const;

export const SCHEDULED_DELETION = {
  badge: 'Scheduled for deletion',
  title: 'Organization is deleted',
  // An empty date is expected: formatWorkspaceDeletionAccessUntil returns '' if it has none, and
  // the sentence then reads "until the end of the current period". The second line of the template
  // starts at the margin because indentation inside it would become part of the shown text.
  buildDescription: (date: string) =>
    `Access is available until ${date || 'the end of the current period'}.
The data archive will be sent to the Owner.`,
  restore: 'Restore organization',
} as const;

export const DELETE_CHOOSE_STEP = {
  title: 'Delete organization',
  description:
    'Soft deletion keeps your Workspace available until the end of the current billing period, and you can restore it until then. If you choose “Delete immediately”, restoring will not be possible.',
  immediateLabel: 'Delete immediately',
  immediateSubtitle: 'Permanently, with no way to restore',
} as const;

/**
 * The two descriptions belong to the two ways of deleting: the soft one schedules the end, the
 * immediate one deletes at once.
 */
export const DELETE_CONFIRM_STEP = {
  title: 'Confirm deleting',
  softDescription:
    'Please confirm by entering your Seed Phrase. Your Workspace will be scheduled for deletion.',
  immediateDescription: 'This will delete all data immediately. Please confirm by entering your Seed Phrase.',
} as const;

/**
 * Unlike the other deletions, this one asks twice: the phrase is checked first, and the confirm
 * texts belong to the last question after it. Both warnings mention that every account on the
 * device is signed out, as the destroy mode does just that.
 */
export const DESTROY_STEP = {
  title: 'Delete all data',
  warningTitle: 'This can’t be undone',
  warningMessage:
    'The subscription is cancelled, the organization, its domains and every member’s mail are deleted for good, and all accounts on this device are signed out.',
  description: 'Please confirm by entering your Seed Phrase.',
  action: 'Delete all data',
  confirmTitle: 'Delete all data?',
  confirmMessage:
    'All organization data will be deleted right now and can’t be restored. Every account on this device will be signed out.',
  confirmCancel: 'Cancel',
  confirmAction: 'Delete all data',
} as const;

/**
 * Indexed directly with the result of checkOwnerSeedPhrase, so each SeedCheck except ok needs an
 * entry under the same key.
 */
export const SEED_ERRORS = {
  empty: 'Please enter your Seed Phrase',
  invalid: 'The Seed Phrase is invalid. Please try again',
  mismatch: 'This Seed Phrase belongs to another account. Enter the Seed Phrase of this account',
  unverifiable: 'Couldn’t verify the Seed Phrase on this device. Sign in to this account again and retry',
} as const;

/**
 * Not all of these report a success. The two deletion texts starting with "already" answer a 409,
 * while alreadyActive is shown as a success, since the organisation is then in the state the owner
 * wanted. accountChanged may promise that nothing was deleted because the flow gives that result
 * only before the request is sent.
 */
export const SECURITY_TOASTS = {
  scheduled: 'Your Workspace has been scheduled for deletion',
  deleted: 'Your Workspace has been successfully deleted',
  alreadyScheduled: 'Deletion of this organization is already scheduled',
  alreadyDeleting: 'This organization is already being deleted',
  alreadyActive: 'The organization is already active',
  restoreUnavailable: 'The organization can no longer be restored',
  accountChanged: 'The active account changed, so nothing was deleted. Try again from this account',
} as const;

/**
 * missingWorkspace also covers a profile that isn't loaded and a user who isn't the owner, as the
 * same check refuses all of them.
 */
export const SECURITY_ERRORS = {
  missingWorkspace: 'Workspace settings are still loading. Try again in a moment.',
  deleteFailed: 'Could not delete the organization. Please try again.',
  destroyFailed: 'Could not delete workspace data. Please try again.',
  restoreFailed: 'Could not restore the organization. Please try again.',
} as const;

export const WORKSPACE_DELETED_COPY = {
  title: 'Your Workspace is deleted',
  description:
    'But just know we will always wait for you! You can start over with a new private profile anytime.',
  createPrivateProfile: 'Create private profile',
  signIn: 'Sign in',
  continue: 'Continue',
} as const;

export const DELETION_IN_PROGRESS = {
  title: 'Organization is being deleted',
  message: 'The deletion has started and can no longer be undone.',
} as const;

/**
 * The title doubles as a toast when the outcome of a restore becomes known late.
 */
export const RESTORE_SUCCESS = {
  title: 'Organization is restored',
  message: 'Everything is back as it was, and the current billing period continues.',
  action: 'Go to Dashboard',
} as const;

export const DELETE_ACTIONS = {
  soft: 'Delete',
  immediate: 'Delete immediately',
  keep: 'Keep organization',
} as const;

export const getDeleteActionLabel = (immediately: boolean): string =>
  immediately ? DELETE_ACTIONS.immediate : DELETE_ACTIONS.soft;

export const SEED_FIELD_LABEL = 'Master Seed Phrase';
export const SEED_FIELD_PLACEHOLDER = 'Start typing...';

/**
 * Used when the service refuses the signature although the phrase passed the check on the device.
 * Signatures expire after minutes, so a wrong clock can be the cause.
 */
export const SEED_SIGNATURE_REFUSED =
  'Couldn’t confirm with this Seed Phrase. Make sure your phone’s date and time are set automatically, then try again';

/** False hides "destroy" from the security page. */
export const ENABLE_WORKSPACE_DESTROY = true;
