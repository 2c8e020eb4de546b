import { linkifyPlainTextUrls } from '@/html/linkify';
import { divideMobileQuotesHtml } from '@/mail/quotes/quoteSplit';
import type { MessageAttachment } from '@/mail/records';
import { htmlToPlainText } from '@/smartcards/htmlText';
import {
  replaceAttachmentLinksWithDataUrls,
  replaceUnavailableInlineImages,
  type UnavailableImage,
} from '../html/inlineImages';

/** A letter's body, ready for its two pages. */
export interface ReaderBodyParts {
  /** As its sender wrote it, without the quote. */
  ownHtml: string;
  mainHtml: string;
  /** The earlier messages that it quotes at its end. */
  blockquoteHtml: string | null;
  /** There is nothing to read beside the quote. */
  isOnlyQuote: boolean;
}

/** Pictures of the letter by their attachment ids. */
export interface InlineImages {
  loaded: readonly Required<Pick<MessageAttachment, 'id' | 'contentType' | 'content'>>[];
  unavailable: ReadonlyMap<string, UnavailableImage>;
}

/** `getEarlier` gives letters that it may quote without saying so. */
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
