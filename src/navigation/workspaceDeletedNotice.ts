/**
 * Set before a deleted organisation's accounts are signed out, so that the signed-out application starts
 * with the notice. In memory only: after a restart nobody needs it any more.
 */
let isPending = false;

export const markWorkspaceDeletedScreenPending = () => {
  isPending = true;
};

export const isWorkspaceDeletedScreenPending = () => isPending;

export const clearWorkspaceDeletedScreenPending = () => {
  isPending = false;
};
