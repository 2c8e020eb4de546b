import {
  getComposerSignatureBlockContent,
  SIGNATURE_END,
  SIGNATURE_START,
} from '@/mail/outbox/html/signatureBlock';
import { readText } from './caret';

const FOOTER_TEXT = 'sent from vorlix mail';

export const isFooterParagraph = (node: Node) =>
  readText(node)
    .toLowerCase()
    .replace(/[^a-z ]/g, '')
    .replace(/ +/g, ' ')
    .trim() === FOOTER_TEXT;

/**
 * When the sender changes, the application replaces the whole signature between its markers. Once the user edits the
 * signature, the markers are removed, so that the user's words are never replaced with it.
 */
export function createSignatureWatch(editor: HTMLElement) {
  let untouched: string | null;
  const remember = () => {
    untouched = getComposerSignatureBlockContent(editor.innerHTML);
  };
  remember();

  return {
    /** Called after the application has written the text. */
    remember,
    withoutTouchedFences: (html: string) =>
      untouched !== null && getComposerSignatureBlockContent(html) === untouched
        ? html
        : html.replaceAll(SIGNATURE_START, '').replaceAll(SIGNATURE_END, ''),
  };
}
