import { readParagraphs, toParagraphs } from '../paragraphs';

export const plainTextToHtml = (text: string): string => toParagraphs(text, '<p><br></p>');

/** Several empty lines in a row become one. */
export const signatureHtmlToPlainText = (html: string): string =>
  readParagraphs(html, /<\/(?:p|div)>/gi).replace(/\n{3,}/g, '\n\n');
