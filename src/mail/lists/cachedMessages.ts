/*
 * Both getters scan the queries of `messageApi` through one helper, which picks entries by
 * endpoint name.
 */
import type { FullMessage, MessageRow } from '@/mail/records';
import type { StoreState } from '@/store/state';

/** Finds open threads and messages in the request cache, which also keeps recently closed ones. */

type Caches = Pick<StoreState, 'messageApi'>;

export interface CachedThread {
  originalArgs: { threadId: string };
  data: { results: MessageRow[] };
}

/**
 * A first request still under way has an entry without data, which is left out. The cast is
 * unchecked: `Entry` must fit the endpoint named.
 */
const getCached = <Entry>(state: Caches, endpointName: string): Entry[] =>
  Object.values(state.messageApi.queries).filter(
    (entry) => entry?.endpointName === endpointName && entry.data !== undefined,
  ) as Entry[];

export const getCachedThreads = (state: Caches) => getCached<CachedThread>(state, 'getThreads');

export const getCachedMessages = (state: Caches): FullMessage[] =>
  getCached<{ data: FullMessage }>(state, 'getMessage').map(({ data }) => data);
