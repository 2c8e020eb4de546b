import { useEffect, useState } from 'react';
import { countTrackingPixels, type TrackerCount } from '@/mailSafety/trackers';
import { detectSmartCards, type SmartCard } from '@/smartcards/detectSmartCards';
import { memoizeForMessage, recallForMessage } from '@/smartcards/messageMemo';
import type { EmailDetails } from '../message/displayRecord';

/** The message that is searched for smart cards. */
export interface CardSource {
  details: Pick<EmailDetails, 'subject' | 'date' | 'body'>;
  /** Messages of a sender who pretends to be the service get no cards, in any folder. */
  isFromImpostor: boolean;
}

interface SmartCardsOptions {
  /** Without it nothing is searched. */
  source: CardSource | undefined;
  messageKey: string;
  html: string;
  /** The text without its quote; undefined until its page has been built. */
  ownHtml: string | undefined;
}

export interface Findings {
  trackers: TrackerCount;
  cards: readonly SmartCard[];
}

const NOTHING: Findings = { trackers: { count: 0, hosts: [] }, cards: [] };

/**
 * The smart cards and trackers of a message; null until the search has ended. The search starts after the page of the
 * text has been handed to the web view, so both work at the same time.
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
        // The text isn't shown before there is a result, so an error counts as an empty one.
        console.error('[Reader] Could not search a message for smart cards:', error);
        setFound(NOTHING);
      }
    }, 0);
    return () => clearTimeout(timer);
  }, [key, details, isFromImpostor, html, ownHtml]);
  return found;
}
