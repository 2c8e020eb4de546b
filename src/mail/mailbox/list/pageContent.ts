import type { MessageRow } from '@/mail/records';
import type { EmailListItem } from '../rows/emailListItem';
import { NO_ITEMS } from './emailItems';

type Items = readonly EmailListItem[];

/** The folder's first page in the request cache. */
export interface PreviewCacheSnapshot {
  messages: MessageRow[] | undefined;
  status: 'uninitialized' | 'pending' | 'fulfilled' | 'rejected';
  total: number;
}

export interface PageSources {
  /**
   * The items of the store's list. Null on all pages but the committed folder's, and until that folder's list has
   * arrived.
   */
  liveItems: Items | null;
  /** The committed folder's list is being refreshed. */
  isStale: boolean;
  /** The last attempt to load the list has failed. */
  hasFailed: boolean;
  /** The folder's first page from the cache. Null under a filter, for which the cache has none. */
  preview: { snapshot: PreviewCacheSnapshot; items: Items } | null;
  /** The folder has changed since the cached first page was read. */
  isPreviewOutdated: boolean;
  /** A filter or an address is applied. */
  hasAppliedFilter: boolean;
  /** What the page showed last with the same filter and address. */
  heldItems: Items;
}

interface PageContent {
  /** The page's own items, without those that it showed before. */
  source: Items;
  shown: Items;
  /** The placeholder to show while there are no rows. */
  standIn: 'loading' | 'failed' | 'empty';
}

const isKnownEmpty = ({ messages, status, total }: PreviewCacheSnapshot) =>
  messages?.length === 0 && status === 'fulfilled' && total === 0;

const hasRows = (messages: MessageRow[] | undefined) => messages !== undefined && messages.length > 0;

/**
 * Chooses between the store's list, the cached first page and what the page showed before. A page never becomes blank
 * while its folder is refreshed, and never shows old rows under a new filter.
 */
export function choosePageContent(sources: PageSources): PageContent {
  const { liveItems, isStale, hasFailed, preview, isPreviewOutdated, hasAppliedFilter, heldItems } = sources;
  const hasLiveRows = liveItems !== null && liveItems.length > 0;
  const isLiveEmpty = liveItems?.length === 0 && hasAppliedFilter;
  const isFilteredEmpty = isLiveEmpty && !isStale && !hasFailed;
  const source = hasLiveRows || isFilteredEmpty ? liveItems! : (preview?.items ?? NO_ITEMS);

  const snapshot = preview?.snapshot;
  const isPreviewKnown =
    snapshot !== undefined && (hasRows(snapshot.messages) || (isKnownEmpty(snapshot) && !isPreviewOutdated));
  const isKnown = source.length > 0 || isFilteredEmpty || isPreviewKnown;
  // A page that could not be loaded in advance is requested again when the user opens the folder.
  const isUnreadable = !isKnown && hasFailed;
  // A page that has not been requested yet must not be called empty.
  const isAwaited = !isKnown && !isUnreadable && (preview !== null || isStale);

  const isPreviewLoading = snapshot?.status === 'pending';
  const isSourceFinal = source.length > 0 || !(isPreviewLoading || isStale || isAwaited || isUnreadable);
  return {
    source,
    shown: isSourceFinal ? source : heldItems,
    standIn: isAwaited ? 'loading' : isUnreadable ? 'failed' : 'empty',
  };
}
