import { type RefObject, useEffect, useLayoutEffect, useState } from 'react';
import { createEmailCspNonce } from '@/html/nonce';
import { safeComposerWebViewHtml } from '@/html/quotedHtml';
import { deviceClock, waitAtMost } from '@/platform/clock';
import type { WebPageHandle } from '@/platform/webPage';
import { useStableCallback } from '@/ui/hooks';
import { type EditorCommand, type EditorEvent, startEditor, stepEditor } from './editorBridge';
import { buildEditorPage, buildQuotePage } from './editorPage';
import { type GrammarMessage, type PageOrder, readPageMessage } from './protocol';

/**
 * How long `finishTyping` waits for the page. A busy phone may need seconds, and without the answer the last words are
 * lost.
 */
const LONGEST_ANSWER_MS = 5000;

interface EditorLook {
  theme: string;
  quoteTheme: string;
  /** Empty while the quote is folded. */
  quoteHtml: string;
  /** Styles that show the letter's embedded pictures. */
  pictures: string;
  freeBelow: number;
}

interface EditorListeners {
  onHtmlChange: (html: string) => void;
  onFocus: () => void;
  onBlur: () => void;
  onGrammar: (message: GrammarMessage) => void;
}

type EditorError =
  | 'Error loading content in editor'
  | 'Error updating content. The message may be too large.'
  | 'Error updating content. Please try simplifying your message.';

function createDocument(number: number, theme: string) {
  const nonce = createEmailCspNonce();
  return { number, nonce, html: buildEditorPage(theme, nonce) };
}

/** Connects the page with the composer's text, and runs the commands of `editorBridge`. */
export function useEditorBridge(
  page: RefObject<WebPageHandle | null>,
  html: string,
  look: EditorLook,
  listeners: EditorListeners,
) {
  const [machine] = useState(() => ({
    state: startEditor(html),
    pause: undefined as NodeJS.Timeout | undefined,
    waiting: [] as (() => void)[],
  }));
  const [document, setDocument] = useState(() => createDocument(0, look.theme));
  const [error, setError] = useState<EditorError>();

  function send(order: PageOrder) {
    page.current?.post(
      JSON.stringify(
        order.type === 'write' ? { ...order, html: safeComposerWebViewHtml(order.html) } : order,
      ),
    );
  }
  const sendTheme = () => send({ type: 'theme', css: look.theme });
  const sendSpacing = () => send({ type: 'spacing', bottom: look.freeBelow });
  const sendPictures = () => send({ type: 'pictures', css: look.pictures });
  const sendQuote = () => {
    const styles = look.quoteTheme + look.pictures;
    const quote = safeComposerWebViewHtml(look.quoteHtml);
    send({ type: 'quote', html: quote && buildQuotePage(quote, styles, document.nonce) });
  };

  function run(command: EditorCommand) {
    switch (command.type) {
      case 'send':
        return send(command.order);
      case 'report':
        return listeners.onHtmlChange(command.html);
      case 'startPause':
        clearTimeout(machine.pause);
        machine.pause = setTimeout(() => step({ type: 'pauseDue', now: Date.now() }), command.delayMs);
        return;
      case 'dress':
        sendTheme();
        sendSpacing();
        sendPictures();
        sendQuote();
        return;
      case 'reload':
        return setDocument(({ number }) => createDocument(number + 1, look.theme));
      case 'fail':
        return setError('Error loading content in editor');
      case 'settled':
        for (const settle of machine.waiting.splice(0)) settle();
        return;
      case 'focused':
        return listeners.onFocus();
      case 'blurred':
        return listeners.onBlur();
    }
  }

  const step = useStableCallback((event: EditorEvent) => {
    const [next, ...commands] = stepEditor(machine.state, event);
    machine.state = next;
    for (const command of commands) run(command);
  });

  const hear = useStableCallback((text: string) => {
    let message: ReturnType<typeof readPageMessage>;
    try {
      message = readPageMessage(text);
      if (message?.type === 'grammar-click' || message?.type === 'grammar-highlighted') {
        listeners.onGrammar(message);
      } else if (message) {
        step({ type: 'page', message, now: Date.now() });
      }
    } catch (failure) {
      console.error('[Editor] A message of the page failed:', failure);
      setError(
        message?.type === 'content'
          ? 'Error updating content. Please try simplifying your message.'
          : 'Error updating content. The message may be too large.',
      );
    }
  });
  const handleLost = useStableCallback(() => step({ type: 'lost', now: Date.now() }));

  /**
   * Returns the text with everything that was typed until now. If the page is gone, returns the last text that it
   * reported.
   */
  const finishTyping = useStableCallback(async () => {
    if (machine.state.isReady && page.current) {
      const told = new Promise<void>((settle) => machine.waiting.push(settle));
      send({ type: 'tell' });
      await waitAtMost(deviceClock, LONGEST_ANSWER_MS, told, undefined);
    }
    return machine.state.html;
  });

  // A layout effect: the page's next report must be merged with the composer's newest text.
  useLayoutEffect(() => step({ type: 'composerChanged', html, now: Date.now() }), [html, step]);
  /** Before the page has loaded, nothing is sent: "dress" sends everything then. */
  const tellIfReady = (tell: () => void) => () => {
    if (machine.state.isReady) tell();
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: each part of the look is told when it changes
  useEffect(tellIfReady(sendTheme), [look.theme]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: as above
  useEffect(tellIfReady(sendSpacing), [look.freeBelow]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: as above
  useEffect(tellIfReady(sendPictures), [look.pictures]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: as above
  useEffect(tellIfReady(sendQuote), [look.quoteHtml, look.quoteTheme, look.pictures]);
  useEffect(() => () => clearTimeout(machine.pause), [machine]);

  return { document, error, send, hear, handleLost, finishTyping };
}
