import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { getOutbox } from '@/mail/outbox/getOutbox';
import type { FromOption } from '@/mail/outbox/types';
import { getWriterId } from '@/mail/outbox/writerId';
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
import { useFileContents } from './attachments/useFileContents';
import { createComposerForm, markKeyless, type UpdateForm } from './composerForm';
import type { ComposerEditorHandle } from './editor/ComposerEditor';
import { useEncryptionSheets } from './encryption/useEncryptionSheets';
import { useRecipientEntry } from './fields/useRecipientEntry';
import { useFoldingHead } from './foldingHead/useFoldingHead';
import { openForm } from './hydration/openForm';
import { useComposerHydration } from './hydration/useComposerHydration';
import { useSealedQuote } from './hydration/useSealedQuote';
import { useDrawing } from './sender/useDrawing';
import { useSender } from './sender/useSender';
import { useSignature } from './signatures/useSignature';
import { useWritingTools } from './tools/useWritingTools';
import { useLetter } from './useLetter';

/** The state and actions of the composer's screen. */
export function useComposer(params: ComposerRouteParams | undefined) {
  const store = useStore<StoreState>();
  // Navigating to the composer again doesn't replace the letter that is open.
  const [openedWith] = useState(params);
  const [form, setForm] = useState(() => {
    const password = params?.letterId && getOutbox(store).getPassword(params.letterId);
    return openForm(params, store.getState(), password);
  });
  const [guard] = useState(guardAccount);
  /** After the user switches accounts, changes that arrive late don't reach the letter that is still closing. */
  const updateForm = useStableCallback<Parameters<UpdateForm>, void>((change) => {
    if (guard.isCurrent()) setForm(change);
  });
  const { isHydrated, hydrate } = useComposerHydration({ params: openedWith, updateForm });
  const [isSettled, setSettled] = useState(false);
  useWhenSettled(() => {
    hydrate();
    setSettled(true);
  });
  const { chooseSender, settleSender, confirmSender, isAsking } = useSender(openedWith, form, updateForm);
  const { finishQuote, ...sealedQuote } = useSealedQuote(openedWith, form, updateForm);

  const writerId = useAppSelector(getWriterId);
  useEffect(() => analytics.logEmailCompose({ userId: writerId }), [writerId]);

  const editor = useRef<ComposerEditorHandle>(null);
  const blurEditor = useStableCallback(() => editor.current?.blurEditor());
  const stopTyping = useStableCallback(() => {
    hideScreenKeyboard();
    blurEditor();
  });
  const foldingHead = useFoldingHead(blurEditor);
  const setHtml = useStableCallback((html: string) => updateForm((now) => ({ ...now, html })));

  const { addressedForm, ...recipients } = useRecipientEntry(form, updateForm, () =>
    foldingHead.tell('headNeeded'),
  );
  const { notifyFromChanged, openSignatureMenu } = useSignature({
    params: openedWith,
    form,
    setHtml,
    stopTyping,
    isSettled,
  });
  const files = useAttachments(form, updateForm, openedWith?.sharedFiles);
  const encryption = useEncryptionSheets({
    form,
    // An earlier check marked recipients without a key. After a change of encryption, those marks are out of date.
    setEncryption: (change) =>
      updateForm((now) => markKeyless({ ...now, encryption: change(now.encryption) }, [])),
    stopTyping,
  });

  const tools = useWritingTools({
    params: openedWith,
    editor,
    setHtml,
    stopTyping,
    encryptByPassword: () => void encryption.askMailPassword(),
    sendOpenly: () => void sendOpenly(),
  });

  const leaveScreen = useLeaveScreen();
  const leave = () => {
    // The screen stays in memory while it closes. The letter and its password must not.
    updateForm((now) => createComposerForm(now.selectedFrom));
    shieldTaps();
    leaveScreen();
  };
  /** As it loses the focus, the editor completes what was typed last. */
  const leaveText = async () => {
    blurEditor();
    return editor.current ? { html: await editor.current.finishTyping() } : {};
  };
  const awaitDrawing = useDrawing();
  const { handleSend, sendOpenly, isSending, closeLetter, readFile } = useLetter({
    params: openedWith,
    form: addressedForm,
    isHydrated,
    change: async (change) => {
      updateForm(change);
      await awaitDrawing();
    },
    settleSender,
    askAboutSender: async (doubt) => {
      if (!(await confirmSender(doubt))) return;
      await awaitDrawing();
      void handleSend();
    },
    finishTyping: async () => ({ ...(await leaveText()), ...(await finishQuote()) }),
    markKeyless: (addresses) => updateForm((now) => markKeyless(now, addresses)),
    askAccountPassword: encryption.askAccountPassword,
    warn: tools.warn,
    leave,
  });
  useFileContents({ attachments: form.attachments, updateForm, isHydrated, readFile });

  const cancel = useStableCallback(async () => {
    recipients.closeEntry();
    closeLetter(await leaveText());
    leave();
  });
  // The back button would close the screen before the editor has reported the last typing.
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
    form,
    editor,
    tools,
    foldingHead,
    encryption,
    // The keyboard returns to the button of Send after the question only if the button is busy meanwhile.
    isSending: isSending || isAsking,
    handleSend,
    setHtml,
    stopTyping,
    openSignatureMenu,
    ...recipients,
    ...files,
    ...sealedQuote,
    mode: openedWith?.mode,
    hasRecipients: addressedForm.to.length + addressedForm.cc.length + addressedForm.bcc.length > 0,
    /** False while a draft is still loading its text. */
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
