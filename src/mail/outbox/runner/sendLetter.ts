/*
 * Starts the request that sends a letter and turns its outcome into events. The handle comes back
 * at once, and the result follows through `work.hear`: "refused" if the service certainly hasn't
 * accepted the letter, otherwise "unanswered" or "accepted". Before the request leaves, the letter
 * is written to the device in its new state. Once a letter is accepted, its announced copies are
 * searched for a twin, in case the network has repeated the request.
 */
import { sendCaptchaGateRef } from '@/api/captcha/captchaGates';
import { createSensitiveAction } from '@/api/captcha/sensitiveAction';
import { SensitiveActionError } from '@/api/identity';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { HCAPTCHA_SITE_KEY } from '@/deployment/environment';
import type { LetterRequest } from '../sending/prepareLetter';
import { describeSendFailure } from '../sending/sendFailure';
import {
  SendAbortedError,
  type SubmissionHandle,
  type SubmissionOutcome,
  startSend,
} from '../sending/submission';
import type { ComposerForm } from '../types';
import { findTwin } from './twins';
import type { LetterAtWork } from './work';

/** Sends the letter. Ends in "accepted", "refused" or "unanswered". */
export function sendLetter(work: LetterAtWork, request: LetterRequest): SubmissionHandle {
  const run = createSensitiveAction(HCAPTCHA_SITE_KEY.sendSubmit, sendCaptchaGateRef);
  const handle = startSend(run, request.send, async () => {
    // If the application is killed from here on, it has to search Sent Mail before it reports a result.
    work.hear({ type: 'requestLeaves' });
    // The event must come first: the copy on the device would otherwise look, after a restart, as
    // if no request had left.
    await work.keep();
  });
  void handle.outcome().then((outcome) => tellOutcome(work, outcome));
  return handle;
}

/** Whether the identity gate has stopped the letter, and no earlier attempt can have reached the service. */
const wasHeldBack = (error: unknown): boolean =>
  error instanceof SensitiveActionError && !error.isPerhapsDone;

/** Whether it is certain that the service hasn't accepted the letter. */
const isRefusal = (error: unknown): boolean =>
  error instanceof SensitiveActionError
    ? wasHeldBack(error)
    : error instanceof SendAbortedError || !isOutage((error ?? {}) as Partial<ApiError>);

async function tellOutcome(work: LetterAtWork, outcome: SubmissionOutcome): Promise<void> {
  const describe = (error: unknown) => describeFailure(work.get().form, error);
  if (!outcome.ok) {
    const { error } = outcome;
    const reason = describe(error);
    if (isRefusal(error)) work.hear({ type: 'refused', reason, isHeldBack: wasHeldBack(error) });
    else work.hear({ type: 'unanswered', reason });
    return;
  }
  const { success, submissionId, id, mailbox } = outcome.response;
  const reason = describe(null);
  // Just an explicit false is a refusal. An answer with neither `success` nor a submission id
  // proves nothing, so it ends as "unanswered".
  if (success === false) work.hear({ type: 'refused', reason });
  else if (!submissionId) work.hear({ type: 'unanswered', reason });
  else {
    const copy = { id: String(id), mailbox };
    // `findTwin` skips named copies. Without this step it could take the accepted copy itself for
    // the twin.
    work.named.add(copy);
    const { place, folders } = work.get();
    const twin = place.at === 'sending' ? await findTwin(work, folders.sent, place.trace) : null;
    work.hear({ type: 'accepted', copy, submissionId, ...(twin && { twin }) });
  }
}

function describeFailure({ encryption }: ComposerForm, error: unknown): string {
  const isPassword = encryption.encryptionType === 'Encrypt by password';
  const fallback = isPassword ? 'Failed to send encrypted message' : 'Failed to send message';
  return describeSendFailure(error, fallback, { isV2v: encryption.encryptionType === 'Vorlix encryption' });
}
