/** A phone's list of recent applications shows the last picture of each, unless it is hidden. A browser has no such list. */
export function hideInRecentApplications(_isHidden: boolean): void {}
