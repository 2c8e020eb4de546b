import { decodeText } from '@/html/references';
import { changeText } from './inPlace/changeText';
import { plainTextToHtml } from './signatureText';

/** Only paragraphs, line breaks, and letters that the editor shows as what they are. */
function isPlain(html: string): boolean {
  const rest = html.replace(/<\/?p>|<br\s*\/?>|&(?:nbsp|lt|gt|quot|amp);/gi, '');
  return !rest.includes('<') && decodeText(rest) === rest;
}

/**
 * The HTML of a signature whose text was changed here. What was written elsewhere, with pictures, links or colours, keeps
 * them; null when the new text can't be written into it.
 */
export const writeSignature = (before: string, text: string): string | null =>
  isPlain(before) ? plainTextToHtml(text) : changeText(before, text);
