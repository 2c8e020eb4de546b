import type { ComposerForm } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import type { StoreState } from '@/store/state';
import { createComposerForm } from '../composerForm';
import { getDefaultSender, getReturnedPassword } from '../letter';
import { signFromStart } from '../signatures/composerSignature';
import { getSignatureSource } from '../signatures/signatureSource';
import { hydrateHead } from './hydrateComposer';

/** The letter as its first frame shows it, addressed and signed. What it quotes or goes on with comes after that. */
export function openForm(
  { mode, data }: ComposerRouteParams = {},
  state: Pick<StoreState, 'user' | 'alias' | 'signature'>,
): ComposerForm {
  const empty = createComposerForm(getDefaultSender(state));
  const source = getSignatureSource(state, empty.selectedFrom.address);
  const signed = { ...empty, html: signFromStart(empty.html, mode, source) };
  if (!mode || !data) return signed;
  const { form, encryption } = hydrateHead(mode, data, getReturnedPassword(data));
  return { ...signed, ...form, encryption: { ...signed.encryption, ...encryption } };
}
