import { attempt } from '@/platform/deviceCache';
import { type KeyValueStore, openKeyValueStore } from '@/platform/keyValueStore';

let opened: KeyValueStore | null | undefined;
const openStore = () => {
  if (opened === undefined) opened = attempt(() => openKeyValueStore('reader-ai-state-storage'), null);
  return opened;
};

const getKey = (userId: string | null) => `reader:summarizeIntroSeen:${userId ?? 'anonymous'}`;

/** Remembers for each account whether the user has used the summary button. Until then the button explains itself. */
export const summaryIntro = {
  wasSeen: (userId: string | null): boolean =>
    attempt(() => openStore()?.getBoolean(getKey(userId)) === true, false),
  markSeen: (userId: string | null): void => attempt(() => openStore()?.set(getKey(userId), true), undefined),
};
