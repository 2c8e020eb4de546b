import { useCallback, useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createEmailCspNonce } from '@/html/nonce';
import type { MessageAttachment } from '@/mail/records';
import { useInlineImages } from '../attachments/useInlineImages';
import { BlockquoteButton } from '../header/BlockquoteButton';
import { useOpenLink } from '../links/useOpenLink';
import { MailPage, type MailPageProps } from '../page/MailPage';
import { BodyPlaceholder } from './BodyPlaceholder';
import { prepareBody } from './bodyParts';
import { MessageCards } from './MessageCards';
import { type ColorMode, useBodyPage } from './useBodyPage';
import { useEarlierTexts } from './useEarlierTexts';
import { type CardSource, useSmartCards } from './useSmartCards';
import { useTextWork } from './useTextWork';

interface ReaderBodyProps
  extends Pick<MailPageProps, 'minHeight' | 'knownHeight' | 'onReady' | 'onCopyTemplate'> {
  mailboxId: string;
  messageId: string;
  html: string;
  /** Shown in place of `html`. Smart cards are still read from `html`. */
  translatedHtml?: string;
  attachments: readonly MessageAttachment[];
  /** The page was written by the service: it isn't searched for quotes or plain links. */
  isTemplate?: boolean;
  /** An unfolded message of a thread, which has smaller margins. */
  isInThread?: boolean;
  /** How the dark theme treats the sender's colours. */
  colorMode?: ColorMode;
  /** With it, smart cards are shown above the text. */
  cardSource?: CardSource;
  /** While the screen is sliding in, the text is only prepared. Showing its page would make the movement stutter. */
  isScreenSettled?: boolean;
}

const MIN_QUOTE_HEIGHT = 150;
const MIN_QUOTE_HEIGHT_IN_THREAD = 100;

/** The text of a message, with a button that shows what it quotes. Give it a key of the message. */
export function ReaderBody({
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
}: ReaderBodyProps) {
  const shownHtml = translatedHtml ?? html;
  // The first frame of a screen that slides in is drawn without the text.
  const text = useDeferredValue<string | null>(shownHtml, isScreenSettled ? undefined : null);
  const openLink = useOpenLink(shownHtml);
  const [nonce] = useState(createEmailCspNonce);
  /** Undefined until the user opens or closes the quote. Until then it is open if the message has no other text. */
  const [chosenOpen, setQuoteOpen] = useState<boolean>();
  const { images, fetched } = useInlineImages({ mailboxId, messageId }, text ?? '', attachments);
  const getEarlier = useEarlierTexts(mailboxId, messageId);
  const prepare = useCallback(
    (whole: string) =>
      isTemplate
        ? { ownHtml: whole, mainHtml: whole, blockquoteHtml: null, isOnlyQuote: false }
        : prepareBody(whole, images, getEarlier),
    [isTemplate, images, getEarlier],
  );
  const parts = useTextWork(text, prepare);
  const mainPage = useBodyPage(parts?.mainHtml ?? null, { nonce, colorMode });
  const found = useSmartCards({
    source: cardSource,
    messageKey: `${mailboxId}|${messageId}`,
    html,
    ownHtml: mainPage === null ? undefined : parts?.ownHtml,
  });
  if (!parts || mainPage === null || !isScreenSettled) return <BodyPlaceholder />;

  const { blockquoteHtml, isOnlyQuote } = parts;
  const isQuoteOpen = chosenOpen ?? isOnlyQuote;
  return (
    <>
      {cardSource && found && (
        <MessageCards found={found} date={cardSource.details.date} onOpenUrl={openLink} />
      )}
      <View style={isInThread ? styles.inThread : styles.body}>
        <MailPage
          {...page}
          html={mainPage}
          images={fetched}
          title="Message"
          // The text waits for the cards. If they appeared later, they would push it down while it is being read.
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
  const page = useBodyPage(html, { nonce, colorMode, isQuote: true });
  if (page === null) return null;
  return <MailPage {...quote} html={page} title="Quoted text" isHiddenUntilComplete />;
}

const styles = StyleSheet.create({ body: { gap: 8 }, inThread: { gap: 6 } });
