import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createEmailCspNonce } from '@/html/nonce';
import type { MessageAttachment } from '@/mail/records';
import { useInlineImages } from '../attachments/useInlineImages';
import { BlockquoteButton } from '../header/BlockquoteButton';
import { useLetterLinks } from '../links/useLetterLinks';
import { MailPage, type MailPageProps } from '../page/MailPage';
import { prepareBody } from './bodyParts';
import { LetterPlaceholder } from './LetterPlaceholder';
import { useLetterPage } from './useLetterPage';
import { useTextWork } from './useTextWork';

export interface LetterBodyProps
  extends Pick<MailPageProps, 'minHeight' | 'knownHeight' | 'onReady' | 'onCopyTemplate'> {
  mailboxId: string;
  messageId: string;
  html: string;
  attachments: readonly MessageAttachment[];
  /** The service itself wrote the page: nothing in it is taken for a quote or a link. */
  isTemplate?: boolean;
  /** In the dark theme the sender's colours stay as they are. */
  keepsColors?: boolean;
}

const MIN_QUOTE_HEIGHT = 150;

/** The text of a letter, and behind a button what it quotes. Another letter wants another key. */
export function LetterBody({
  mailboxId,
  messageId,
  html,
  attachments,
  isTemplate = false,
  keepsColors = false,
  ...page
}: LetterBodyProps) {
  const openLink = useLetterLinks(html);
  const [nonce] = useState(createEmailCspNonce);
  const [isQuoteOpen, setQuoteOpen] = useState(false);
  const { images, fetched } = useInlineImages({ mailboxId, messageId }, html, attachments);
  const prepare = useCallback(
    (text: string) => (isTemplate ? { mainHtml: text, blockquoteHtml: null } : prepareBody(text, images)),
    [isTemplate, images],
  );
  const parts = useTextWork(html, prepare);
  const mainPage = useLetterPage(parts?.mainHtml ?? null, { nonce, keepsColors });
  if (!parts || mainPage === null) return <LetterPlaceholder />;

  const { blockquoteHtml } = parts;
  return (
    <View style={styles.letter}>
      <MailPage {...page} html={mainPage} images={fetched} title="Message" onLink={openLink} />
      {blockquoteHtml !== null && (
        <BlockquoteButton isActive={isQuoteOpen} onClick={() => setQuoteOpen(!isQuoteOpen)} />
      )}
      {blockquoteHtml !== null && isQuoteOpen && (
        <Quote
          html={blockquoteHtml}
          images={fetched}
          nonce={nonce}
          keepsColors={keepsColors}
          onLink={openLink}
        />
      )}
    </View>
  );
}

interface QuoteProps extends Pick<MailPageProps, 'images' | 'onLink'> {
  html: string;
  nonce: string;
  keepsColors: boolean;
}

function Quote({ html, images, nonce, keepsColors, onLink }: QuoteProps) {
  const page = useLetterPage(html, { nonce, keepsColors, isQuote: true });
  if (page === null) return null;
  return (
    <MailPage
      html={page}
      images={images}
      title="Quoted text"
      minHeight={MIN_QUOTE_HEIGHT}
      isHiddenUntilComplete
      onLink={onLink}
    />
  );
}

const styles = StyleSheet.create({ letter: { gap: 8 } });
