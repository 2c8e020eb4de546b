/**
 * A phone's list of recent applications shows a picture of each one's last screen. This hides it. A browser has no such
 * list.
 */
export function hideInRecentApplications(_isHidden: boolean): void {}
