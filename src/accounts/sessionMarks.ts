const accountsToRenew = new Set<string>();

/** The account's next request renews its session first. */
export function markSessionNeedsRefresh(userId: string | null | undefined): void {
  if (userId) accountsToRenew.add(userId);
}

/** Whether the account was marked; it no longer is. */
export function takeRefreshMark(userId: string): boolean {
  return accountsToRenew.delete(userId);
}
