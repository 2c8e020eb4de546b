/*
 * Drives the sheet in which a signature is created, edited or deleted. The form starts from the
 * stored record with its HTML turned into plain text, and on saving the text is written back into
 * that HTML, or replaces it once the user agrees. Saving and deleting are two separate forms, each
 * of which dispatches its change and reports the end through `tellEnd`.
 */
import { useMemo } from 'react';
import { tellEnd } from '@/api/changes';
import { FRESH_AND_LIVE } from '@/api/freshAnswers';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import type { SignatureRecord } from '../types';
import { removeSignature, saveSignature } from './saveSignature';
import { signatureApi } from './signatureApi';
import { createSignatureManageSchema } from './signatureSchema';
import { plainTextToHtml, signatureHtmlToPlainText } from './signatureText';
import { writeSignature } from './writeSignature';

interface SignatureEditorOptions {
  signature: SignatureRecord | undefined;
  /** Closes the sheet. */
  close: () => void;
  /** Scrolls to a field with an error, which may be far above the "Save" button. */
  showField: (name: 'name' | 'content') => void;
}

/**
 * The values of an empty form are set here too: a new signature starts with the product footer
 * switched on.
 */
const readValues = (signature: SignatureRecord | undefined) => ({
  name: signature?.name ?? '',
  content: signature ? signatureHtmlToPlainText(signature.content) : '',
  isDefault: signature?.isDefault ?? false,
  appendVorlixSignature: signature?.appendVorlixSignature ?? true,
  aliases: signature?.aliases ?? [],
});

/**
 * Resolves to true only through the second button. "Cancel" has no handler, so its answer has to
 * come from `onDismiss`. A promise settles once, so a dismissal reported after the confirmation
 * changes nothing.
 */
const askForPlainText = () =>
  new Promise<boolean>((resolve) =>
    VorlixAlert.alert(
      'Save as plain text?',
      'This change can’t be made without removing the pictures, links and colours of your signature.',
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Save as plain text', style: 'destructive', onPress: () => resolve(true) },
      ],
      { onDismiss: () => resolve(false) },
    ),
  );

/** Saves and deletes a signature; without one, it creates a new one. */
export function useSignatureEditor({ signature, close, showField }: SignatureEditorOptions) {
  const dispatch = useAppDispatch();
  const { triggerError, triggerMedium } = useHaptics();
  // The result is not used here: the subscription makes the list load, and the answer arrives
  // through the slice read on the next line.
  signatureApi.endpoints.getSignatures.useQuerySubscription(undefined, FRESH_AND_LIVE);
  const signatures = useAppSelector((state) => state.signature.data);
  // The listed record wins over the one passed in, so a newer answer reaches the form. The passed
  // one serves while the list doesn't contain it.
  const record = signatures.find(({ id }) => id === signature?.id) ?? signature;
  // Without the memo, each render would hand the form a new `stored` object although the record is
  // the same.
  const stored = useMemo(() => readValues(record), [record]);
  /** If the text is unchanged, the original HTML stays, with its pictures, links and colours. */
  const keepsHtml = (content: string) => record !== undefined && content === stored.content;

  const form = useForm({
    initial: stored,
    stored,
    // Unchanged text is passed as undefined instead of as a string. A signature that consists of a
    // picture alone reads as empty text, which the rule for content would refuse.
    check: ({ name, content }) =>
      createSignatureManageSchema({ signatures, excludeSignatureId: signature?.id }).validate({
        name,
        content: keepsHtml(content) ? undefined : content,
      }),
    // If both fields are wrong, the name is shown.
    onWrong: ({ name }) => showField(name ? 'name' : 'content'),
    forgetsErrorsOnChange: true,
    onSubmit: async ({ name, content: text, aliases, ...switches }, isAwaited) => {
      const before = record?.content ?? '';
      // Three outcomes: unchanged text keeps the HTML as it is, changed text is written into it,
      // and null means that it can't be written there.
      const content = keepsHtml(text) ? before : writeSignature(before, text.trimEnd());
      // Refusing ends the submission before anything is sent, and the sheet stays open with the
      // typed text. After consent, the null content is replaced by plain paragraphs below.
      if (content === null && !(await askForPlainText())) return;
      const body = {
        ...switches,
        name: name.trim(),
        content: content ?? plainTextToHtml(text.trimEnd()),
        aliases: switches.isDefault ? [] : aliases,
      };
      // The body carries the trimmed name, and a signature marked as default goes out with no
      // addresses of its own, whatever the form held.
      const end = await dispatch(saveSignature(signature?.id, body, record));
      await tellEnd(end, {
        done: () => {
          showSuccessToast(signature ? 'Signature updated' : 'Signature created');
          if (isAwaited()) close();
        },
        failed: () => showErrorToast('Failed to save signature'),
        // The sheet stays open here, unlike after `done`, so the typed text is still there.
        unknown: (say) => showInfoToast(say('the signature was saved')),
      });
    },
  });

  // A form without fields, used for its pending state and for `isAwaited`.
  const deletion = useForm({
    initial: {},
    onSubmit: async (_nothing, isAwaited) => {
      if (!signature) return;
      const end = await dispatch(removeSignature(signature.id));
      await tellEnd(end, {
        done: () => {
          triggerMedium();
          showSuccessToast('Signature deleted');
          if (isAwaited()) close();
        },
        failed: () => {
          triggerError();
          showErrorToast('Failed to delete signature');
        },
        unknown: (say) => {
          showInfoToast(say('the signature was deleted'));
          // The question can't be closed while it waits, and the result may not be known for long.
          if (isAwaited()) close();
        },
      });
    },
  });

  return { form, isDeleting: deletion.isPending, remove: () => void deletion.submit() };
}
