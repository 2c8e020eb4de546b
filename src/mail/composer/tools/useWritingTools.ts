import { type RefObject, useEffect, useRef, useState } from 'react';
import { analytics } from '@/analytics';
import { prepareForLetter } from '@/mail/ai/writing/assistantHtml';
import type { SensitiveContentReveals } from '@/mail/ai/writing/sensitiveContent';
import { useWritingAssistant } from '@/mail/ai/writing/useWritingAssistant';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { isFocusLost } from '@/platform/keyboardFocus';
import { useOnDemand, useStableCallback } from '@/ui/hooks';
import type { BottomSheetHandle } from '@/ui/sheets';
import { showErrorToast, showSuccessToast } from '@/ui/toasts';
import type { ComposerEditorHandle } from '../editor/ComposerEditor';
import { carriesV2V } from '../hydration/hydrateComposer';
import { insertWrittenText } from './insertedText';
import { useGrammarChecker } from './useGrammarChecker';

/**
 * The answered message, if the assistant may have it. It never gets encrypted mail: that was decrypted on the device
 * for the user alone.
 */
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

/** The writing assistant, the grammar check and the warning about sensitive content. */
export function useWritingTools({ params, editor, setHtml, stopTyping, ...next }: WritingToolsOptions) {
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
    // If refining failed, the assistant shows the earlier text again and stays open.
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
    // Hidden before the text is inserted, or a second tap would insert it twice.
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
    /** Warns of sensitive content. The user encrypts the letter, sends it as it is, or goes on writing. */
    warn: useStableCallback(async (found: SensitiveContentReveals) => {
      await mountSecurity();
      stopTyping();
      setReveals(found);
      void securitySheet.current?.present();
    }),
    isSecurityMounted,
    /** The props of `SecurityHelperBottomSheet`. */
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
