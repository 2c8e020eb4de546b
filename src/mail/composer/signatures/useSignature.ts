import { signatureApi } from '@/addresses/signatures/signatureApi';
import type { ComposerForm } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { type MenuAnchor, useContextMenu } from '@/ui/menu';
import { buildComposerSignatureMenuOptions } from './signatureMenu';
import { getSignatureSource, isSameSource } from './signatureSource';
import { useComposerSignatureAutoInsert } from './useComposerSignatureAutoInsert';

interface SignatureOptions {
  params: ComposerRouteParams | undefined;
  form: ComposerForm;
  setHtml: (html: string) => void;
  /** Called before the menu opens. */
  stopTyping: () => void;
  /** The screen has finished its opening animation. */
  isSettled: boolean;
}

/** Adds the sender's signature to the letter, or the one that the user picks from the menu. */
export function useSignature({
  params: { mode, data } = {},
  form,
  setHtml,
  stopTyping,
  isSettled,
}: SignatureOptions) {
  const menu = useContextMenu();
  // The answer goes to the store. The screen doesn't need to render for each state of the request.
  signatureApi.endpoints.getSignatures.useQuerySubscription(undefined, { skip: !isSettled });
  const source = useAppSelector(
    (state) => getSignatureSource(state, form.selectedFrom.address),
    isSameSource,
  );
  const { html } = form;
  const { notifyFromChanged, notifyManualSignaturePick } = useComposerSignatureAutoInsert({
    ...source,
    interimFromAddress: data?.undecided?.answered && data.from?.address,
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
  return { notifyFromChanged, openSignatureMenu };
}
