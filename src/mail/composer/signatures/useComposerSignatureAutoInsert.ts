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

/** Keeps the letter signed as its sender signs, until the user chooses a signature. */
export function useComposerSignatureAutoInsert({
  html,
  setHtml,
  mode,
  sessionParams,
  ...source
}: AutoInsertOptions) {
  const sessionKey = getComposerSignatureSessionKey(sessionParams);
  const signing = useRef(startSigning(sessionKey));

  // Before the editor can report a letter that was typed on the text without it.
  useLayoutEffect(() => {
    if (signing.current.sessionKey !== sessionKey) signing.current = startSigning(sessionKey);
    const signed = signMainPart(signing.current, html, mode, source);
    signing.current = signed.state;
    if (signed.html !== html) setHtml(signed.html);
  });

  return {
    /** The user chose: nothing changes by itself any more. */
    isPicked: () => signing.current.isPicked,
    /** Right before the screen takes another sender. */
    notifyFromChanged: useStableCallback(() => {
      signing.current = { ...signing.current, isSenderChanged: true };
    }),
    notifyManualSignaturePick: useStableCallback((signature: SignatureRecord | null) => {
      signing.current = { ...signing.current, isPicked: true };
      setHtml(signByHand(html, signature));
    }),
  };
}
