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
 * A signature is exchanged as a whole when the sender changes. Once the user writes into it or cuts it in half, it is a
 * text like any other and loses its fences, so that nothing of theirs is exchanged with it.
 */
export function createSignatureWatch(editor: HTMLElement) {
  let untouched: string | null;
  const remember = () => {
    untouched = getComposerSignatureBlockContent(editor.innerHTML);
  };
  remember();

  return {
    /** After the application has written. */
    remember,
    withoutTouchedFences: (html: string) =>
      untouched !== null && getComposerSignatureBlockContent(html) === untouched
        ? html
        : html.replaceAll(SIGNATURE_START, '').replaceAll(SIGNATURE_END, ''),
  };
}
