import { decodeText } from '@/html/characterReferences';
import { changeText } from './inPlace/changeText';
import { plainTextToHtml } from './signatureText';

/**
 * Whether the HTML has only paragraphs, line breaks and plain characters, so that plain text replaces it without loss.
 */
function isPlain(html: string): boolean {
  const rest = html.replace(/<\/?p>|<br\s*\/?>|&(?:nbsp|lt|gt|quot|amp);/gi, '');
  return !rest.includes('<') && decodeText(rest) === rest;
}

/**
 * The HTML of a signature after its text was changed. Pictures, links and colours from another application stay. Null
 * if the new text can't be written into that HTML.
 */
export const writeSignature = (before: string, text: string): string | null =>
  isPlain(before) ? plainTextToHtml(text) : changeText(before, text);
