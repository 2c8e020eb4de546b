/*
 * Hands a message's findings to the smart cards and words the alert that opens when the tracker
 * notice is pressed.
 */
import { SmartCards } from '@/smartcards';
import { VorlixAlert } from '@/ui/alerts';
import type { Findings } from './useSmartCards';

const EXPLANATION =
  'Hidden images that report to the sender when, where and on which device you open an email were not loaded.';

interface MessageCardsProps {
  found: Findings;
  /** When the message was sent. */
  date: string;
  onOpenUrl: (url: string, texts?: readonly string[]) => void;
}

export function MessageCards({ found: { cards, trackers }, date, onOpenUrl }: MessageCardsProps) {
  const { count, hosts } = trackers;
  const tellTrackers = () =>
    VorlixAlert.alert(
      count === 1 ? '1 tracker blocked' : `${count} trackers blocked`,
      `${EXPLANATION}\n\n${hosts.join('\n')}`,
    );
  // `Date.parse` gives NaN for a date it can't read, and `||` turns that into undefined, so the
  // cards never receive NaN as a time.
  return (
    <SmartCards
      cards={cards}
      blockedTrackers={trackers}
      writtenAt={Date.parse(date) || undefined}
      onOpenUrl={onOpenUrl}
      onTrackersPress={tellTrackers}
    />
  );
}
