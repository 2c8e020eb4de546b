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
  hasAppliedFilter: false,
  heldItems: [],
};

test.each<[string, Partial<PageSources>, string]>([
  ['the live list goes before the cached page', { liveItems: items('live') }, 'live'],
  ['a folder paged to shows its cached page', {}, 'cached'],
  ['a folder known to be empty says so at once', { preview: preview() }, 'empty'],
  ['a folder never asked for is not called empty', { preview: unread }, 'loading'],
  [
    'a first page on its way is awaited',
    { preview: { ...unread, snapshot: { ...unread!.snapshot, status: 'pending' } } },
    'loading',
  ],
  [
    'a folder that could not be read ahead does not say so',
    { preview: preview(undefined, 'rejected') },
    'loading',
  ],
  ['a folder that cannot be read says so', { preview: unread, liveItems: [], hasFailed: true }, 'failed'],
  ['and also while it is asked for again', { preview: unread, hasFailed: true, isStale: true }, 'failed'],
  [
    'a filter whose list cannot be read does not say that nothing passes',
    { preview: null, liveItems: [], hasAppliedFilter: true, hasFailed: true },
    'failed',
  ],
  ['what is known stays when it cannot be read anew', { hasFailed: true }, 'cached'],
  [
    'a folder read anew keeps what it showed',
    { preview: preview(undefined, 'pending'), heldItems: items('held') },
    'held',
  ],
  ['a filter that nothing passes says so', { preview: null, liveItems: [], hasAppliedFilter: true }, 'empty'],
  [
    'a filter just chosen awaits its list',
    { preview: null, liveItems: [], hasAppliedFilter: true, isStale: true },
    'loading',
  ],
])('%s', (_name, change, shown) => {
  const content = choosePageContent({ ...atRest, ...change });
  expect(content.shown[0]?.id ?? content.standIn).toBe(shown);
});
