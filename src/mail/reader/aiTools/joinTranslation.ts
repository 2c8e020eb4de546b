import { divideMobileQuotesHtml } from '@/mail/quotes/quoteSplit';

/** Puts the quoted part, which isn't translated, below the translation. */
export function joinTranslation(translation: string, originalHtml: string): string {
  const { blockquote } = divideMobileQuotesHtml(originalHtml);
  const hasOwnQuote = divideMobileQuotesHtml(translation).blockquote !== undefined;
  return blockquote && !hasOwnQuote ? `${translation}\n${blockquote}` : translation;
}
