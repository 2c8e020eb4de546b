import { useEffect, useMemo, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { useGetSignaturesQuery } from '@/addresses/signatureApi';
import { useSignaturesEnabled } from '@/addresses/useSignaturesEnabled';
import { analytics } from '@/analytics';
import { hideScreenKeyboard } from '@/platform/keyboardFocus';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { type MenuAnchor, useContextMenu } from '@/ui/menu';
import { showErrorToast } from '@/ui/toasts';
import { useComposerChrome } from './chrome/useComposerChrome';
import { changeRecipients, createComposerForm, judgeRecipients } from './composerForm';
import type { ComposerEditorHandle } from './editor/ComposerEditor';
import { useEncryptionSheets } from './encryption/useEncryptionSheets';
import { findReplyFromAlias } from './fields/fromOptions';
import { type RecipientEntry, withTypedAddress } from './fields/recipientFields';
import { useComposerHydration } from './hydration/useComposerHydration';
import {
  getDefaultSender,
  type RecipientField,
  releaseDraftAttachmentContent,
  useLetter,
  validateAttachmentBatch,
} from './letter';
import { getWriterId } from './letter/sender';
import { readSharedFiles } from './sharedFiles';
import { buildComposerSignatureMenuOptions } from './signatures/signatureMenu';
import { useComposerSignatureAutoInsert } from './signatures/useComposerSignatureAutoInsert';
import type {
  ComposerAttachment,
  ComposerForm,
  ComposerRecipient,
  ComposerRouteParams,
  FromOption,
} from './types';

/** Everything that the composer's screen shows and can be asked to do. */
export function useComposer(params: ComposerRouteParams | undefined, close: () => void) {
  const { mode, data, sharedFiles } = params ?? {};
  const store = useStore<StoreState>();
  const haptics = useHaptics();
  const menu = useContextMenu();
  const editor = useRef<ComposerEditorHandle>(null);

  const [form, updateForm] = useState(() => createComposerForm(getDefaultSender(store.getState())));
  const [entry, setEntry] = useState<RecipientEntry | null>(null);
  const letterForm = useMemo(() => withTypedAddress(form, entry), [form, entry]);
  const isHydrated = useComposerHydration({ params, updateForm });

  const user = useAppSelector((state) => state.user.data);
  const aliases = useAppSelector((state) => state.alias.data);
  // A letter may be begun before anything is known of its writer.
  useEffect(() => {
    if (!user) return;
    const selectedFrom = getDefaultSender(store.getState());
    updateForm((now) => (now.selectedFrom.address ? now : { ...now, selectedFrom }));
  }, [user, store]);
  useReplyFromAlias(params, updateForm);

  const writerId = useAppSelector(getWriterId);
  useEffect(() => analytics.logEmailCompose({ userId: writerId }), [writerId]);
  useEffect(() => () => releaseDraftAttachmentContent(), []);

  const blurEditor = useStableCallback(() => editor.current?.blurEditor());
  const chrome = useComposerChrome(blurEditor);
  const stopTyping = useStableCallback(() => {
    hideScreenKeyboard();
    blurEditor();
  });

  useGetSignaturesQuery();
  const signatures = useAppSelector((state) => state.signature.data);
  const [signaturesEnabled] = useSignaturesEnabled();
  const signatureSource = {
    ...{ user, aliases, signatures, signaturesEnabled },
    selectedFromAddress: form.selectedFrom.address,
  };
  const setHtml = useStableCallback((html: string) => updateForm((now) => ({ ...now, html })));
  const signing = useComposerSignatureAutoInsert({
    ...signatureSource,
    html: form.html,
    setHtml,
    mode,
    sessionParams: { mode, ...data },
  });
  const openSignatureMenu = useStableCallback((anchor?: MenuAnchor) => {
    stopTyping();
    const options = buildComposerSignatureMenuOptions({ ...signatureSource, html: form.html });
    const toItemId = ({ id }: { id: string }) => `signature:${id}`;
    menu.show({
      anchor,
      items: options.map((option) => ({
        id: toItemId(option),
        title: option.label,
        selected: option.isActive,
      })),
      onSelect: (chosen) => {
        const option = options.find((one) => toItemId(one) === chosen);
        if (option) signing.notifyManualSignaturePick(option.signature);
      },
    });
  });

  const addAttachments = useStableCallback((added: readonly ComposerAttachment[]) => {
    if (added.length === 0) return;
    const { accepted, error } = validateAttachmentBatch(added, form.attachments, {
      isPasswordEncrypted: form.encryption.encryptionType === 'Encrypt by password',
    });
    if (error) {
      haptics.triggerError();
      showErrorToast(error);
    }
    updateForm((now) => ({ ...now, attachments: [...now.attachments, ...accepted] }));
    for (const { type, size } of accepted) {
      analytics.logAttachmentAdd({ userId: writerId, fileType: type, fileSize: size });
    }
  });
  useEffect(() => {
    let isGone = false;
    if (sharedFiles?.length) {
      void readSharedFiles(sharedFiles).then((files) => !isGone && addAttachments(files));
    }
    return () => {
      isGone = true;
    };
  }, [sharedFiles, addAttachments]);

  const encryption = useEncryptionSheets({
    form,
    setEncryption: (change) => updateForm((now) => ({ ...now, encryption: change(now.encryption) })),
    acceptRecipients: () => updateForm((now) => judgeRecipients(now, () => true)),
    stopTyping,
  });

  const leave = () => {
    // Nothing of the letter, and no password, stays in a screen that is going.
    updateForm((now) => createComposerForm(now.selectedFrom));
    setEntry(null);
    close();
  };
  const { handleSend, isSending, closeLetter } = useLetter({
    ...{ params, form: letterForm, isHydrated },
    finishTyping: async () => (editor.current ? { html: await editor.current.finishTyping() } : {}),
    markRecipients: (isValid) => updateForm((now) => judgeRecipients(now, isValid)),
    askAccountPassword: encryption.askAccountPassword,
    leave,
  });

  return {
    ...{ form, entry, editor, chrome, isSending, handleSend, encryption, setHtml, stopTyping },
    ...{ openSignatureMenu, addAttachments },
    /** Empty drafts are not shown before their text is there. */
    isEditorReady: isHydrated,
    cancel: useStableCallback(async () => {
      const html = await editor.current?.finishTyping();
      closeLetter(html === undefined ? {} : { html });
      leave();
    }),
    setSubject: useStableCallback((subject: string) => updateForm((now) => ({ ...now, subject }))),
    setSender: useStableCallback((selectedFrom: FromOption) => {
      signing.notifyFromChanged();
      updateForm((now) => ({ ...now, selectedFrom }));
    }),
    setRecipients: useStableCallback((field: RecipientField, recipients: readonly ComposerRecipient[]) =>
      updateForm((now) => changeRecipients(now, field, recipients)),
    ),
    openEntry: useStableCallback((field: RecipientField, recipient?: ComposerRecipient) => {
      if (recipient) {
        const others = form[field].filter(({ address }) => address !== recipient.address);
        updateForm((now) => changeRecipients(now, field, others));
      }
      chrome.tell('headNeeded');
      setEntry({ field, text: recipient?.address ?? '', isEditing: !!recipient });
    }),
    /** A report of an entry that has closed meanwhile opens none. */
    changeEntry: useStableCallback((next: RecipientEntry) => setEntry((now) => now && next)),
    closeEntry: useStableCallback(() => {
      updateForm((now) => withTypedAddress(now, entry));
      setEntry(null);
      hideScreenKeyboard();
    }),
    removeAttachment: useStableCallback((id: string) =>
      updateForm((now) => ({ ...now, attachments: now.attachments.filter((file) => file.id !== id) })),
    ),
  };
}

/** An answer leaves from the alias that was written to; once, since the user may choose another. */
function useReplyFromAlias(
  { mode, data }: ComposerRouteParams = {},
  updateForm: (change: (form: ComposerForm) => ComposerForm) => void,
): void {
  const aliases = useAppSelector((state) => state.alias.data);
  const isSettled = useRef(mode === undefined || mode === 'new' || mode === 'draft');
  useEffect(() => {
    if (isSettled.current || aliases.length === 0) return;
    isSettled.current = true;
    const selectedFrom = findReplyFromAlias(aliases, data?.replyFromAddressId);
    if (selectedFrom) updateForm((form) => ({ ...form, selectedFrom }));
  }, [aliases, data, updateForm]);
}
