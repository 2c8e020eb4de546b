import { useCallback, useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createEmailCspNonce } from '@/html/nonce';
import type { MessageAttachment } from '@/mail/records';
import { useInlineImages } from '../attachments/useInlineImages';
import { BlockquoteButton } from '../header/BlockquoteButton';
import { useLetterLinks } from '../links/useLetterLinks';
import { MailPage, type MailPageProps } from '../page/MailPage';
import { prepareBody } from './bodyParts';
import { LetterCards } from './LetterCards';
import { LetterPlaceholder } from './LetterPlaceholder';
import { useEarlierLetters } from './useEarlierLetters';
import { type ColorMode, useLetterPage } from './useLetterPage';
import { type CardSource, useSmartCards } from './useSmartCards';
import { useTextWork } from './useTextWork';

export interface LetterBodyProps
  extends Pick<MailPageProps, 'minHeight' | 'knownHeight' | 'onReady' | 'onCopyTemplate'> {
  mailboxId: string;
  messageId: string;
  html: string;
  /** Shown in its place. What the letter is about is still told by its own words. */
  translatedHtml?: string;
  attachments: readonly MessageAttachment[];
  /** The service itself wrote the page: nothing in it is taken for a quote or a link. */
  isTemplate?: boolean;
  /** One of several in a thread. */
  isInThread?: boolean;
  /** What becomes of the sender's colours in the dark theme. */
  colorMode?: ColorMode;
  /** Shows above the text what the letter is about. */
  cardSource?: CardSource;
  /** While the screen is still coming in, the text is only made ready: its page would hold it up. */
  isScreenSettled?: boolean;
}

const MIN_QUOTE_HEIGHT = 150;
const MIN_QUOTE_HEIGHT_IN_THREAD = 100;

/** The text of a letter, and behind a button what it quotes. Another letter wants another key. */
export function LetterBody({
  mailboxId,
  messageId,
  html,
  translatedHtml,
  attachments,
  isTemplate = false,
  isInThread = false,
  colorMode = 'partial',
  cardSource,
  isScreenSettled = true,
  ...page
}: LetterBodyProps) {
  const shownHtml = translatedHtml ?? html;
  // The first frame of a screen that is coming in doesn't wait for the text either.
  const text = useDeferredValue<string | null>(shownHtml, isScreenSettled ? undefined : null);
  const openLink = useLetterLinks(shownHtml);
  const [nonce] = useState(createEmailCspNonce);
  /** Until somebody decides, the quote is open where there is nothing else to read. */
  const [chosenOpen, setQuoteOpen] = useState<boolean>();
  const { images, fetched } = useInlineImages({ mailboxId, messageId }, text ?? '', attachments);
  const getEarlier = useEarlierLetters(mailboxId, messageId);
  const prepare = useCallback(
    (whole: string) =>
      isTemplate
        ? { ownHtml: whole, mainHtml: whole, blockquoteHtml: null, isOnlyQuote: false }
        : prepareBody(whole, images, getEarlier),
    [isTemplate, images, getEarlier],
  );
  const parts = useTextWork(text, prepare);
  const mainPage = useLetterPage(parts?.mainHtml ?? null, { nonce, colorMode });
  const found = useSmartCards({
    source: cardSource,
    messageKey: `${mailboxId}|${messageId}`,
    html,
    ownHtml: mainPage === null ? undefined : parts?.ownHtml,
  });
  if (!parts || mainPage === null || !isScreenSettled) return <LetterPlaceholder />;

  const { blockquoteHtml, isOnlyQuote } = parts;
  const isQuoteOpen = chosenOpen ?? isOnlyQuote;
  return (
    <>
      {cardSource && found && (
        <LetterCards found={found} date={cardSource.details.date} onOpenUrl={openLink} />
      )}
      <View style={isInThread ? styles.letterInThread : styles.letter}>
        <MailPage
          {...page}
          html={mainPage}
          images={fetched}
          title="Message"
          // Cards that came later would push the text away from its reader.
          isHeldBack={cardSource !== undefined && !found}
          onLink={openLink}
        />
        {blockquoteHtml !== null && (
          <BlockquoteButton isActive={isQuoteOpen} onClick={() => setQuoteOpen(!isQuoteOpen)} />
        )}
        {blockquoteHtml !== null && isQuoteOpen && (
          <Quote
            html={blockquoteHtml}
            images={fetched}
            nonce={nonce}
            colorMode={colorMode}
            minHeight={isInThread ? MIN_QUOTE_HEIGHT_IN_THREAD : MIN_QUOTE_HEIGHT}
            onLink={openLink}
          />
        )}
      </View>
    </>
  );
}

interface QuoteProps extends Pick<MailPageProps, 'images' | 'minHeight' | 'onLink'> {
  html: string;
  nonce: string;
  colorMode: ColorMode;
}

function Quote({ html, nonce, colorMode, ...quote }: QuoteProps) {
  const page = useLetterPage(html, { nonce, colorMode, isQuote: true });
  if (page === null) return null;
  return <MailPage {...quote} html={page} title="Quoted text" isHiddenUntilComplete />;
}

const styles = StyleSheet.create({ letter: { gap: 8 }, letterInThread: { gap: 6 } });
