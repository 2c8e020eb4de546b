/**
 * A phone's list of recent applications shows a picture of each one's last screen. This hides it until the returned
 * function is called; it stays hidden while others want that too. A browser has no such list.
 */
export const hideInRecentApplications = (): (() => void) => () => {};
