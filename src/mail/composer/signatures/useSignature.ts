import { useGetSignaturesQuery } from '@/addresses/signatures/signatureApi';
import { useSignaturesEnabled } from '@/addresses/signatures/useSignaturesEnabled';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { type MenuAnchor, useContextMenu } from '@/ui/menu';
import type { ComposerForm } from '../types';
import { buildComposerSignatureMenuOptions } from './signatureMenu';
import { useComposerSignatureAutoInsert } from './useComposerSignatureAutoInsert';

interface SignatureOptions {
  params: ComposerRouteParams | undefined;
  form: ComposerForm;
  setHtml: (html: string) => void;
  /** Before the menu opens. */
  stopTyping: () => void;
}

/** Signs the letter as its sender does, or as the user picks from the menu. */
export function useSignature({ params: { mode, data } = {}, form, setHtml, stopTyping }: SignatureOptions) {
  const menu = useContextMenu();
  useGetSignaturesQuery();
  const [signaturesEnabled] = useSignaturesEnabled();
  const source = {
    selectedFromAddress: form.selectedFrom.address,
    user: useAppSelector((state) => state.user.data),
    aliases: useAppSelector((state) => state.alias.data),
    signatures: useAppSelector((state) => state.signature.data),
    signaturesEnabled,
  };
  const { html } = form;
  const { notifyFromChanged, notifyManualSignaturePick } = useComposerSignatureAutoInsert({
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
  return { notifyFromChanged, openSignatureMenu };
}
