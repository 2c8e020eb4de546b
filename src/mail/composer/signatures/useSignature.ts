import { shallowEqual } from 'react-redux';
import { signatureApi } from '@/addresses/signatures/signatureApi';
import type { ComposerForm } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { type MenuAnchor, useContextMenu } from '@/ui/menu';
import { buildComposerSignatureMenuOptions } from './signatureMenu';
import { getSignatureSource } from './signatureSource';
import { useComposerSignatureAutoInsert } from './useComposerSignatureAutoInsert';

interface SignatureOptions {
  params: ComposerRouteParams | undefined;
  form: ComposerForm;
  setHtml: (html: string) => void;
  /** Before the menu opens. */
  stopTyping: () => void;
  /** The screen has come in. */
  isSettled: boolean;
}

/** Signs the letter as its sender does, or as the user picks from the menu. */
export function useSignature({
  params: { mode, data } = {},
  form,
  setHtml,
  stopTyping,
  isSettled,
}: SignatureOptions) {
  const dispatch = useAppDispatch();
  const menu = useContextMenu();
  // What it answers is in the store: the letter need not follow the request.
  signatureApi.endpoints.getSignatures.useQuerySubscription(undefined, { skip: !isSettled });
  const source = useAppSelector(
    (state) => getSignatureSource(state, form.selectedFrom.address),
    shallowEqual,
  );
  const { html } = form;
  const { isPicked, notifyFromChanged, notifyManualSignaturePick } = useComposerSignatureAutoInsert({
    ...source,
    html,
    setHtml,
    mode,
    sessionParams: { mode, ...data },
  });

  const openSignatureMenu = useStableCallback((anchor?: MenuAnchor) => {
    stopTyping();
    const options = buildComposerSignatureMenuOptions({ ...source, html });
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
        if (option) notifyManualSignaturePick(option.signature);
      },
    });
  });
  /** Until the account's signatures are known, or can't be read in time: the first letter after a start has its own too. */
  const awaitSignature = useStableCallback(async () => {
    if (mode === 'draft' || isPicked() || !source.signaturesEnabled) return;
    await dispatch(signatureApi.endpoints.getSignatures.initiate(undefined, { subscribe: false }));
  });
  return { notifyFromChanged, openSignatureMenu, awaitSignature };
}
