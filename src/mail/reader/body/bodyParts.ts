import { htmlToPlainText } from '@/html/htmlText';
import { linkifyPlainTextUrls } from '@/html/linkify';
import { divideMobileQuotesHtml } from '@/mail/quotes/quoteSplit';
import type { MessageAttachment } from '@/mail/records';
import {
  replaceAttachmentLinksWithDataUrls,
  replaceUnavailableInlineImages,
  type UnavailableImage,
} from '../html/inlineImages';

/** The body of a message, divided into its own text and the quoted part. Each is shown in a page of its own. */
export interface ReaderBodyParts {
  /** The sender's HTML without the quote. */
  ownHtml: string;
  mainHtml: string;
  /** The earlier messages that are quoted at the end. */
  blockquoteHtml: string | null;
  /** The message has no text of its own beside the quote. */
  isOnlyQuote: boolean;
}

/** Pictures of the message, by attachment id. */
export interface InlineImages {
  loaded: readonly Required<Pick<MessageAttachment, 'id' | 'contentType' | 'content'>>[];
  unavailable: ReadonlyMap<string, UnavailableImage>;
}

/**
 * `getEarlier` returns earlier messages of the thread. Their text is also recognised as a quote where it isn't marked
 * as one.
 */
export function prepareBody(
  html: string,
  { loaded, unavailable }: InlineImages,
  getEarlier?: () => readonly string[],
): ReaderBodyParts {
  const prepare = (part: string) =>
    replaceUnavailableInlineImages(
      replaceAttachmentLinksWithDataUrls(linkifyPlainTextUrls(part), loaded),
      unavailable,
    );
  const { html: main, blockquote } = divideMobileQuotesHtml(html, undefined, getEarlier);
  const quote = blockquote?.trim();
  return {
    ownHtml: main,
    mainHtml: prepare(main.trim() || '<p>No content available</p>'),
    blockquoteHtml: quote ? prepare(quote) : null,
    isOnlyQuote: Boolean(quote) && !/<img/i.test(main) && htmlToPlainText(main) === '',
  };
}
