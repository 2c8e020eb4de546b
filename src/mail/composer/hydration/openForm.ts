import type { ComposerForm } from '@/mail/outbox/types';
import { getDefaultSender } from '@/mail/outbox/writing/sender';
import type { ComposerRouteParams } from '@/mail/routeParams';
import type { StoreState } from '@/store/state';
import { createComposerForm } from '../composerForm';
import { signFromStart } from '../signatures/composerSignature';
import { getSignatureSource } from '../signatures/signatureSource';
import { hydrateHead } from './hydrateComposer';

/**
 * The form for the first frame, with recipients and signature. Text and quote follow later. `password` is that of
 * password mail which comes back from the outbox.
 */
export function openForm(
  { mode, data }: ComposerRouteParams = {},
  state: Pick<StoreState, 'user' | 'alias' | 'signature'>,
  password?: string,
): ComposerForm {
  const empty = createComposerForm(getDefaultSender(state));
  const source = getSignatureSource(state, empty.selectedFrom.address);
  const signed = { ...empty, html: signFromStart(empty.html, mode, source) };
  if (!mode || !data) return signed;
  const { form, encryption } = hydrateHead(mode, data, password);
  return { ...signed, ...form, encryption: { ...signed.encryption, ...encryption } };
}
