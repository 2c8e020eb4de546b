import { divideMobileQuotesHtml } from '@/mail/quotes/quoteSplit';

/** What a message quotes stays in its own language, below the translation. */
export function joinTranslation(translation: string, originalHtml: string): string {
  const { blockquote } = divideMobileQuotesHtml(originalHtml);
  const hasOwnQuote = divideMobileQuotesHtml(translation).blockquote !== undefined;
  return blockquote && !hasOwnQuote ? `${translation}\n${blockquote}` : translation;
}
