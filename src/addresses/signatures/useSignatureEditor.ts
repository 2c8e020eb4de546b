import { useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { ANEW } from '@/api/anew';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import { showErrorToast, showSuccessToast } from '@/ui/toasts';
import type { SignatureRecord } from '../types';
import { signatureApi } from './signatureApi';
import { createSignatureManageSchema } from './signatureSchema';
import { plainTextToHtml, signatureHtmlToPlainText } from './signatureText';

const { createSignature, updateSignature, deleteSignature, getSignatures } = signatureApi.endpoints;

/** One signature being written, changed or deleted; none is a new one. `close` takes its sheet away. */
export function useSignatureEditor(signature: SignatureRecord | undefined, close: () => void) {
  const dispatch = useAppDispatch();
  const { triggerError, triggerMedium } = useHaptics();
  const signatures = useAppSelector((state) => state.signature.data);
  const [initial] = useState(() => ({
    name: signature?.name ?? '',
    content: signature ? signatureHtmlToPlainText(signature.content) : '',
    isDefault: signature?.isDefault ?? false,
    appendVorlixSignature: signature?.appendVorlixSignature ?? true,
    aliases: signature?.aliases ?? [],
  }));
  /** What was written elsewhere keeps its pictures, links and colours until its text changes. */
  const keepsHtml = (content: string) => signature !== undefined && content === initial.content;

  const form = useForm({
    initial,
    check: ({ name, content }) =>
      createSignatureManageSchema({ signatures, excludeSignatureId: signature?.id }).validate({
        name,
        content: keepsHtml(content) ? undefined : content,
      }),
    checksOnBlur: false,
    forgetsErrorsOnChange: true,
    onSubmit: async ({ name, content, aliases, ...switches }, isAwaited) => {
      const guard = guardAccount();
      const body = {
        ...switches,
        name: name.trim(),
        content: signature && keepsHtml(content) ? signature.content : plainTextToHtml(content.trimEnd()),
        aliases: switches.isDefault ? [] : aliases,
      };
      const { error } = await dispatch(
        signature
          ? updateSignature.initiate({ id: signature.id, ...body }, { track: false })
          : createSignature.initiate(body, { track: false }),
      );
      if (!guard.isCurrent()) return;
      if (error) {
        showErrorToast('Failed to save signature');
        return;
      }
      await dispatch(getSignatures.initiate(undefined, ANEW));
      if (!guard.isCurrent()) return;
      showSuccessToast(signature ? 'Signature updated' : 'Signature created');
      if (isAwaited()) close();
    },
  });

  const deletion = useForm({
    initial: {},
    onSubmit: async (_nothing, isAwaited) => {
      if (!signature) return;
      const guard = guardAccount();
      const { error } = await dispatch(deleteSignature.initiate(signature.id, { track: false }));
      if (!guard.isCurrent()) return;
      if (error) {
        triggerError();
        showErrorToast('Failed to delete signature');
        return;
      }
      await dispatch(getSignatures.initiate(undefined, ANEW));
      if (!guard.isCurrent()) return;
      triggerMedium();
      showSuccessToast('Signature deleted');
      if (isAwaited()) close();
    },
  });

  return { form, isDeleting: deletion.isPending, remove: () => void deletion.submit() };
}
