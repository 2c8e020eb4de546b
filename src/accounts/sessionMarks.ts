const accountsToRenew = new Set<string>();

/** The account's next request renews its session first. */
export function markSessionNeedsRefresh(userId: string | null | undefined): void {
  if (userId) accountsToRenew.add(userId);
}

/** Whether the account was marked; it no longer is. */
export function takeRefreshMark(userId: string): boolean {
  return accountsToRenew.delete(userId);
}

const accountsToEnd = new Set<string>();

/** While the account is being ended on purpose, a refusal of its session is no news. */
export async function expectSessionEnd<Result>(userId: string, work: () => Promise<Result>): Promise<Result> {
  accountsToEnd.add(userId);
  try {
    return await work();
  } finally {
    accountsToEnd.delete(userId);
  }
}

export const isSessionEndExpected = (userId: string): boolean => accountsToEnd.has(userId);
