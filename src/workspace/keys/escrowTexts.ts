/**
 * Holds the wording of the escrow key upload: its errors, the card, the password check and the
 * toasts, along with the test ids of the card. The errors tell apart the steps that can fail, so
 * `copyFailed` says that the key itself was saved.
 */
export const WORKSPACE_ESCROW_UPLOAD_ERRORS = {
  missingSeed: 'Could not read your seed phrase. Please try again.',
  decryptFailed: 'Could not unlock your seed phrase. Please try again.',
  missingWorkspace: 'Workspace settings are still loading. Try again in a moment.',
  uploadFailed: 'Could not upload the escrow key. Please try again.',
  badSignature: 'The escrow signature was rejected. Please try again.',
  copyFailed: 'The escrow key was saved, but the seed copy was not. Please try again.',
  refreshFailed: 'Could not refresh your profile. Please try again.',
} as const;

export const ESCROW_UPLOAD_HINT = {
  text: 'No escrow key yet. Upload it before new members can activate.',
  action: 'Upload escrow key',
} as const;

export const ESCROW_UPLOAD_VERIFY = {
  title: 'Enter your password',
  description: 'Confirm your password to upload the organization escrow key.',
  securityTitle: 'Upload escrow key',
  securityMessage: 'Confirm access to upload the escrow key',
} as const;

/**
 * `whetherUploaded` starts in lower case and has no full stop because it is placed inside a longer
 * sentence.
 */
export const ESCROW_UPLOAD_TOASTS = {
  uploaded: 'Organization escrow key uploaded',
  whetherUploaded: 'the escrow key was uploaded',
} as const;

export const ESCROW_HINT_TEST_IDS = {
  hint: 'workspace-users-escrow-hint',
  upload: 'workspace-users-escrow-upload-button',
} as const;
