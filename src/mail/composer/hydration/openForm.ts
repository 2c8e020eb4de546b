import type { ComposerForm } from '@/mail/outbox/types';
import { getDefaultSender } from '@/mail/outbox/writing/sender';
import type { ComposerRouteParams } from '@/mail/routeParams';
import type { StoreState } from '@/store/state';
import { createComposerForm } from '../composerForm';
import { decide, getUndecided } from '../sender/undecided';
import { signFromStart } from '../signatures/composerSignature';
import { getSignatureSource } from '../signatures/signatureSource';
import { hydrateHead } from './hydrateComposer';

/**
 * The form for the first frame, with sender, recipients and signature. Text and quote follow later. `password` is that
 * of password mail which comes back from the outbox.
 */
export function openForm(
  params: ComposerRouteParams = {},
  state: Pick<StoreState, 'user' | 'alias' | 'signature'>,
  password?: string,
): ComposerForm {
  const { mode, data } = params;
  const empty = createComposerForm(getDefaultSender(state));
  const { form, encryption } = mode && data ? hydrateHead(mode, data, password) : {};
  const filled = {
    ...empty,
    ...form,
    encryption: { ...empty.encryption, ...encryption },
    undecided: getUndecided(params),
  };
  const decided = decide(filled, params, state);
  const source = getSignatureSource(state, decided.selectedFrom.address);
  return { ...decided, html: signFromStart(decided.html, mode, source) };
}
