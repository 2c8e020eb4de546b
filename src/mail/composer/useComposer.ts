import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { getOutbox } from '@/mail/outbox/getOutbox';
import type { FromOption } from '@/mail/outbox/types';
import { getWriterId } from '@/mail/outbox/writing/sender';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useWhenSettled } from '@/navigation/useIsSettled';
import { useLeaveScreen } from '@/navigation/useLeaveScreen';
import { onBackButton } from '@/platform/backButton';
import { hideScreenKeyboard } from '@/platform/keyboardFocus';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { shieldTaps } from '@/ui/controls';
import { useStableCallback } from '@/ui/hooks';
import { useAttachments } from './attachments/useAttachments';
import { useComposerChrome } from './chrome/useComposerChrome';
import { createComposerForm, markKeyless, type UpdateForm } from './composerForm';
import type { ComposerEditorHandle } from './editor/ComposerEditor';
import { useEncryptionSheets } from './encryption/useEncryptionSheets';
import { useRecipientEntry } from './fields/useRecipientEntry';
import { openForm } from './hydration/openForm';
import { useComposerHydration } from './hydration/useComposerHydration';
import { useSealedQuote } from './hydration/useSealedQuote';
import { useSender } from './sender/useSender';
import { useSendReadiness } from './sender/useSendReadiness';
import { useSignature } from './signatures/useSignature';
import { useWritingTools } from './tools/useWritingTools';
import { useLetter } from './useLetter';

/** Everything that the composer's screen shows and can be asked to do. */
export function useComposer(params: ComposerRouteParams | undefined) {
  const store = useStore<StoreState>();
  // Asked for again, the screen stays with its letter.
  const [openedWith] = useState(params);
  const [form, setForm] = useState(() => {
    const password = params?.letterId && getOutbox(store).getPassword(params.letterId);
    return openForm(params, store.getState(), password);
  });
  const [guard] = useState(guardAccount);
  /** When another account takes the screen, nothing of it gets into a letter that is still closing. */
  const updateForm = useStableCallback<Parameters<UpdateForm>, void>((change) => {
    if (guard.isCurrent()) setForm(change);
  });
  const { isHydrated, hydrate } = useComposerHydration({ params: openedWith, updateForm });
  const [isSettled, setSettled] = useState(false);
  useWhenSettled(() => {
    hydrate();
    setSettled(true);
  });
  const { chooseSender, settleSender } = useSender(openedWith, updateForm);
  const { finishQuote, ...sealedQuote } = useSealedQuote(openedWith, form, updateForm);

  const writerId = useAppSelector(getWriterId);
  useEffect(() => analytics.logEmailCompose({ userId: writerId }), [writerId]);

  const editor = useRef<ComposerEditorHandle>(null);
  const blurEditor = useStableCallback(() => editor.current?.blurEditor());
  const stopTyping = useStableCallback(() => {
    hideScreenKeyboard();
    blurEditor();
  });
  const chrome = useComposerChrome(blurEditor);
  const setHtml = useStableCallback((html: string) => updateForm((now) => ({ ...now, html })));

  const { addressedForm, ...recipients } = useRecipientEntry(form, updateForm, () =>
    chrome.tell('headNeeded'),
  );
  const { notifyFromChanged, openSignatureMenu, awaitSignature } = useSignature({
    params: openedWith,
    form,
    setHtml,
    stopTyping,
    isSettled,
  });
  const files = useAttachments(form, updateForm, openedWith?.sharedFiles);
  const encryption = useEncryptionSheets({
    form,
    // Marks of an earlier look for keys say nothing about the next one, nor about mail that needs none.
    setEncryption: (change) =>
      updateForm((now) => markKeyless({ ...now, encryption: change(now.encryption) }, [])),
    stopTyping,
  });

  const tools = useWritingTools({
    ...{ params: openedWith, editor, setHtml, stopTyping },
    encryptByPassword: () => void encryption.askMailPassword(),
    sendOpenly: () => void sendOpenly(),
  });

  const leaveScreen = useLeaveScreen();
  const leave = () => {
    // Nothing of the letter, and no password, stays in a screen that is going.
    updateForm((now) => createComposerForm(now.selectedFrom));
    shieldTaps();
    leaveScreen();
  };
  const getReady = useSendReadiness({ settleSender, awaitSignature });
  const { handleSend, sendOpenly, isSending, stopSending, closeLetter } = useLetter({
    ...{ params: openedWith, form: addressedForm, isHydrated, getReady },
    finishTyping: async () => ({
      ...(editor.current && { html: await editor.current.finishTyping() }),
      ...(await finishQuote()),
    }),
    markKeyless: (addresses) => updateForm((now) => markKeyless(now, addresses)),
    askAccountPassword: encryption.askAccountPassword,
    askAboutSensitiveContent: tools.askAboutSensitiveContent,
    leave,
  });

  const cancel = useStableCallback(async () => {
    stopSending();
    recipients.closeEntry();
    const html = await editor.current?.finishTyping();
    closeLetter(html === undefined ? {} : { html });
    leave();
  });
  // Going back by itself, the screen would take along what the editor has not reported yet.
  useFocusEffect(
    useCallback(
      () =>
        onBackButton(() => {
          void cancel();
          return true;
        }),
      [cancel],
    ),
  );

  return {
    ...{
      form,
      editor,
      tools,
      chrome,
      encryption,
      isSending,
      handleSend,
      setHtml,
      stopTyping,
      openSignatureMenu,
    },
    ...recipients,
    ...files,
    ...sealedQuote,
    mode: openedWith?.mode,
    hasRecipients: addressedForm.to.length + addressedForm.cc.length + addressedForm.bcc.length > 0,
    /** A draft has no text yet that could be judged. */
    isTextKnown: isHydrated || openedWith?.mode !== 'draft',
    isEditorReady: isHydrated && isSettled,
    cancel,
    setSubject: useStableCallback((subject: string) => updateForm((now) => ({ ...now, subject }))),
    setSender: useStableCallback((selectedFrom: FromOption) => {
      notifyFromChanged();
      chooseSender(selectedFrom);
    }),
  };
}
