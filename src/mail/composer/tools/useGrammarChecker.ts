/*
 * Runs a grammar check and keeps its mistakes and the chosen one, while the marks in the text
 * belong to the editor. `check` passes the server's result to the editor, and `hear` takes the
 * editor's messages and fills the state from them. Stepping to another mistake therefore only
 * sends `click-grammar`; the suggestion changes once a `grammar-click` message reaches `hear`.
 */
import { type RefObject, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { useCheckGrammarMutation } from '@/mail/ai/aiApi';
import { stripHtml } from '@/mail/bodies/plainText';
import { hasComposerMeaningfulContent } from '@/mail/outbox/html/composerHtml';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showSuccessToast } from '@/ui/toasts';
import type { ComposerEditorHandle } from '../editor/ComposerEditor';
import type { GrammarMessage } from '../editor/protocol';

export type GrammarOccurrence = Extract<
  GrammarMessage,
  { type: 'grammar-highlighted' }
>['occurrences'][number];
export type ChosenOccurrence = Omit<Extract<GrammarMessage, { type: 'grammar-click' }>, 'type'>;

const SHORTEST_TEXT = 3;
const NO_MISTAKES = 'No mistakes found';

/**
 * Checks the text when the user asks for it, and steps through the mistakes. It checks the text as it is at that
 * moment.
 */
export function useGrammarChecker(editor: RefObject<ComposerEditorHandle | null>) {
  const [checkGrammar, { isLoading }] = useCheckGrammarMutation();
  const [errors, setErrors] = useState<readonly GrammarOccurrence[]>([]);
  const [chosen, setChosen] = useState<ChosenOccurrence | null>(null);
  const forget = () => {
    setErrors([]);
    setChosen(null);
  };

  const check = useStableCallback(async () => {
    if (isLoading || !editor.current) return;
    const html = await editor.current.finishTyping();
    if (!hasComposerMeaningfulContent(html)) {
      return showErrorToast('Begin typing to get instant grammar feedback');
    }
    // Earlier results go only once there is text to check; an empty letter returns above and
    // leaves them.
    forget();
    const text = stripHtml(html);
    // Counted without tags: a text of 'Hi' has 2 characters, so no request is sent.
    if (text.length < SHORTEST_TEXT) return showSuccessToast(NO_MISTAKES);
    // Taken before the request, so that an answer arriving after a switch of accounts is dropped.
    const account = guardAccount();
    const { data, error } = await checkGrammar({ text });
    if (!account.isCurrent() || !editor.current) return;
    if (error) return showErrorToast('Grammar check is unavailable, please try again later');
    editor.current.markGrammar({ type: 'highlight-grammar', errors: data?.result ?? [] });
  });

  const hear = useStableCallback((message: GrammarMessage) => {
    if (message.type === 'grammar-click') return setChosen(message);
    // Undefined when the list is empty, which leads to the message that there are no mistakes.
    const [first] = message.occurrences;
    setErrors(message.occurrences);
    setChosen(null);
    // Opens the first mistake, because a user with a keyboard or a screen reader can't press the word.
    if (first) editor.current?.markGrammar({ type: 'click-grammar', id: first.id });
    else showSuccessToast(NO_MISTAKES);
  });

  // Removes the mistake from the list and closes the suggestion; the next one isn't opened here.
  const settle = (type: 'apply-grammar' | 'dismiss-grammar') => () => {
    if (!chosen) return;
    editor.current?.markGrammar({ type, id: chosen.id });
    setErrors((now) => now.filter(({ id }) => id !== chosen.id));
    setChosen(null);
  };
  // -1 if nothing is chosen, which turns off both directions. With three mistakes and the last
  // chosen, `place` is 2, `errors[3]` is undefined and so is `onNext`.
  const place = errors.findIndex(({ id }) => id === chosen?.id);
  const goTo = (next: GrammarOccurrence | undefined) =>
    next && (() => editor.current?.markGrammar({ type: 'click-grammar', id: next.id }));

  return {
    check,
    isLoading,
    hear,
    /** The props of `GrammarSuggestion`. */
    suggestion: {
      chosen,
      onAccept: settle('apply-grammar'),
      onDismiss: settle('dismiss-grammar'),
      onPrevious: place > 0 ? goTo(errors[place - 1]) : undefined,
      onNext: place === -1 ? undefined : goTo(errors[place + 1]),
      onClose: () => {
        forget();
        // `errors` is still this render's list, so clearing the state first doesn't keep the marks
        // from being dismissed.
        for (const { id } of errors) editor.current?.markGrammar({ type: 'dismiss-grammar', id });
      },
    },
  };
}
