import { useLayoutEffect, useRef } from 'react';
import type { SignatureRecord } from '@/addresses/types';
import type { ComposerMode } from '@/mail/routeParams';
import { useStableCallback } from '@/ui/hooks';
import {
  getComposerSignatureSessionKey,
  type SignatureSessionParams,
  type SignatureSource,
  signByHand,
  signMainPart,
  startSigning,
} from './composerSignature';

interface AutoInsertOptions extends SignatureSource {
  html: string;
  setHtml: (html: string) => void;
  mode: ComposerMode | undefined;
  sessionParams: SignatureSessionParams;
}

/** Keeps the signature in step with the sender, until the user chooses a signature. */
export function useComposerSignatureAutoInsert({
  html,
  setHtml,
  mode,
  sessionParams,
  ...source
}: AutoInsertOptions) {
  const sessionKey = getComposerSignatureSessionKey(sessionParams);
  const signing = useRef(startSigning(sessionKey));

  // A layout effect: the signature must be in the text before the editor reports the next change.
  useLayoutEffect(() => {
    if (signing.current.sessionKey !== sessionKey) signing.current = startSigning(sessionKey);
    const signed = signMainPart(signing.current, html, mode, source);
    signing.current = signed.state;
    if (signed.html !== html) setHtml(signed.html);
  });

  return {
    /** Must be called right before the sender changes. */
    notifyFromChanged: useStableCallback(() => {
      signing.current = { ...signing.current, isSenderChanged: true };
    }),
    notifyManualSignaturePick: useStableCallback((signature: SignatureRecord | null) => {
      signing.current = { ...signing.current, isPicked: true };
      setHtml(signByHand(html, signature));
    }),
  };
}
