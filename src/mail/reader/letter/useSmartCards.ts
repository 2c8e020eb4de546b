import { useEffect, useState } from 'react';
import { detectSmartCards, type SmartCard } from '@/smartcards/detectSmartCards';
import { memoizeForMessage, recallForMessage } from '@/smartcards/messageMemo';
import { countTrackingPixels, type TrackerCount } from '@/smartcards/trackers';
import type { EmailDetails } from '../message/displayRecord';

/** The letter whose text is shown. */
export interface CardSource {
  details: Pick<EmailDetails, 'subject' | 'date' | 'body'>;
  /** Nobody should be led on by cards that an impostor wrote, whichever folder the letter lies in. */
  isFromImpostor: boolean;
}

interface SmartCardsOptions {
  /** Without one nothing is looked for. */
  source: CardSource | undefined;
  messageKey: string;
  html: string;
  /** The text without its quote, once its page is written. */
  ownHtml: string | undefined;
}

export interface Findings {
  trackers: TrackerCount;
  cards: readonly SmartCard[];
}

const NOTHING: Findings = { trackers: { count: 0, hosts: [] }, cards: [] };

/**
 * What there is to find in a letter; null until it was looked for, now or before. That begins when the page of its text
 * has been handed over, and so takes none of the reader's time: the page is being laid out meanwhile.
 */
export function useSmartCards({ source, messageKey, html, ownHtml }: SmartCardsOptions): Findings | null {
  const { details, isFromImpostor = false } = source ?? {};
  const key = [messageKey, html.length, details?.subject, isFromImpostor ? 'junk' : ''].join('|');
  const [found, setFound] = useState(() => recallForMessage<Findings>(key) ?? null);
  useEffect(() => {
    if (!details || ownHtml === undefined) return;
    const { subject, date, body } = details;
    const look = (): Findings => ({
      trackers: countTrackingPixels(html),
      cards: isFromImpostor ? [] : detectSmartCards({ subject, html, bodyHtml: ownHtml, text: body, date }),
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
  }, [key, details, isFromImpostor, html, ownHtml]);
  return found;
}
