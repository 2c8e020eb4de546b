import { useEffect, useMemo, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import type { StoreState } from '@/store/state';
import { type Previews, readPreviews } from './previews';

/**
 * Counts the occasions on which the cached first pages are to be read again. While pages move it stands still and makes
 * up for it afterwards: drawing a list then would cost a frame under the finger.
 */
export function usePreviewTick() {
  const [tick, setTick] = useState(0);
  const waiting = useRef({ isHeld: false, isPutOff: false });
  const controls = useMemo(() => {
    const raise = () => {
      if (waiting.current.isHeld) waiting.current.isPutOff = true;
      else setTick((count) => count + 1);
    };
    const setHeld = (isHeld: boolean) => {
      const { isPutOff } = waiting.current;
      waiting.current = { isHeld, isPutOff: isPutOff && isHeld };
      if (isPutOff && !isHeld) raise();
    };
    return { raise, setHeld };
  }, []);
  return { tick, ...controls };
}

const NONE: Previews = new Map();

interface PreviewsOptions {
  mailboxIds: readonly string[];
  /** The list query without filter words. */
  query: string;
  tick: number;
  /** Stands for the list of the committed folder. */
  liveSignature: string;
}

/** The cached first pages of all folders, read when one of the options changes and not at every change of the store. */
export function usePreviews({ mailboxIds, query, tick, liveSignature }: PreviewsOptions): Previews {
  const store = useStore<StoreState>();
  const before = useRef(NONE);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the last two stand for changes of the store
  const previews = useMemo(
    () => readPreviews(store.getState(), mailboxIds, query, before.current),
    [store, mailboxIds, query, tick, liveSignature],
  );
  useEffect(() => {
    before.current = previews;
  }, [previews]);
  return previews;
}
