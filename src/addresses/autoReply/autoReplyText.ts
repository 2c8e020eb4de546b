/*
 * Converts a reply between the HTML it is stored as and plain text, keeping empty lines as empty
 * paragraphs.
 */
import { readParagraphs, toParagraphs } from '../paragraphs';

export const autoreplyHtmlToText = (html: string): string => readParagraphs(html, /<\/p>/gi);

export const autoreplyTextToHtml = (text: string): string => toParagraphs(text, '<p></p>');
