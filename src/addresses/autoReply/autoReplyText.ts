import { readParagraphs, toParagraphs } from '../writtenText';

export const autoreplyHtmlToText = (html: string): string => readParagraphs(html, /<\/p>/gi);

export const autoreplyTextToHtml = (text: string): string => toParagraphs(text, '<p></p>');
