import { expect, test } from 'vitest';
import type { MessageRow } from '@/mail/records';
import type { EmailListItem } from '../rows/emailListItem';
import { choosePageContent, type PageSources, type PreviewCacheSnapshot } from './pageContent';

const items = (name: string) => [{ id: name } as EmailListItem];
const preview = (
  name?: string,
  status: PreviewCacheSnapshot['status'] = 'fulfilled',
): PageSources['preview'] => ({
  snapshot: { messages: name ? [{ subject: name } as MessageRow] : [], status, total: name ? 1 : 0 },
  items: name ? items(name) : [],
});
const unread: PageSources['preview'] = {
  snapshot: { messages: undefined, status: 'uninitialized', total: 0 },
  items: [],
};

const atRest: PageSources = {
  liveItems: null,
  isStale: false,
  hasFailed: false,
  preview: preview('cached'),
  isPreviewOutdated: false,
  hasAppliedFilter: false,
  heldItems: [],
};

test.each<[string, Partial<PageSources>, string]>([
  ['the live list is preferred to the cached page', { liveItems: items('live') }, 'live'],
  ['a folder paged to shows its cached page', {}, 'cached'],
  ['a folder known to be empty shows that at once', { preview: preview() }, 'empty'],
  [
    'a folder that was empty before mail came in is not called empty',
    { preview: preview(), isPreviewOutdated: true },
    'loading',
  ],
  ['a folder that was never loaded is not called empty', { preview: unread }, 'loading'],
  [
    'a first page that is still loading shows the placeholder',
    { preview: { ...unread, snapshot: { ...unread!.snapshot, status: 'pending' } } },
    'loading',
  ],
  [
    'a page that failed to load in advance shows no error',
    { preview: preview(undefined, 'rejected') },
    'loading',
  ],
  [
    'a folder that fails to load shows an error',
    { preview: unread, liveItems: [], hasFailed: true },
    'failed',
  ],
  ['the error stays during the next attempt', { preview: unread, hasFailed: true, isStale: true }, 'failed'],
  [
    'a filter whose list fails to load is not called empty',
    { preview: null, liveItems: [], hasAppliedFilter: true, hasFailed: true },
    'failed',
  ],
  ['the cached page stays when a refresh fails', { hasFailed: true }, 'cached'],
  [
    'a folder keeps its rows while it is refreshed',
    { preview: preview(undefined, 'pending'), heldItems: items('held') },
    'held',
  ],
  [
    'a filter without matches shows the empty state',
    { preview: null, liveItems: [], hasAppliedFilter: true },
    'empty',
  ],
  [
    'a new filter shows the placeholder until its list arrives',
    { preview: null, liveItems: [], hasAppliedFilter: true, isStale: true },
    'loading',
  ],
])('%s', (_name, change, shown) => {
  const content = choosePageContent({ ...atRest, ...change });
  expect(content.shown[0]?.id ?? content.standIn).toBe(shown);
});
