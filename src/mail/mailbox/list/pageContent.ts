import type { MessageRow } from '@/mail/records';
import type { EmailListItem } from '../rows/emailListItem';
import { NO_ITEMS } from './emailItems';

type Items = readonly EmailListItem[];

/** What a page knows of its folder's first page in the request cache. */
export interface PreviewCacheSnapshot {
  messages: MessageRow[] | undefined;
  status: 'uninitialized' | 'pending' | 'fulfilled' | 'rejected';
  total: number;
}

export interface PageSources {
  /** Of the store's list, on the page of the committed folder once that list is the folder's own. */
  liveItems: Items | null;
  /** The committed folder's list is being read anew. */
  isStale: boolean;
  /** It could not be read, and has not been since. */
  hasFailed: boolean;
  /** Of the folder's cached first page; absent under a filter, which the cache knows nothing of. */
  preview: { snapshot: PreviewCacheSnapshot; items: Items } | null;
  /** A filter or an address is applied. */
  hasAppliedFilter: boolean;
  /** What the page showed last under the same filter and address. */
  heldItems: Items;
}

export interface PageContent {
  /** What the page has of its own, before anything is held over. */
  source: Items;
  shown: Items;
  /** What stands in the place of rows while there are none. */
  standIn: 'loading' | 'failed' | 'empty';
}

const isKnownEmpty = ({ messages, status, total }: PreviewCacheSnapshot) =>
  messages?.length === 0 && status === 'fulfilled' && total === 0;

const hasRows = (messages: MessageRow[] | undefined) => messages !== undefined && messages.length > 0;

/**
 * Chooses between the live list, the cached first page and what stood there before: a page never goes blank while its
 * folder is read anew, and never shows old rows under a new filter.
 */
export function choosePageContent(sources: PageSources): PageContent {
  const { liveItems, isStale, hasFailed, preview, hasAppliedFilter, heldItems } = sources;
  const hasLiveRows = liveItems !== null && liveItems.length > 0;
  const isLiveEmpty = liveItems?.length === 0 && hasAppliedFilter;
  const isFilteredEmpty = isLiveEmpty && !isStale && !hasFailed;
  const source = hasLiveRows || isFilteredEmpty ? liveItems! : (preview?.items ?? NO_ITEMS);

  const snapshot = preview?.snapshot;
  const isPreviewKnown = snapshot !== undefined && (hasRows(snapshot.messages) || isKnownEmpty(snapshot));
  const isKnown = source.length > 0 || isFilteredEmpty || isPreviewKnown;
  // What could not be read ahead is asked for again when the folder is opened.
  const isUnreadable = !isKnown && hasFailed;
  // A page that nobody has asked the service for yet is not empty.
  const isAwaited = !isKnown && !isUnreadable && (preview !== null || isStale);

  const isPreviewLoading = snapshot?.status === 'pending';
  const isSourceFinal = source.length > 0 || !(isPreviewLoading || isStale || isAwaited || isUnreadable);
  return {
    source,
    shown: isSourceFinal ? source : heldItems,
    standIn: isAwaited ? 'loading' : isUnreadable ? 'failed' : 'empty',
  };
}
