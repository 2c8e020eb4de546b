/**
 * Holds the English texts of the member list and of its dialogs, grouped by where they are used:
 * row menu, screen, toasts, errors, deletion and restoring. They are plain constants, apart from
 * two functions that insert a domain or an address. `as const` makes them read-only literals for
 * the compiler but doesn't freeze them at run time.
 */
export const MEMBER_ROW_ACTION_LABELS = {
  edit: 'Edit user',
  grantAdmin: 'Grant admin access',
  revokeAdmin: 'Revoke admin access',
  delete: 'Delete user',
  restore: 'Restore deleted user',
  deleteForever: 'Delete forever',
} as const;

export const USERS_LIST_COPY = {
  title: 'Users',
  description: 'Each member gets a mailbox on your company domain and uses one seat on your plan',
  addUser: 'Add user',
  sortMenuLabel: 'Sort users',
  filterMenuLabel: 'Filter users',
  rowActionsLabel: 'User actions',
  deletedBadge: 'Deleted',
  emptyTitle: 'No users yet',
  emptyFiltered: 'No users match this filter',
  // For 'acme.example' this gives 'Showing users of acme.example'. The list's header calls it only
  // while a domain is chosen.
  domainScope: (domain: string) => `Showing users of ${domain}`,
  showAllDomains: 'Show all',
  emailCopied: 'Email address is copied',
} as const;

export const USERS_LIST_TOASTS = {
  adminGranted: 'Admin access granted',
  adminRevoked: 'Admin access revoked',
  userDeleted: 'User deleted',
  userDeletedForever: 'User deleted permanently',
  userRestored: 'User restored',
} as const;

/**
 * The text for the role names neither granting nor revoking, so it fits a failure of both.
 */
export const USERS_LIST_ERRORS = {
  roleUpdateFailed: 'Could not update the user role. Please try again.',
  deleteFailed: 'Could not delete the user. Please try again.',
  restoreFailed: 'Could not restore the user. Please try again.',
} as const;

/**
 * The 30 days are only wording here; changing them doesn't change how long a deleted user can be
 * restored.
 */
export const DELETE_MEMBER_COPY = {
  title: 'Delete user?',
  description:
    'This action disables their account. You can restore it within 30 days — after that, the user’s data is deleted for good.',
  forwardLabel: 'Forward incoming email',
  forwardOptional: 'Optional',
  forwardHint: 'Incoming mail for this address will be forwarded to the mailbox you pick.',
  forwardNone: 'Don’t forward',
  forwardLoading: 'Loading…',
  forwardLoadFailed: 'Couldn’t load the addresses',
  forwardPickerTitle: 'Forward to',
  forwardSearch: 'Search addresses',
  forwardNoMatch: 'No addresses match your search',
  confirm: 'Delete user',
  cancel: 'Cancel',
} as const;

export const DELETE_FOREVER_COPY = {
  title: 'Delete user forever?',
  description: 'This permanently removes the user and their data. This action cannot be undone.',
  cancel: 'Cancel',
  confirm: 'Delete forever',
} as const;

export const RESTORE_MEMBER_COPY = {
  title: 'Restore user',
  // The address is inserted unchanged, so callers pass it in the form the user should read.
  description: (address: string) =>
    `This will restore ${address} and reactivate their account. They will take up one seat in your organization again.`,
  cancel: 'Cancel',
  confirm: 'Restore',
} as const;
