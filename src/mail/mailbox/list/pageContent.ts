import type { MailboxMessagesPage } from '@/mail/records';

/** The request for a part of a list. */
export interface Attempt {
  isUnderWay: boolean;
  /** Stays true during the next attempt. */
  hasFailed: boolean;
}

export const NO_ATTEMPT: Attempt = { isUnderWay: false, hasFailed: false };

/** What is known of a list. */
export interface KnownList {
  /** Undefined until the service or the device has told what the list holds. */
  page: Pick<MailboxMessagesPage, 'total' | 'nextCursor'> | undefined;
  /** How many rows are left. */
  rows: number;
  /** The folder has changed since the list was read, or the list was read before the application started. */
  isOutdated: boolean;
  /** Reads the list from its top. */
  beginning: Attempt;
  nextPage: Attempt;
}

export interface ListState {
  /** What stands below the last row, or in the place of all rows when there are none. */
  end: 'final' | 'open' | 'loading' | 'failed';
  /** The next page is to be read as soon as less than a screenful is left below the visible rows. */
  isNextPageDue: boolean;
}

/**
 * The only judge of whether a list is empty or finished. A list with a next page is neither, however many of its rows
 * have left.
 */
export function judgeList({ page, rows, isOutdated, beginning, nextPage }: KnownList): ListState {
  const hasNextPage = Boolean(page?.nextCursor);
  // The device keeps only the first rows of a long list, and no cursor for them.
  const isCut = isOutdated && (rows === 0 || rows < (page?.total ?? 0));
  if (page && !hasNextPage && !isCut) return { end: 'final', isNextPageDue: false };

  const canReadOn = hasNextPage && !isOutdated;
  const { isUnderWay, hasFailed } = canReadOn ? nextPage : beginning;
  return {
    end: hasFailed ? 'failed' : rows === 0 || isUnderWay ? 'loading' : 'open',
    isNextPageDue: canReadOn && !isUnderWay && !hasFailed,
  };
}
