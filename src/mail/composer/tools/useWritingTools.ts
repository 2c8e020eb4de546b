import { type RefObject, useEffect, useRef, useState } from 'react';
import { analytics } from '@/analytics';
import { prepareForLetter } from '@/mail/ai/writing/assistantHtml';
import { checkForSensitiveContent, type SensitiveContentReveals } from '@/mail/ai/writing/sensitiveContent';
import { useWritingAssistant } from '@/mail/ai/writing/useWritingAssistant';
import type { ComposerForm } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { isFocusLost } from '@/platform/keyboardFocus';
import { useAppDispatch } from '@/store/hooks';
import { useOnDemand, useStableCallback } from '@/ui/hooks';
import type { BottomSheetHandle } from '@/ui/sheets';
import { showErrorToast, showSuccessToast } from '@/ui/toasts';
import type { ComposerEditorHandle } from '../editor/ComposerEditor';
import { carriesV2V } from '../hydration/hydrateComposer';
import { insertWrittenText } from './insertedText';
import { useGrammarChecker } from './useGrammarChecker';

/** What the assistant may know of the answered message. Sealed mail is opened on the device, and for its reader alone. */
function getOriginalForAssistant({ mode, data }: ComposerRouteParams = {}): string | null {
  const isReply = mode === 'reply' || mode === 'replyAll';
  if (!isReply || !data || data.originalEncryptionType || carriesV2V(data)) return null;
  return data.originalHtml || null;
}

interface WritingToolsOptions {
  params: ComposerRouteParams | undefined;
  editor: RefObject<ComposerEditorHandle | null>;
  setHtml: (html: string) => void;
  stopTyping: () => void;
  encryptByPassword: () => void;
  sendOpenly: () => void;
}

/** What writes, corrects and warns while a letter is written. */
export function useWritingTools({ params, editor, setHtml, stopTyping, ...next }: WritingToolsOptions) {
  const dispatch = useAppDispatch();
  const originalMessageHtml = getOriginalForAssistant(params);
  const assistant = useWritingAssistant({ originalMessageHtml });
  const { error, toggleAssistant, generatedMessage } = assistant;
  const grammar = useGrammarChecker(editor);
  const refineSheet = useRef<BottomSheetHandle>(null);
  const hideAssistant = useStableCallback(() => toggleAssistant(false));

  const hasText = generatedMessage !== '';
  useEffect(() => {
    if (!error) return;
    showErrorToast(error);
    // A text that could not be refined is there again.
    if (hasText) return;
    stopTyping();
    hideAssistant();
  }, [error, hasText, stopTyping, hideAssistant]);

  /** When the user closes a tool, the caret returns to the text. */
  const isOverText = assistant.isAssistantActive || grammar.suggestion.chosen !== null;
  useEffect(() => {
    if (!isOverText) return;
    return () => {
      if (isFocusLost()) editor.current?.focusEditor();
    };
  }, [isOverText, editor]);

  const insert = useStableCallback(async () => {
    const text = prepareForLetter(generatedMessage);
    if (!text || !editor.current) return;
    // First, or a second tap would insert it twice.
    hideAssistant();
    const letter = await editor.current.finishTyping();
    editor.current?.offerUndo();
    setHtml(insertWrittenText(letter, text));
    showSuccessToast('Text inserted');
  });

  const securitySheet = useRef<BottomSheetHandle>(null);
  const [isSecurityMounted, mountSecurity] = useOnDemand();
  const [reveals, setReveals] = useState<SensitiveContentReveals>({ subject: false, message: false });

  return {
    assistant: { ...assistant, hideAssistant, isReplyMode: originalMessageHtml !== null },
    openAssistant: useStableCallback(() => {
      stopTyping();
      toggleAssistant(true);
      analytics.logWritingAssistantUsed();
    }),
    insert,
    refineSheet,
    refine: useStableCallback(() => {
      stopTyping();
      void refineSheet.current?.present();
    }),
    grammar,
    /** True when the letter waits for an answer of its writer. */
    askAboutSensitiveContent: useStableCallback(async ({ html, subject }: ComposerForm) => {
      const found = await dispatch(checkForSensitiveContent(html, subject));
      if (!found) return false;
      await mountSecurity();
      if (!securitySheet.current) return false;
      stopTyping();
      setReveals(found);
      void securitySheet.current.present();
      return true;
    }),
    isSecurityMounted,
    /** For `SecurityHelperBottomSheet`. */
    security: {
      ref: securitySheet,
      reveals,
      onEncrypt: async () => {
        await securitySheet.current?.dismiss();
        next.encryptByPassword();
      },
      onUnencrypt: async () => {
        await securitySheet.current?.dismiss();
        next.sendOpenly();
      },
    },
  };
}
