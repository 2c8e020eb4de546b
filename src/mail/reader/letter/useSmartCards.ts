import { useEffect, useState } from 'react';
import { detectSmartCards, type SmartCard } from '@/smartcards/detectSmartCards';
import { memoizeForMessage } from '@/smartcards/messageMemo';
import { countTrackingPixels, type TrackerCount } from '@/smartcards/trackers';
import type { EmailDetails } from '../message/displayRecord';

/** The letter whose text is shown. */
export interface CardSource {
  details: Pick<EmailDetails, 'subject' | 'date' | 'body'>;
  /** Nobody should be led on by cards that an impostor wrote. */
  isSuspicious: boolean;
}

export interface Findings {
  trackers: TrackerCount;
  cards: readonly SmartCard[];
}

const NOTHING: Findings = { trackers: { count: 0, hosts: [] }, cards: [] };

/**
 * What there is to find in a letter; null until it was looked for. That begins when its page has been handed over, with
 * `ownHtml`, and so costs no time: the page lays out its text meanwhile.
 */
export function useSmartCards(
  source: CardSource | undefined,
  messageKey: string,
  html: string,
  ownHtml: string | undefined,
): Findings | null {
  const [found, setFound] = useState<Findings | null>(null);
  const { details, isSuspicious = false } = source ?? {};
  useEffect(() => {
    if (!details || ownHtml === undefined) return;
    const { subject, date, body } = details;
    const key = [messageKey, html.length, subject, isSuspicious ? 'junk' : ''].join('|');
    const look = (): Findings => ({
      trackers: countTrackingPixels(html),
      cards: isSuspicious ? [] : detectSmartCards({ subject, html, bodyHtml: ownHtml, text: body, date }),
    });
    const timer = setTimeout(() => {
      try {
        setFound(memoizeForMessage(key, look));
      } catch (error) {
        // The letter waits for the answer.
        console.error('[Reader] Could not look for cards in a letter:', error);
        setFound(NOTHING);
      }
    }, 0);
    return () => clearTimeout(timer);
  }, [messageKey, details, isSuspicious, html, ownHtml]);
  return found;
}
