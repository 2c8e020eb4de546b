import { attempt } from '@/platform/deviceCache';
import { type KeyValueStore, openKeyValueStore } from '@/platform/keyValueStore';

let opened: KeyValueStore | null | undefined;
const openStore = () => {
  if (opened === undefined) opened = attempt(() => openKeyValueStore('reader-ai-state-storage'), null);
  return opened;
};

const getKey = (userId: string | null) => `reader:summarizeIntroSeen:${userId ?? 'anonymous'}`;

/** Whoever has never asked for a summary is told what the button does. */
export const summaryIntro = {
  wasSeen: (userId: string | null): boolean =>
    attempt(() => openStore()?.getBoolean(getKey(userId)) === true, false),
  markSeen: (userId: string | null): void => attempt(() => openStore()?.set(getKey(userId), true), undefined),
};
