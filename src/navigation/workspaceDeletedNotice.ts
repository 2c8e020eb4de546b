/**
 * Whether the signed-out application begins with the notice that the organisation was deleted. Set before its accounts
 * are signed out. Kept in memory only, because the notice isn't needed after a restart.
 */
let isPending = false;

export const markWorkspaceDeletedScreenPending = () => {
  isPending = true;
};

export const isWorkspaceDeletedScreenPending = () => isPending;

export const clearWorkspaceDeletedScreenPending = () => {
  isPending = false;
};
