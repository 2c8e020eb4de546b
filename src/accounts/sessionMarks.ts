const accountsToRenew = new Set<string>();

/** Makes the account's next request renew its session first. */
export function markSessionNeedsRefresh(userId: string | null | undefined): void {
  if (userId) accountsToRenew.add(userId);
}

/** Returns whether the account was marked, and removes the mark. */
export function takeRefreshMark(userId: string): boolean {
  return accountsToRenew.delete(userId);
}

const accountsToEnd = new Set<string>();

/** While `work` ends an account on purpose, the service may refuse its session. That is no session loss. */
export async function expectSessionEnd<Result>(userId: string, work: () => Promise<Result>): Promise<Result> {
  accountsToEnd.add(userId);
  try {
    return await work();
  } finally {
    accountsToEnd.delete(userId);
  }
}

export const isSessionEndExpected = (userId: string): boolean => accountsToEnd.has(userId);
